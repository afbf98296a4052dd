/*
 * Answers the game's questions about offers by joining the current catalogue with the clock and
 * the purchase history.
 */
#include "sdk/shop/offers/OfferService.h"

#include "sdk/shop/history/IapHistory.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

bool OfferService::SetCatalogue(std::shared_ptr<const OfferCatalogue> catalogue)
{
    // Compares pointers, not contents: an equal catalogue in another object counts as new.
    return std::exchange(_catalogue, catalogue) != catalogue;
}

std::vector<Offer> OfferService::GetOffers(
    std::string_view placement, const CheckContext& context, bool isTimeImportant) const
{
    if (!_catalogue)
        return {};
    DateTime now = _time->GetTime().dateTime;
    std::vector<Offer> offers = _catalogue->GetOffers(placement, context);
    if (isTimeImportant)
        std::erase_if(offers, [&](const Offer& offer) { return !offer.IsTimerNullOrActive(now); });
    return offers;
}

Task<CheckResult> OfferService::IsAvailableAsync(
    Offer offer, CheckContext context, bool isTimeImportant) const
{
    // The moment of the question counts, not that of the answer, so the time is read before the
    // wait.
    DateTime now = _time->GetTime().dateTime;
    CheckResult result = co_await offer.CheckAsync(std::move(context));
    co_return !isTimeImportant || offer.IsTimerNullOrActive(now) ? result : CheckResult();
}

Offer OfferService::GetOfferByKey(const String& extKey, const CheckContext& context) const
{
    Offer offer = _catalogue ? _catalogue->Find(extKey, &context) : Offer();
    return offer.IsTriggered() ? Offer() : offer;
}

OfferState OfferService::GetOfferState(const Offer& offer) const
{
    // The plain key is used, without a variant, so the purchases of all variants of an offer are
    // looked up together.
    return OfferState(offer, _history->GetPurchaseTimes(offer.Key()), _time->GetTime().dateTime);
}

}
