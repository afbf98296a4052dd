/*
 * Brings offers to the player at a moment in the game and keeps them, each with its end and
 * variant, in a file for each account. Generating drops what is over, adds what the catalogue has
 * for the placement and saves if anything changed; the queries filter the same map and write
 * nothing. Remembered() loads the map when the account has changed, so it has to run before
 * _remembered, File() or Save() is used.
 */
#include "sdk/shop/offers/TriggerOfferService.h"

#include "sdk/account/IZandorraIdService.h"
#include "sdk/files/KitFiles.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

struct TriggerOffersLocalData : Record {
    Map<String, TriggerOfferScheduleData> TriggeredOffers;

    FIELDS(Record, FIELD(TriggeredOffers, "to"))
};

void TriggerOfferService::Initialize()
{
    Manager::Initialize();
    // A purchase ends the offer, and the file is written only if the offer was remembered.
    _store->PURCHASED.Add(this, [this](const IapHistoryOrder& order, const List<String>&) {
        if (Remembered().Remove(order.offerKey))
            Save();
    });
}

KitFile TriggerOfferService::File() const
{
    return {fmt::format("zandorra/trigger-offers-{}.data", *_userId),
        fmt::format("zandorra/trigger-offers-test-{}.data", *_userId), &KitPasswords::Shop};
}

TriggerOfferService::Offers& TriggerOfferService::Remembered()
{
    int64_t userId = _account->GetAccountInternalUserId();
    // The new id is stored first because File() builds the name from it. An empty _userId differs
    // from every id, so the first call reads too. If Read gives nothing, the map starts empty.
    if (std::exchange(_userId, userId) != userId)
        _remembered =
            _files->Read<TriggerOffersLocalData>(File()).value_or(TriggerOffersLocalData()).TriggeredOffers;
    return _remembered;
}

void TriggerOfferService::Save()
{
    _files->Write(File(), TriggerOffersLocalData{.TriggeredOffers = _remembered});
}

void TriggerOfferService::Forget()
{
    Remembered().clear();
    Save();
}

// An offer is over when its time is up or the player has it: the history also knows purchases whose answers
// were lost.
bool TriggerOfferService::IsOver(const String& key, const TriggerOfferScheduleData& data) const
{
    // Only a purchase after the offer came counts: with GeneratedAt at 1000, one at 900 leaves it
    // open and one at 1001 ends it. So an offer bought earlier can come again.
    auto isLater = [&](int64_t purchase) { return purchase > data.GeneratedAt.ToUnixSeconds(); };
    return _time->GetTime().dateTime > data.ExpireAt ||
           std::ranges::any_of(_history->GetPurchaseTimes(key), isLater);
}

std::vector<TriggerOfferResult> TriggerOfferService::GenerateTriggerOffers(
    std::string_view placement, const CheckContext& context)
{
    if (!_offers->HasCatalogue())
        return {};
    DateTime now = _time->GetTime().dateTime;
    Offers remembered;
    bool wasClockAhead = false;
    for (const auto& [key, data] : Remembered()) {
        if (IsOver(key, data))
            continue;
        TriggerOfferScheduleData& offer = remembered[key] = data;
        // The start lies in the future, so the clock was ahead when it was stored. The offer keeps
        // its length but starts now: 500 to 800 becomes 200 to 500 when it is 200. ExpireAt goes
        // first because it needs the old GeneratedAt.
        if (offer.GeneratedAt <= now)
            continue;
        wasClockAhead = true;
        offer.ExpireAt = now + (offer.ExpireAt - offer.GeneratedAt);
        offer.GeneratedAt = now;
    }
    size_t over = _remembered.size() - remembered.size();

    std::vector<TriggerOfferResult> generated;
    for (const Offer& offer : _offers->GetCatalogue().GetOffers(placement, context, true)) {
        // One that still runs keeps its end and variant and is not answered again.
        if (remembered.Contains(offer.Key()))
            continue;
        DateTime end = now + TimeSpan::FromSeconds(offer.Data().duration);
        remembered[offer.Key()] = {
            .ExpireAt = end, .GeneratedAt = now, .Suffix = offer.CurrentEntitySet().suffix};
        generated.push_back({offer, end, now});
    }
    if (over || wasClockAhead || !generated.empty()) {
        _remembered = std::move(remembered);
        Save();
        ZandorraDebug::LogDebug("IAP", "GenerateTriggerOffers expired: {} added: {}", over, generated.size());
    }
    return generated;
}

std::optional<TriggerOfferResult> TriggerOfferService::Find(
    const String& key, const TriggerOfferScheduleData& data) const
{
    Offer offer = _offers->HasCatalogue() ? _offers->GetCatalogue().Find(key) : Offer();
    // The entry stays in the map; it is just not answered.
    if (!offer.IsTriggered() || IsOver(key, data))
        return {};
    if (!data.Suffix.empty())
        offer.SetOverrideEntitySet(data.Suffix);
    return TriggerOfferResult{offer, data.ExpireAt, data.GeneratedAt};
}

std::vector<TriggerOfferResult> TriggerOfferService::GetTriggeredOffers()
{
    std::vector<TriggerOfferResult> offers;
    for (const auto& [key, data] : Remembered()) {
        if (auto offer = Find(key, data))
            offers.push_back(*offer);
    }
    return offers;
}

std::optional<TriggerOfferResult> TriggerOfferService::GetTriggeredOffer(const String& key)
{
    const TriggerOfferScheduleData* data = Remembered().Find(key);
    return data ? Find(key, *data) : std::nullopt;
}

}
