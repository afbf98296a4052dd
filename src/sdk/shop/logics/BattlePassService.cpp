/*
 * Sells the unlocking of a pass, claims its rewards and takes in new points. Buy hands the offer
 * of the first chain to Order, and OnBought opens the chains that belong to the paid offer. Claim
 * gathers the rewards on a copy of the state and leaves the decision to the server.
 */
#include "sdk/shop/logics/BattlePassService.h"

namespace ZandorraSDK {

Task<PurchaseResult> BattlePassService::Buy(String key, Json metaData)
{
    co_await BeReady();
    auto state = _states.Find(key);
    bool hasChain = state && !state->chains.empty();
    if (hasChain && !state->chains[0].locked) {
        ZandorraDebug::LogError("IAP", "BattlePass {} is already unlocked!", key);
        co_return {.status = PurchaseStatus::PurchaseCancelled};
    }
    co_return co_await Order(key, hasChain ? FindOffer(state->chains[0].order) : Offer(), {}, metaData);
}

void BattlePassService::OnBought(const String& key, BattlePassState& state, const IapHistoryOrder& order)
{
    // With `&=` a chain that is open stays open whatever is bought, and chains with the same offer
    // open together.
    for (BattlePassChainState& chain : state.chains)
        chain.locked &= FindOffer(chain.order).Key() != order.offerKey;
    _states.Save();
    Tell(key);
}

Task<LogicClaimResult> BattlePassService::Claim(BattlePassClaimData data)
{
    ConfigRef config = FindConfig(data.Key);
    if (!config)
        co_return {};
    BattlePassState state = *_states.Find(data.Key);
    List<Entity> rewards;
    for (const BattlePassClaimDataItem& item : data.Items) {
        const auto* step = config->FindProgress(item.ChainIndex, item.ProgressIndex);
        if (!step || step->points > state.points)
            continue;
        rewards.Append(step->rewards);
        if (item.ChainIndex < state.chains.Count())
            state.chains[item.ChainIndex].claimed.push_back(item.ProgressIndex);
    }
    // Asked of the copy, where the new claims already stand, so it is true when this claim leaves
    // no reached reward open.
    bool isAll = !state.HasUnclaimedRewards(*config);
    LogicClaimResult result = co_await OfferLogicService::Claim(
        data.Key, "claim", {.items = data.Items, .developerPayload = data.DeveloperPayload}, rewards, isAll);
    if (result.Success)
        CLAIMED.Invoke(data);
    co_return result;
}

void BattlePassService::ProcessNotifyData(const String& key, const BattlePassProgressNotifyData& data)
{
    auto state = _states.Find(key);
    // Points only rise here: with 120 known, 100 or 120 changes nothing, while 150 gives a Delta
    // of 30.
    if (!state || data.points <= state->points)
        return;
    BattlePassPointsResult result{data.points - state->points, data.points};
    state->points = data.points;
    _states.NoteNews();
    Tell(key);
    POINTS_ADDED.Invoke(key, GetInfo(key), result);
}

}
