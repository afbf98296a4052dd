/*
 * Gathers what a placement can offer from three sources: the catalogue, the offers triggered
 * during play and the advertisements. `GetInfo` turns each into an `OfferItemInfo` with state,
 * price, look, items and end time, or into none if an entity is unknown. The lists are built anew
 * on each call, so a screen has to ask again after `OFFERS_CHANGED`. Asking for a list announces
 * nothing; `TellShown` does that, and `PresentAd` calls it itself.
 */
#include "game/shop/GameOffers.h"

#include "app/kit/ZandorraSegmentationManager.h"
#include "framework/log/Log.h"
#include "game/items/GameItemsManager.h"
#include "game/shop/AdsManager.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "sdk/shop/orders/StoreService.h"
#include "server/GrantedPurchases.h"

namespace Game {

void GameOffers::Initialize()
{
    Manager::Initialize();
    // Takes any arguments, since these events pass different ones and none of them matters here.
    auto change = [this](auto&&...) { OFFERS_CHANGED.Invoke(); };
    _shop->OFFERS_LOADED.Add(this, [change](bool isLoaded) {
        // A failed load has brought nothing new, so nobody is told.
        if (isLoaded)
            change();
    });
    _shop->HISTORY_CHANGED.Add(this, change);
    _store->OPENED.Add(this, change);
    _store->PURCHASE_RESTORED.Add(this, change);
    _iap->COMPLETED.Add(this, change);
    _iap->PURCHASED.Add(this, change);
}

std::vector<OfferItemInfo> GameOffers::GetOffers(
    std::string_view placement, const Map<String, FieldValue>& situation) const
{
    std::vector<OfferItemInfo> infos;
    // Until the catalogue is there the list stays empty, even of triggered offers and
    // advertisements.
    if (!_offers->HasCatalogue())
        return infos;
    for (const Offer& offer : _offers->GetOffers(placement, _segmentation->Describe(situation))) {
        // Advertisements are left out here because `_ads` adds its own below.
        auto info = CanBuyOffer(offer) && !offer.IsAd() ? GetInfo(offer) : std::nullopt;
        if (info)
            infos.push_back(*info);
    }
    for (const TriggerOfferResult& triggered : _triggered->GetTriggeredOffers()) {
        if (!triggered.offer.Data().placements.Contains(placement))
            continue;
        if (auto info = GetInfo(triggered.offer)) {
            // The trigger's own expiry replaces the end time that `GetInfo` took from the offer's
            // state.
            info->End = triggered.ExpireAt.ToUnixSeconds();
            infos.push_back(*info);
        }
    }
    for (const Offer& ad : _ads->GetOffers(placement, situation))
        infos.push_back(*GetInfo(ad));
    return infos;
}

std::optional<OfferItemInfo> GameOffers::GetOffer(const String& key, bool ignoreAvailability) const
{
    const CheckContext& player = _segmentation->GetCheckContext();
    Offer offer = _offers->GetOfferByKey(key, player);
    if (!offer) {
        // Before the catalogue has come a missing offer is normal, so only a later miss is worth a
        // warning.
        if (_offers->HasCatalogue())
            Log::Warning(LogChannel::Purchase, "Offer for key {} is null", key);
        return {};
    }
    bool isAvailable = CanBuyOffer(offer) && offer.IsAvailable(player);
    // `ignoreAvailability` skips the checks of store, state and player, but `GetInfo` can still
    // refuse an offer with an unknown entity.
    return isAvailable || ignoreAvailability ? GetInfo(offer) : std::nullopt;
}

std::vector<OfferItemInfo> GameOffers::GetChoices(const Offer& offer, int64_t most) const
{
    std::vector<OfferItemInfo> choices;
    for (int64_t index = 1; index <= most; ++index) {
        CheckContext player = _segmentation->Describe({{"offer_index", index}});
        // An index that fits none of the entity sets is skipped, not taken as the end. With `most`
        // 3 and sets for 1 and 3 only, the result has up to two choices.
        if (std::ranges::none_of(
                offer.GetEntitySets(), [&](const EntitySet& set) { return set.IsFiltersMatch(player); }))
            continue;
        Offer choice = offer;
        choice.ClearOverrideEntitySet();
        choice.SetEntity(player);
        if (auto info = GetInfo(choice))
            choices.push_back(*info);
    }
    return choices;
}

bool GameOffers::CanBuyOffer(const Offer& offer) const
{
    // A free offer returns before its product key is read, and its state isn't asked either.
    if (offer.IsFree())
        return true;
    bool isSold = _store->CheckProduct(offer.CurrentEntitySet().productKey->key) == PurchaseStatus::Success;
    return isSold && _offers->GetOfferState(offer).status == OfferStatus::Available;
}

bool GameOffers::IsStillSold(const Offer& offer) const
{
    return offer.IsTriggered() ? _triggered->GetTriggeredOffer(offer.Key()).has_value()
                               : _offers->GetOfferState(offer).status == OfferStatus::Available;
}

std::optional<OfferItemInfo> GameOffers::GetInfo(const Offer& offer) const
{
    const EntitySet& set = offer.CurrentEntitySet();
    // One unknown entity rejects the whole offer, whereas `ConvertToItems` alone would just leave
    // it out.
    if (!KnowsAll(set.entities)) {
        Log::Warning(LogChannel::Purchase, "Offer {} isn't shown", offer.Key());
        return {};
    }
    OfferItemInfo info{
        .Offer = offer, .State = _offers->GetOfferState(offer), .Price = _store->GetLocalPrice(offer)};
    // Additional data that can't be parsed gives the default look, and the offer is still shown.
    if (!set.additional.IsNull())
        info.Look = set.TryParseAdditionalData<OfferAdditionalData>().value_or(OfferAdditionalData());
    // Needs the look from above, whose `EntitiesOrder` sorts the items.
    info.Items = ConvertToItems(GetSortedEntities(set.entities, info.Look.EntitiesOrder));
    info.End = info.State.endTime;
    return info;
}

ItemDefinitionList GameOffers::ConvertToItems(const List<Entity>& entities) const
{
    return _items->Convert(ToItems(entities));
}

void GameOffers::TellShown(std::string_view placement, const std::vector<OfferItemInfo>& offers)
{
    // Advertisements are prepared before the listeners hear of them.
    for (const OfferItemInfo& offer : offers) {
        if (offer.Offer.IsAd())
            _ads->PrepareFor(offer.Offer);
    }
    OFFERS_SHOWED.Invoke(placement, offers);
}

std::optional<OfferItemInfo> GameOffers::PresentAd(
    std::string_view placement, const Map<String, FieldValue>& situation)
{
    std::vector<Offer> ads = _ads->GetOffers(placement, situation);
    if (ads.empty())
        return {};
    auto info = GetInfo(ads[0]);
    // Already announced here, so a caller that used `TellShown` as well would report the same
    // advertisement twice.
    TellShown(placement, {*info});
    return info;
}

}
