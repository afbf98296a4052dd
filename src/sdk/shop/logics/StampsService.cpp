/*
 * Keeps the player's stamp cards in step with purchases, the player's own moves and the server's
 * notifications. Orders are given the names of the cards that still run, a bought order then adds
 * a stamp to its card, and placing or claiming goes through the base class's Claim under different
 * action names. Purchases and notifications change the same state, so a stamp may be counted here
 * before the server reports it.
 */
#include "sdk/shop/logics/StampsService.h"

namespace ZandorraSDK {

void StampsService::Initialize()
{
    OfferLogicService::Initialize();
    _store->ORDERING.Add(this, &StampsService::OnOrdering);
}

void StampsService::OnOrdering(const Offer&, List<String>& logicKeys)
{
    for (const String& key : _states.Keys()) {
        // An expired card isn't named, and one that the order already names isn't added twice.
        bool isOver = _states.Find(key)->IsExpired(Now());
        if (!isOver && !logicKeys.Contains(NameInOrders(key)))
            logicKeys.push_back(NameInOrders(key));
    }
}

void StampsService::OnBought(const String& key, StampsState& state, const IapHistoryOrder&)
{
    ++state.stamps;
    _states.Save();
    Tell(key);
    _states.Read(); // after a late payment it may have been there already
}

List<Entity> StampsService::GetRewards(const String& key) const
{
    ConfigRef config = FindConfig(key);
    return config ? _states.Find(key)->GetRewards(*config) : List<Entity>();
}

Task<LogicClaimResult> StampsService::Place(String key, int32_t stamps, bool claim, Json developerPayload)
{
    return OfferLogicService::Claim(key, "place",
        {.stamps = stamps, .claim = claim, .developerPayload = developerPayload},
        claim ? GetRewards(key) : List<Entity>(), claim);
}

Task<LogicClaimResult> StampsService::Claim(String key, Json developerPayload)
{
    return OfferLogicService::Claim(key, "claim", {.developerPayload = developerPayload}, GetRewards(key));
}

void StampsService::ProcessNotifyData(const String& key, const StampsProgressNotifyData& data)
{
    auto state = _states.Find(key);
    // A notification about an earlier step has been overtaken, so it must not set the card back.
    if (!state || data.stamps < 0 || data.step < state->step)
        return;
    bool isNextStep = data.step > state->step; // for which the last one's stamps count no more
    // Within one step the counts can only grow: with 5 stamps known, a late notification of 3
    // leaves 5. A later step takes its numbers as they come, even if they are smaller.
    int32_t stamps = isNextStep ? data.stamps : std::max(data.stamps, state->stamps);
    int32_t placed = isNextStep ? data.placed : std::max(data.placed, state->placed);
    if (!isNextStep && stamps == state->stamps && placed == state->placed)
        return;
    state->step = data.step;
    state->stamps = stamps;
    state->placed = placed;
    _states.Save();
    Tell(key);
}

}
