/*
 * Listens to the shop, offer chains, task chains and battle passes, and turns what they announce
 * into events for the back office. A paid purchase is reported when the player clicks and again
 * when it is taken, and both events get their shared fields from Describe. Free purchases and pass
 * unlocks are reported when they are granted. Tasks and passes go through TellTask and TellPass,
 * which read the present state from the object they are given, so the moment of the call decides
 * which balance is reported. The advertisements already shown are the one thing remembered between
 * events.
 */
#include "features/analytics/PurchaseAnalytics.h"

#include "base/Text.h"
#include "features/analytics/BackOffice.h"
#include "game/items/GameItemsManager.h"
#include "game/rewards/RewardKind.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferLogicInfo.h"
#include "game/shop/OfferPrizes.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

using namespace Profile;

void PurchaseAnalytics::Initialize()
{
    Manager::Initialize();
    _iap->BUY.Add(this, &PurchaseAnalytics::OnBuy);
    // Two events share this handler, so OnGranted has to suit purchases that come by either way.
    _iap->PURCHASED.Add(this, &PurchaseAnalytics::OnGranted);
    _iap->PURCHASED_SIGNED.Add(this, &PurchaseAnalytics::OnGranted);
    _iap->PURCHASE_TOOK.Add(this, &PurchaseAnalytics::OnTaken);
    _gameOffers->OFFERS_SHOWED.Add(this, &PurchaseAnalytics::OnOffersShowed);

    _tasks->POINTS_ADDED.Add(this, [this](const String&, const auto& task, const auto& points) {
        // The task can be empty, and TellTask needs a real one to dereference.
        if (!task)
            return;
        TellTask(*task, OfferTaskStatus::Points, {}, {}, points.Delta);
        // The points go out before the completion they may cause. With a target of 10, a total of
        // 9 sends Points alone, while 10 sends Points and then Completed.
        if (points.Current >= points.Target)
            TellTask(*task, OfferTaskStatus::Completed);
    });
    _prizes->TASK_CLAIMED.Add(this, [this](const OfferTaskChainInfo& task, const OfferTaskPayload& payload) {
        TellTask(task, OfferTaskStatus::Claimed, payload.OpenId, payload.InternalTransactionId);
    });
    _progressChains->OFFER_BOUGHT.Add(this, [this](const String& key, const Json& sentAlong) {
        // The event brings just the JSON sent along with the purchase. It is wrapped as the
        // metadata of an otherwise empty object, so that GetPayload can read it like that of a
        // purchase.
        OnChainOfferBought(key, ZandorraIapManager::GetPayload({.Metadata = sentAlong}));
    });
    _passes->POINTS_ADDED.Add(this, [this](const String&, const auto& pass, const auto& points) {
        if (pass)
            OnPassPoints(*pass, points);
    });
    _passes->CLAIMED.Add(this, [this](const BattlePassClaimData& claim) {
        auto pass = _passes->GetInfo(claim.Key);
        // Without a payload there is no checkpoint or transaction to report, and without the pass
        // nothing to describe.
        if (!pass || claim.DeveloperPayload.IsNull())
            return;
        auto payload = claim.DeveloperPayload.As<BattlePassPayload>();
        // The type is checked after the conversion, so a claim that carries the payload of another
        // feature sends nothing.
        if (payload.Type == RpcPayloadType::BattlePass)
            TellPass(
                *pass, BattlePassStatus::ClaimCheckpoint, payload.Checkpoint, payload.InternalTransactionId);
    });
}

// --- Purchases

static int64_t CountReached(const BattlePassInfo& pass, int32_t points)
{
    const auto& chains = pass.Config->chains;
    // Looks at the first chain alone and counts a step as soon as its points are equalled. With
    // steps at 10, 20 and 30, a balance of 20 gives 2 and one of 19 gives 1. A pass without chains
    // gives 0.
    return chains.empty() ? 0
                          : std::ranges::count_if(chains[0].progress,
                                [=](const BattlePassProgress& step) { return step.points <= points; });
}

// Adds up amounts, not entries: two dice items of 50 and 100 give 150.
static int64_t CountItems(const ItemDefinitionList& items, ItemType type)
{
    int64_t count = 0;
    for (const ItemDefinition& item : items)
        count += GetItemType(item.Template) == type ? item.Amount : 0;
    return count;
}

// The pack counts are added to, not set, so the event has to be a fresh one; describing the same
// event twice would double them.
void PurchaseAnalytics::Describe(
    PaidPurchaseEvent& event, const ItemDefinitionList& items, const IapPayload& payload) const
{
    event.TriggerId = payload.TriggerId;
    event.TriggerSourceId = payload.TriggerSourceId;
    event.OpenId = payload.OpenId;
    event.ChainKey = payload.ChainKey;
    event.OfferExtKey = payload.OfferExtKey;
    event.InternalTransactionId = payload.InternalTransactionId;

    // Money is counted after the conversion by the items manager, while dice and packs are counted
    // in the list as it came.
    event.OfferCash = CountItems(_items->Convert(items), ItemType::Money);
    event.OfferDice = CountItems(items, ItemType::Dice);
    // Pairs each rarity with the field that counts it, through pointers to members. A new rarity
    // needs a field in the event and a row here.
    static constexpr std::pair<std::string_view, int64_t PaidPurchaseEvent::*> packs[] = {
        {"Common", &PaidPurchaseEvent::OfferPacksCommon},
        {"Uncommon", &PaidPurchaseEvent::OfferPacksUncommon},
        {"Rare", &PaidPurchaseEvent::OfferPacksRare},
        {"Epic", &PaidPurchaseEvent::OfferPacksEpic},
        {"Legendary", &PaidPurchaseEvent::OfferPacksLegendary},
    };
    for (const ItemDefinition& item : items) {
        std::string rarity = RewardKind::GetRarity(*_context, item.Template);
        // Items of one rarity add up: "Rare" packs of 1 and 2 give 3. An item whose rarity has no
        // row changes nothing.
        for (const auto& [name, count] : packs)
            event.*count += rarity == name ? item.Amount : 0;
    }
}

// Runs on the click, before it is known whether the purchase succeeds, so the price comes from the
// store and not from the purchase history.
void PurchaseAnalytics::OnBuy(const Offer& offer, const IapPayload& payload)
{
    if (offer.IsFree())
        return;
    const EntitySet& set = offer.CurrentEntitySet();
    LocalPrice price = _store->GetLocalPrice(offer);
    ClickPurchaseEvent event;
    Describe(event, _gameOffers->ConvertToItems(set.entities), payload);
    // The amount is text in the local format of the price. If it can't be parsed, 0 is reported
    // and the event still goes out.
    event.Amount = ParseNumber<float>(price.amount).value_or(0);
    event.Currency = price.currency;
    event.PriceProduct = set.productKey->usdPrice;
    _backOffice->Send(event);
}

// Works on the items the player did receive, in contrast to OnBuy, which has just the contents of
// the offer to go by.
void PurchaseAnalytics::OnTaken(const PurchaseDto& purchase, const IapPayload& payload)
{
    if (payload.IsFree || payload.Type != RpcPayloadType::Iap) // prizes arrive as purchases, too
        return;
    if (payload.TriggerId.empty()) // it wasn't bought in a window
        return Log::Warning(LogChannel::BackOfficeAnalytics, "[BackOfficePurchaseAction] payload is NULL");
    PurchaseEvent event{.ProductId = "", .TransactionId = ""};
    Describe(event, purchase.Items, payload);
    event.Currency = "";
    // The order's price and product are known to the history alone. If it has no result, the event
    // is still sent, with empty product, transaction and currency, so that the items aren't lost
    // to analytics.
    if (auto result = _history->GetPurchaseResult(purchase.OrderId)) {
        event.ProductId = std::string(result->productKey);
        event.TransactionId = std::string(result->transactionId);
        // A missing local price is reported as 0, while the dollar prices are passed on as they
        // are.
        event.Amount = result->priceData.priceInLocalCurrency.value_or(0);
        event.Currency = std::string(result->priceData.localCurrency);
        event.PriceUSD = result->priceData.usdConverted;
        event.PriceProduct = result->priceData.usdProduct;
    } else {
        Log::Warning(LogChannel::BackOfficeAnalytics, "[BackOfficePurchaseAction] purchaseResult is NULL");
    }
    _backOffice->Send(event);
}

void PurchaseAnalytics::OnGranted(const PurchaseDto& purchase, const IapPayload& payload)
{
    // A free purchase is reported here and skipped by OnTaken, so it doesn't count as a paid one
    // as well.
    if (payload.IsFree)
        _backOffice->Send(FreePurchaseEvent{.TriggerId = payload.TriggerId,
            .TriggerSourceId = payload.TriggerSourceId,
            .OpenID = payload.OpenId,
            .OrderID = purchase.OrderId,
            .OfferExtKey = payload.OfferExtKey,
            .ChainKey = payload.ChainKey,
            .InternalTransactionId = payload.InternalTransactionId});
    // This doesn't depend on the price: a pass unlocked by a free purchase sends both events. The
    // check for an empty key keeps purchases that have nothing to do with a pass out. Points
    // collected before the unlock count, so the checkpoint sent may be above 0 at once.
    if (auto pass = _passes->GetInfo(payload.BattlePassKey); pass && !payload.BattlePassKey.empty())
        TellPass(*pass, BattlePassStatus::Unlock, CountReached(*pass, pass->State->points),
            payload.InternalTransactionId);
}

std::optional<int64_t> GetSecondsLeft(const OfferItemInfo& offer, int64_t now)
{
    // A timeless offer that does have an end is treated by its end, below.
    if (offer.IsThere() && offer.State.isTimeless && !offer.End)
        return 0;
    // With an end at 1000, a time of 940 gives 60, while 1000 or later gives none. A missing end
    // compares as less than a number, so an offer that is neither timeless nor dated gives none as
    // well.
    return offer.IsThere() && offer.End > now ? std::optional(*offer.End - now) : std::nullopt;
}

// Reports each advertisement only once.
void PurchaseAnalytics::OnOffersShowed(std::string_view placement, const std::vector<OfferItemInfo>& offers)
{
    for (const OfferItemInfo& offer : offers) {
        String key = offer.Offer.ExtKey();
        // The insertion has to come last. Earlier, it would mark an advertisement as shown while
        // its event is disabled, and it would then go unreported after the event is enabled.
        if (!offer.Offer.IsAd() || _backOffice->IsDisabled<OfferIconShowEvent>() ||
            !_shownOffers.insert(key).second)
            continue;
        // Whatever isn't the shop counts as the board here; IconType keeps the exact placement.
        OfferIconShowEvent event{.TriggerId = placement == OfferPlacement::Shop ? "Shop" : "Board",
            .TriggerSourceId = "Manual",
            .IconType = placement,
            .OfferExtKey = key};
        // Just triggered offers have a time of generation; for others the field stays unset.
        if (auto triggered = _triggered->GetTriggeredOffer(offer.Key()))
            event.TimeGeneratedDate = triggered->GeneratedAt;
        event.TimeRemaining = GetSecondsLeft(offer, _clock->GetCurrentUnixTimeInt());
        _backOffice->Send(event);
    }
}

// --- Offers that go on

void PurchaseAnalytics::TellTask(const OfferTaskChainInfo& task, OfferTaskStatus status, const String& openId,
    const String& transactionId, int64_t points)
{
    // The task must have its state and a first offer with a product key, as they are read without
    // a check.
    const OfferTaskChainState& state = *task.State;
    OfferTaskEvent event{.OpenID = openId,
        .OfferExtKey = task.GetOffer(0).ExtKey(),
        .PriceUSD = task.GetOffer(0).CurrentEntitySet().productKey->usdPrice,
        .Status = status,
        .TimeGeneratedDate = DateTime::FromUnixSeconds(state.generated),
        .InternalTransactionId = transactionId,
        .ChainKey = GetFullKey(task),
        .PointsAmount = points};
    // A task past its expiry reports 0 rather than a negative time: with expiry at 500 and now at
    // 530 it is 0, not -30. Without an expiry the field stays unset.
    if (state.expire)
        event.TimeRemaining = std::max<int64_t>(*state.expire - _clock->GetCurrentUnixTimeInt(), 0);
    // Only the first action of the task is reported, and a task without progress leaves these
    // fields as they are.
    if (!state.progress.empty()) {
        event.TriggerActionId = state.progress[0].action;
        event.PointsBalance = state.progress[0].progress;
        event.PointsTarget = state.progress[0].goal;
    }
    _backOffice->Send(event);
}

// When this is called, the chain hasn't moved on to its next offer yet.
void PurchaseAnalytics::OnChainOfferBought(const String& key, const IapPayload& payload)
{
    auto chain = _progressChains->GetInfo(key);
    // An ended chain has no present offer, so this must be checked before the position is used as
    // an index below.
    if (!chain || chain->State->IsEnded(*chain->Config))
        return;
    int32_t position = chain->State->position;
    EndlessProgressEvent event{.OpenID = payload.OpenId,
        .ChainKey = key,
        .OfferExtKey = chain->GetOffer(position).ExtKey(),
        .Position = position,
        .PointsAmount = chain->Config->chain[size_t(position)].points,
        .InternalTransactionId = payload.InternalTransactionId};
    // The state doesn't contain the points of this offer yet, so they are added: 30 held and 20
    // from the offer give 50.
    event.PointsBalance = chain->State->points + event.PointsAmount;
    int64_t cost = 0;
    for (const OfferProgressChainCheckpoint& checkpoint : chain->Config->progress) {
        // A checkpoint's cost counts from the one before it, so the costs are summed. Costs of 10,
        // 20 and 30 put the checkpoints at 10, 30 and 60, and a balance of 50 completes 2.
        cost += checkpoint.cost;
        event.CompletedCheckpoints += cost <= event.PointsBalance;
    }
    _backOffice->Send(event);
}

void PurchaseAnalytics::OnPassPoints(const BattlePassInfo& pass, const BattlePassPointsResult& points)
{
    // A change that adds nothing, or takes points away, isn't reported as earned.
    if (points.Delta > 0)
        TellPass(pass, BattlePassStatus::EarnedPoints, 0, {}, points.Delta);
    int64_t reached = CountReached(pass, points.Current);
    // Compares the steps reached before and after. With steps at 10, 20 and 30, going from 5 to 25
    // sends one event with checkpoint 2, not one for each step passed. Going from 21 to 25 sends
    // none.
    if (reached > CountReached(pass, points.Current - points.Delta))
        TellPass(pass, BattlePassStatus::AchieveCheckpoint, reached);
}

void PurchaseAnalytics::TellPass(const BattlePassInfo& pass, BattlePassStatus status, int64_t checkpoint,
    const String& transactionId, int64_t points)
{
    const BattlePassState& state = *pass.State;
    // Checkpoints are counted from 1 in events, so the third is asked for as 2. The step found
    // gives PointsBalance its own threshold in place of the player's points; if it isn't found,
    // the player's points are used.
    const BattlePassProgress* claimed =
        status == BattlePassStatus::ClaimCheckpoint ? pass.Config->FindProgress(0, checkpoint - 1) : nullptr;
    // The key of the pass's offer stands in its first chain, so without chains the event goes out
    // with an empty offer key.
    auto offer = pass.Config->chains.empty() ? std::nullopt
                                             : _gameOffers->GetOffer(pass.Config->chains[0].offerKey, true);
    _backOffice->Send(PiggyPassEvent{.EventStartDate = DateTime::FromUnixSeconds(state.started),
        .EventKey = pass.Key,
        .HasAccess = !state.chains.empty() && !state.chains[0].locked,
        .OfferExtKey = offer ? offer->Offer.ExtKey() : String(""),
        .PointsAmount = points,
        .PointsBalance = claimed ? claimed->points : state.points,
        .CompletedCheckpoints = checkpoint,
        .InternalTransactionId = transactionId,
        .Status = status});
}

}
