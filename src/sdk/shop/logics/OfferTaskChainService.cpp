/*
 * Leads the player through a chain of timed tasks. `Proceed` cleans a forgotten chain, goes on
 * from a task that is over, or leaves the rest to the base class. An empty key from `GetNextOffer`
 * means that there is no next task, and `Next`, `Claim` and `Proceed` rely on that. Progress comes
 * in through `ProcessNotifyData`, which changes the stored state directly.
 */
#include "sdk/shop/logics/OfferTaskChainService.h"

#include "base/Find.h"

namespace ZandorraSDK {

const CheckContext& OfferTaskChainService::GetCheckContext() const
{
    return _players ? _players->GetCheckContext() : _configs->GetDefaultCheckContext();
}

bool OfferTaskChainService::Prepare(
    LogicActionData& init, const Config& config, const CheckContext& player) const
{
    init.offer = GetOffer(config, 0);
    init.expire = {}; // each task has its own time
    // A first offer that can't be found keeps the chain from beginning.
    return !init.offer.empty();
}

// The offer of a task in the player's variant. None behind the last task.
String OfferTaskChainService::GetOffer(const Config& config, int32_t position) const
{
    if (position < 0 || position >= config.chain.Count())
        return {};
    Offer offer = _offers->GetOfferByKey(config.chain[position].offerKey, GetCheckContext());
    return offer ? offer.ExtKey() : String();
}

String OfferTaskChainService::GetNextOffer(const String& key) const
{
    ConfigRef config = FindConfig(key);
    return config ? GetOffer(*config, _states.Find(key)->position + 1) : String();
}

// The offer in the variant with which the task has begun, whatever the player has reached since.
Offer OfferTaskChainService::FindOffer(const String& extKey) const
{
    return _offers->GetCatalogue().Find(extKey);
}

Task<> OfferTaskChainService::Proceed(String key)
{
    auto state = _states.Find(key);
    ConfigRef config = FindConfig(key);
    if (state && state->isForgotten && state->CanClean({}, Now())) { // it bars the new tasks
        co_await _states.Act(key, state->hash, "clean", {});
        co_return;
    }
    if (config && !state->IsEnded() && state->CanClean(*config, Now())) {
        // The state is read anew before an unfinished task is given up. Both lookups are repeated,
        // as reading may change what they find.
        if (!co_await _states.Read()) // the player may have done it, though the notice got lost
            co_return;
        state = _states.Find(key);
        config = FindConfig(key);
        if (!state)
            co_return;
    }
    bool isOver = config && (state->IsEnded() || state->CanClean(*config, Now()));
    // Behind the last task there is no next key, so the base class deals with the end.
    if (isOver && !GetNextOffer(key).empty())
        co_await Next(key);
    else
        co_await OfferLogicService::Proceed(key);
}

Task<bool> OfferTaskChainService::Next(String key)
{
    String next = GetNextOffer(key);
    co_return !next.empty() && co_await Act(key, "next", {.offer = next});
}

bool OfferTaskChainService::CanClaim(const String& key) const
{
    auto state = _states.Find(key);
    return state && state->CanClaim();
}

Task<bool> OfferTaskChainService::Claim(String key, Json developerPayload, bool sendNextAction)
{
    if (!co_await BeReady() || !FindConfig(key) || !CanClaim(key)) {
        ZandorraDebug::LogError("IAP", "Claim for task chain {} isn't allowed!", key);
        co_return false;
    }
    // The next key lets one request claim this task and begin the following one. Left empty, it
    // only claims.
    LogicActionData claim{
        .next = sendNextAction ? GetNextOffer(key) : String(), .developerPayload = developerPayload};
    co_return (co_await OfferLogicService::Claim(key, "claim", claim, {})).Success;
}

Task<> OfferTaskChainService::AddTaskProgressCheat()
{
    for (const String& key : _states.Keys()) {
        auto state = _states.Find(key);
        if (!state || state->IsEnded())
            continue;
        // Goes through a copy, because the state may be replaced while `Act` is awaited.
        for (const OfferTaskChainProgressState& entry : List(state->progress))
            co_await Act(key, "cheat:progress", {.action = entry.action, .progress = entry.progress + 1});
    }
}

void OfferTaskChainService::ProcessNotifyData(const String& key, const OfferTaskChainProgressState& data)
{
    auto state = _states.Find(key);
    if (!state)
        return;
    auto* entry = FindBy(state->progress, &OfferTaskChainProgressState::action, data.action);
    // Late or repeated notices are dropped: at 5, a notice of 3 or 5 changes nothing.
    if (!entry || data.progress <= entry->progress)
        return;
    // Must come before the entry is overwritten: from 3 to 5 the delta is 2, afterwards it would
    // be 0.
    OfferTaskChainPointsResult result{data.progress - entry->progress, data.progress, entry->goal};
    entry->progress = data.progress;
    _states.NoteNews();
    Tell(key);
    POINTS_ADDED.Invoke(key, GetInfo(key), result);
}

}
