/*
 * Sells the offers of a progress chain and takes the player from one to the next. After a purchase
 * `Buy` calls `Next`, which changes and saves the local state before the server hears of it.
 * `Resume` then sends "verify", and can do so again as long as the saved state is marked as ahead.
 */
#include "sdk/shop/logics/OfferProgressChainService.h"

#include "sdk/shop/IapRemoteConfig.h"

namespace ZandorraSDK {

bool OfferProgressChainService::Prepare(
    LogicActionData& init, const Config& config, const CheckContext& player) const
{
    List<String> offers;
    bool hasVariant = false;
    for (const OfferProgressChainItem& item : config.chain) {
        Offer offer = _offers->GetOfferByKey(item.offerKey, player);
        offers.push_back(offer ? offer.ExtKey() : String(""));
        hasVariant |= offer && !offer.CurrentEntitySet().suffix.empty();
    }
    // Without variants the list stays out, and `GetOffers` reads the config's keys.
    if (hasVariant)
        init.offers = offers;
    return true;
}

Task<PurchaseResult> OfferProgressChainService::Buy(String key, List<int32_t> slots, Json metaData)
{
    co_await BeReady();
    auto info = GetInfo(key);
    // Kept from before the order, to tell afterwards whether the chain has moved meanwhile.
    int32_t position = info ? info->State->position : 0;
    Offer offer = info ? info->GetOffer(position) : Offer();
    PurchaseResult result = co_await Order(key, offer, slots, metaData);
    if (result.status != PurchaseStatus::Success)
        co_return result;
    OFFER_BOUGHT.Invoke(key, metaData);
    // Looked up again, since the state may have changed or gone during the wait. At another
    // position a second step would skip an offer.
    if (!offer.IsAd() && _states.Find(key) && _states.Find(key)->position == position)
        co_await Next(key);
    co_return result;
}

// A payment that is confirmed late.
void OfferProgressChainService::OnBought(
    const String& key, OfferProgressChainState& state, const IapHistoryOrder& order)
{
    if (!IsBuying(key) && FindOffer(state.offerKey).Key() == order.offerKey)
        Next(key);
}

Task<> OfferProgressChainService::Next(String key)
{
    ConfigRef config = FindConfig(key);
    if (!config)
        co_return;
    auto state = _states.Find(key);
    state->MoveOn(*config);
    // Set before saving, so the step still owed to the server is stored along with the new
    // position.
    state->isAhead = !IapRemoteConfig::Read(*_configs).LogicVerifyDisabled;
    _states.Save();
    Tell(key);
    co_await Resume(key);
}

Task<> OfferProgressChainService::Resume(String key)
{
    auto state = _states.Find(key);
    if (state && state->isAhead)
        co_await Act(key, "verify", {.position = state->position});
}

Task<LogicClaimResult> OfferProgressChainService::ClaimCheckpoint(String key, Json developerPayload)
{
    ConfigRef config = FindConfig(key);
    if (!config)
        co_return {};
    const OfferProgressChainState& state = *_states.Find(key);
    co_return co_await Claim(key, "progress",
        {.claimed = state.claimed, .developerPayload = developerPayload},
        state.GetCheckpointRewards(*config));
}

}
