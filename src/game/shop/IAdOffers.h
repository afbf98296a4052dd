#pragma once

#include "game/shop/OfferItemInfo.h"

namespace Game {

// Offers that the player pays by watching an advertisement.
class IAdOffers {
public:
    virtual ~IAdOffers() = default;

    virtual std::vector<OfferItemInfo> GetOffers(
        std::string_view placement, const Map<String, FieldValue>& situation) = 0;
    virtual void GenerateTriggerOffers(std::string_view placement) = 0;

    // False: there is nothing to watch now, or he didn't watch it to its end.
    virtual Task<bool> Watch(Offer offer, IapPayload payload, AdsPayload placement = {}) = 0;

    virtual bool IsSelling(const String& orderId) const = 0; // and will take itself what is granted for it
};

}
