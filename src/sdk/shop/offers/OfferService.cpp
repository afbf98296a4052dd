#include "sdk/shop/offers/OfferService.h"

#include "sdk/shop/history/IapHistory.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

bool OfferService::SetCatalogue(std::shared_ptr<const OfferCatalogue> catalogue)
{
    return std::exchange(_catalogue, catalogue) != catalogue;
}

std::vector<Offer> OfferService::GetOffers(std::string_view placement, const CheckContext& context) const
{
    if (!_catalogue)
        return {};
    DateTime now = _time->GetTime().dateTime;
    std::vector<Offer> offers = _catalogue->GetOffers(placement, context);
    std::erase_if(offers,
        [&](const Offer& offer) { return offer.Timer() && !offer.Timer()->GetTimerState(now).isActive; });
    return offers;
}

Offer OfferService::GetOfferByKey(const String& extKey, const CheckContext& context) const
{
    Offer offer = _catalogue ? _catalogue->Find(extKey, &context) : Offer();
    return offer.IsTriggered() ? Offer() : offer;
}

OfferState OfferService::GetOfferState(const Offer& offer) const
{
    return OfferState(offer, _history->GetPurchaseTimes(offer.Key()), _time->GetTime().dateTime);
}

}
