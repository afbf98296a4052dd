/*
 * Fills the windows queue with offers, purchases and the shop. Each aggregator reads its settings,
 * collects what fits them and adds a window for each candidate that passes the checks, usually
 * together with the time when it ends. Where there are priorities, candidates are sorted by them
 * first, so the order of adding follows the priority.
 */
#include "game/offers/OfferAggregators.h"

#include "game/city/GameCityManager.h"
#include "game/offers/OfferActions.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferTaskPopup.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ShopWindow.h"
#include "game/shop/ZandorraIapManager.h"
#include "ui/windows/WindowId.h"

namespace Game {

PlacementOfferData SellingAggregator::From(std::string_view placement) const
{
    // A trigger whose name isn't in the enum counts as Undefined, so new triggers work without a
    // source of their own.
    auto source = ParseEnum<PurchaseTriggerSourceId>(Trigger());
    return {placement, PurchaseTriggerId::OfferPopup, source.value_or(PurchaseTriggerSourceId::Undefined)};
}

void OfferAggregator::Aggregate()
{
    std::vector<OfferItemInfo> offers;
    if (!Settings().OfferPlacement.empty())
        offers = _gameOffers->GetOffers(Settings().OfferPlacement);
    if (auto single = Settings().OfferId.empty() ? std::nullopt : _gameOffers->GetOffer(Settings().OfferId))
        offers.push_back(*single);
    std::erase_if(offers, std::not_fn(&OfferItemInfo::IsThere));
    // The sort is ascending and stable, so offers of equal priority stay in the order in which
    // they were collected, with the single offer after those of the placement.
    std::ranges::stable_sort(offers, {}, &OfferItemInfo::Priority);
    for (const OfferItemInfo& offer : offers) {
        if (offer.Offer.IsAd()) // its button shows it at once
            continue;
        AnyWindowData window = MakeOfferWindow(offer, From(OfferPlacement::MainScreen));
        // Several windows share this class, so an offer is taken only if its window is the one in
        // the settings. The limit is checked last and thus only for offers that passed the rest.
        if (offer.Priority() > 0 && NameOf(window.Id()) == Settings().Window && ApplyLimit(offer.End))
            AddWindow(window, offer.End);
    }
}

void OfferEndlessAggregator::Aggregate()
{
    auto chains = _families->GetChains(Settings().OfferPlacement, Settings().OfferId);
    std::ranges::stable_sort(chains, {}, &EndlessOfferInfo::Priority);
    for (const EndlessOfferInfo& chain : chains) {
        if (chain.Priority > 0 && ApplyLimit(chain.End))
            AddWindow(EndlessOfferWindowData{.ChainInfo = chain, .From = From(OfferPlacement::MainScreen)},
                chain.End);
    }
}

void OfferTaskAggregator::Aggregate()
{
    auto tasks = _families->GetTasks(Settings().OfferPlacement, Settings().OfferId);
    std::ranges::stable_sort(tasks, {}, [](const auto& task) { return task.Config->priority; });
    for (const OfferTaskChainInfo& task : tasks) {
        // Unlike the offers above, tasks aren't dropped for a priority of 0 or less; it only
        // orders them.
        if (ApplyLimit(task.State->expire))
            AddWindow(
                OfferTaskPopupData{.Info = task, .From = From(OfferPlacement::Shop)}, task.State->expire);
    }
}

void ShortageAggregator::Aggregate()
{
    bool isDice = Settings().OfferPlacement == OfferPlacement::NoDice;
    if (!isDice && Settings().OfferPlacement != OfferPlacement::NoMoney)
        return;
    PlacementOfferData from = From(isDice ? OfferPlacement::NoDice : OfferPlacement::NoMoney);
    // An offer with several sizes is tried first, and the first that passes ends the method, so at
    // most one window is added. The placement in `from` stays the plain one, though the offers
    // come from another.
    for (const OfferItemInfo& offer :
        _gameOffers->GetOffers(isDice ? OfferPlacement::NoDiceChooseOne : OfferPlacement::NoMoneyChooseOne)) {
        if (offer.Look.OfferType != OfferType::NoDiceMoneyChooseOne || !ApplyLimit(offer.End))
            continue;
        AddWindow(OfferNoDiceMoneyTrioWindowData{.Offer = offer, .From = from}, offer.End);
        return;
    }
    // The wanted price matters only for money; for dice the description holds the current bet
    // instead.
    Map<String, FieldValue> situation = DescribeShortage(*_game, from.Placement, _city->WantedPrice());
    for (const OfferItemInfo& offer : _gameOffers->GetOffers(from.Placement, situation)) {
        if (offer.Offer.IsAd() || !ApplyLimit(offer.End))
            continue;
        AddWindow(OfferNoDiceNoMoneyWindowData{{.Offer = offer, .From = from}, situation}, offer.End);
        return;
    }
}

AnyWindowData PurchasesAggregator::MakeWindow(const Profile::PurchaseDto& purchase) const
{
    return ShopPurchaseResultPopupData{.Purchase = purchase, .IsDeferredPurchase = true};
}

void PurchasesAggregator::Aggregate()
{
    // Each purchase gets a window that starts by itself, and no limit is applied here.
    for (const Profile::PurchaseDto& purchase : _iap->GetPurchases())
        AddWindow(MakeWindow(purchase)).AutoStart = true;
}

void ShopAggregator::Aggregate()
{
    AddWindow(ShopWindowData{
        .TriggerId = PurchaseTriggerId::Undefined, .TriggerSourceId = PurchaseTriggerSourceId::Undefined});
}

}
