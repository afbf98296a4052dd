#pragma once

#include "framework/Manager.h"
#include "sdk/shop/offers/OfferCatalogue.h"
#include "sdk/shop/offers/OfferState.h"

namespace ZandorraSDK {

class IapHistory;
class INtpTimer;

// Knows what the shop offers to the player.
class OfferService final : public Manager {
public:
    // The catalogue, once it has come. A new one takes its place; false: it is the same.
    bool SetCatalogue(std::shared_ptr<const OfferCatalogue> catalogue);
    bool HasCatalogue() const { return bool(_catalogue); }
    const OfferCatalogue& GetCatalogue() const { return *_catalogue; }

    // What the player can have now in this place of the game, in the order in which it is shown. Where the
    // time isn't important, also what comes later or is over.
    std::vector<Offer> GetOffers(
        std::string_view placement, const CheckContext& context, bool isTimeImportant = true) const;

    // The same question for one offer, answered beside the main thread. For a game that asks for many at
    // once, such as to look through the whole catalogue.
    Task<CheckResult> IsAvailableAsync(Offer offer, CheckContext context, bool isTimeImportant = true) const;

    // An offer in the player's variant, or in the one that the key names: "dice:vip". It may be one that the
    // player can't have now.
    Offer GetOfferByKey(const String& extKey, const CheckContext& context) const;

    OfferState GetOfferState(const Offer& offer) const;

private:
    Inject<INtpTimer> _time{this};
    Inject<IapHistory> _history{this};

    std::shared_ptr<const OfferCatalogue> _catalogue;
};

}
