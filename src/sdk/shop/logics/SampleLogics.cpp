/*
 * Plays the server's part for the offer logics, on the records in the shop's data. Each kind has
 * its own `Begin` and `Act`, and `Sells`, `Take` and `Count` where it needs them; `Change` finds
 * the kind, reads its state from JSON and writes it back. Client requests enter through `Answer`,
 * purchases through `CheckOrder` and then `OnGranted`, and game actions through `Report`. A
 * refusal is an exception from `Check`. Changes raise the shared counter `LogicChanges`, by which
 * a client's states are found to be out of date.
 */
#include "sdk/shop/logics/SampleLogics.h"

#include "base/Find.h"
#include "base/SecureRandom.h"
#include "sdk/requests/ServerResponse.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/shop/logics/BattlePass.h"
#include "sdk/shop/logics/EndlessChain.h"
#include "sdk/shop/logics/OfferProgressChain.h"
#include "sdk/shop/logics/OfferTaskChain.h"
#include "sdk/shop/logics/Stamps.h"

namespace ZandorraSDK {

namespace {

// Throwing inside `Change` skips its last step, so the stored state stays as it was before the
// refused request.
void Check(bool isAllowed)
{
    if (!isAllowed)
        throw ErrorData{.Code = 1, .Message = "The offer logic refuses"};
}

// One request of the client, and what the player gets by it: an offer, or just its content.
struct Turn {
    int64_t now = 0;
    String action;
    LogicActionData data;
    // Filled by `Act` and paid by `Answer` only after the state has been changed.
    String offerKey;
    List<Entity> rewards;
};

// The offer's key without its variant.
String KeyOf(const String& extKey)
{
    // "dice:vip" gives "dice". Without a colon the search finds no end, and the whole key is
    // returned.
    return extKey.substr(0, extKey.find(':'));
}

// --- A kind that sells or counts nothing

template <class State> bool Sells(const State&, const typename State::Config&, const SampleOrder&)
{
    return false;
}
// The plain functions further down match better than these templates, so a kind writes only those
// that it needs.
template <class State> void Take(State&, const typename State::Config&, const SampleOrder&) {}
template <class State> Json Count(State&, const typename State::Config&, int32_t, int32_t)
{
    return {};
}

// --- Endless chain

void Begin(EndlessChainState& state, const EndlessChain&, const Turn& turn)
{
    state.offersKeys = turn.data.offers;
    state.endless = turn.data.endless;
    state.generated = turn.now;
}

void Act(EndlessChainState& state, const EndlessChain& config, Turn& turn)
{
    if (turn.action == "next") {
        // The present offer has to be taken first. `Take` sets the flag, and the end of this
        // function clears it for the next offer.
        Check(state.done);
        state.position = state.GetPositionAfter(state.position);
        ++state.count;
    } else {
        Check(turn.action == "reset" && state.CanReset(config, turn.now));
        state.position = state.count = 0;
        state.generated = turn.now;
    }
    state.done = false;
}

bool Sells(const EndlessChainState& state, const EndlessChain&, const SampleOrder& order)
{
    // The range is tested before the list is indexed.
    return !state.done && state.position < state.offersKeys.Count() &&
           state.offersKeys[state.position] == order.offerKey;
}
void Take(EndlessChainState& state, const EndlessChain&, const SampleOrder&)
{
    state.done = true;
}
bool Gives(const EndlessChain& config, const Offer& offer)
{
    return offer.Data().placements.Contains(config.offersPlacement);
}

// --- Task chain

void SetTask(OfferTaskChainState& state, const OfferTaskChain& config, int32_t position,
    const String& offerKey, int64_t now)
{
    // The client may choose the variant but not another offer: "dice:vip" fits a task with "dice".
    // A step behind the last task is refused here too, before the chain is indexed.
    Check(position < config.chain.Count() && KeyOf(offerKey) == KeyOf(config.chain[position].offerKey));
    const OfferTaskChainItem& task = config.chain[position];
    state.position = position;
    state.offerKey = offerKey;
    // The old goals go, and the new entries name no progress, so counting starts from the
    // beginning.
    state.progress = List<OfferTaskChainProgressState>::Empty();
    for (const OfferTaskChainItemGoal& goal : task.goals)
        state.progress.push_back({.action = goal.action, .goal = goal.goal});
    state.done = state.claimed = false;
    state.generated = now;
    // A task begun at 1000 with a duration of 600 expires at 1600. With a duration of 0 it has no
    // end.
    state.expire = task.duration > 0 ? std::optional(now + task.duration) : std::nullopt;
}

void Begin(OfferTaskChainState& state, const OfferTaskChain& config, const Turn& turn)
{
    SetTask(state, config, 0, turn.data.offer, turn.now);
}

void Act(OfferTaskChainState& state, const OfferTaskChain& config, Turn& turn)
{
    if (turn.action == "next") {
        // A task can be left once its prize is claimed, or when its time has run out, even with
        // the goals unmet.
        Check(state.IsEnded() || state.IsExpired(turn.now));
        return SetTask(state, config, state.position + 1, turn.data.offer, turn.now);
    }
    if (turn.action == "cheat:progress") {
        auto* entry = FindBy(state.progress, &OfferTaskChainProgressState::action, turn.data.action);
        Check(entry && turn.data.progress);
        // The number sent is the new total, not a step, and stops at the goal: 7 of 5 becomes 5.
        entry->progress = std::min(*turn.data.progress, entry->goal);
        state.done = state.CanClaim();
        return;
    }
    Check(turn.action == "claim" && state.CanClaim());
    // Has to be noted before `SetTask` puts the next task's key in its place.
    turn.offerKey = state.offerKey;
    state.done = state.claimed = true;
    // If the next key doesn't fit, the exception undoes the claim as well, since nothing has been
    // stored or paid yet. Without a next key the task stays claimed until a "next" comes.
    if (!turn.data.next.empty())
        SetTask(state, config, state.position + 1, turn.data.next, turn.now);
}

bool Gives(const OfferTaskChain& config, const Offer& offer)
{
    return std::ranges::any_of(
        config.chain, [&](const OfferTaskChainItem& task) { return KeyOf(task.offerKey) == offer.Key(); });
}

Json Count(OfferTaskChainState& state, const OfferTaskChain&, int32_t action, int32_t count)
{
    auto* entry = FindBy(state.progress, &OfferTaskChainProgressState::action, action);
    // The empty result tells `Report` that there is no news: the task lacks this action, or is
    // already complete or claimed.
    if (!entry || state.CanClaim() || state.claimed)
        return {};
    // Here the number is a step: 4 of 5 and a count of 3 give 5, not 7.
    entry->progress = std::min(entry->progress + count, entry->goal);
    state.done = state.CanClaim();
    return Json::Of(*entry);
}

// --- Progress chain

void Begin(OfferProgressChainState& state, const OfferProgressChain& config, const Turn& turn)
{
    // The first offer is read without any other test, so an empty chain can't begin.
    Check(!config.chain.empty());
    state.offerKey = config.chain[0].offerKey;
    state.offers = turn.data.offers;
}

void Act(OfferProgressChainState& state, const OfferProgressChain& config, Turn& turn)
{
    if (turn.action == "verify")
        return; // the answer tells where it stands
    // The client names how many checkpoints it believes claimed. If a request with 2 is repeated
    // after it has worked, the state says 3 and the repetition is refused instead of paying the
    // next checkpoint.
    Check(turn.action == "progress" && turn.data.claimed == state.claimed && state.CanClaim(config));
    // Cost and rewards both belong to the present checkpoint, so they are read before `progress`
    // grows. A balance of 50 and a cost of 30 leave 20; `points` keeps the full total.
    state.balance -= config.progress[state.progress].cost;
    turn.rewards = state.GetCheckpointRewards(config);
    ++state.progress;
    ++state.claimed;
}

bool Sells(const OfferProgressChainState& state, const OfferProgressChain&, const SampleOrder& order)
{
    // The state may hold a variant while the order is compared by the plain key.
    return KeyOf(state.offerKey) == order.offerKey;
}
void Take(OfferProgressChainState& state, const OfferProgressChain& config, const SampleOrder&)
{
    state.MoveOn(config);
}
bool Gives(const OfferProgressChain& config, const Offer& offer)
{
    return std::ranges::any_of(config.chain,
        [&](const OfferProgressChainItem& item) { return KeyOf(item.offerKey) == offer.Key(); });
}

// --- Battle pass

void Begin(BattlePassState& state, const BattlePass& config, const Turn&)
{
    // The states keep the order of the config's chains, because `Act` uses one index for both. A
    // chain without an offer has nothing to buy and starts unlocked.
    for (const BattlePassChain& chain : config.chains)
        state.chains.push_back({.order = chain.offerKey, .locked = !chain.offerKey.empty()});
}

void Act(BattlePassState& state, const BattlePass& config, Turn& turn)
{
    Check(turn.action == "claim");
    for (const BattlePassClaimDataItem& item : turn.data.items) {
        const BattlePassProgress* step = config.FindProgress(item.ChainIndex, item.ProgressIndex);
        // Tested before the index is used on the state's chains. Points are only compared, not
        // spent, so one total opens several steps.
        Check(step && step->points <= state.points);
        BattlePassChainState& chain = state.chains[item.ChainIndex];
        Check(!chain.locked && !chain.claimed.Contains(item.ProgressIndex));
        // Noted within the loop, so that the same step listed twice in one request is refused. One
        // refused item refuses the whole request, because neither state nor rewards get out.
        chain.claimed.push_back(item.ProgressIndex);
        turn.rewards.Append(step->rewards);
    }
}

bool Sells(const BattlePassState& state, const BattlePass&, const SampleOrder& order)
{
    return std::ranges::any_of(state.chains, [&](const BattlePassChainState& chain) {
        return chain.locked && KeyOf(chain.order) == order.offerKey;
    });
}
void Take(BattlePassState& state, const BattlePass&, const SampleOrder& order)
{
    // Unlocks each chain that this offer opens. Those already open stay open, whatever the order.
    for (BattlePassChainState& chain : state.chains)
        chain.locked &= KeyOf(chain.order) != order.offerKey;
}

Json Count(BattlePassState& state, const BattlePass& config, int32_t action, int32_t count)
{
    auto* worth = FindBy(config.actions, &BattlePassActionPoints::id, action);
    // An action without points in this pass is no news.
    if (!worth)
        return {};
    // An action worth 10 points, done 3 times, adds 30.
    state.points += worth->points * count;
    return Json::Of(BattlePassProgressNotifyData{.points = state.points});
}

// --- Stamp card

void Begin(StampsState&, const Stamps&, const Turn&) {}

void Act(StampsState& state, const Stamps& config, Turn& turn)
{
    Check(turn.action == "place" || turn.action == "claim");
    // Places no more than the player has left: with 5 stamps, 3 of them placed, a wish for 4
    // places 2. A missing number counts as 0 and a negative one becomes 0. The upper bound holds
    // because `placed` doesn't exceed `stamps`.
    state.placed += std::clamp(turn.data.stamps.value_or(0), 0, state.stamps - state.placed);
    // A "place" may ask for the reward in the same request, and then goes on as a claim.
    if (turn.action == "place" && !turn.data.claim)
        return;
    Check(state.step < config.steps.Count() && state.placed >= config.steps[state.step].stamps);
    turn.rewards = state.GetRewards(config);
    // The same cost leaves both numbers, which keeps `placed` within `stamps`. The step grows
    // last, since the lines before read the present one.
    state.stamps -= config.steps[state.step].stamps;
    state.placed -= config.steps[state.step].stamps;
    ++state.step;
}

// All that has to be paid brings a stamp.
bool Sells(const StampsState&, const Stamps&, const SampleOrder& order)
{
    return !order.productKey.empty();
}
void Take(StampsState& state, const Stamps&, const SampleOrder&)
{
    ++state.stamps;
}

// --- All kinds

template <class State> void SetBack(State& state, int64_t now)
{
    int64_t begun = state.started;
    if constexpr (std::same_as<State, OfferTaskChainState>)
        begun = state.generated; // each task has its own time
    // How far the clock lies behind the beginning: begun at 1000, with now at 400, gives 600. An
    // end at 1600 then becomes 1000, and the player keeps the same time. A beginning in the past
    // gives 0 and leaves the ends alone. This must be worked out before `started` is changed
    // below.
    int64_t ahead = std::max<int64_t>(begun - now, 0);
    if (state.expire)
        *state.expire -= ahead;
    // Only some kinds have this member; the others skip the block when compiled.
    if constexpr (requires { state.end; }) {
        if (state.end)
            *state.end -= ahead;
    }
    if constexpr (requires { state.generated; })
        state.generated = std::min(state.generated, now);
    state.started = std::min(state.started, now);
    state.updated = std::min(state.updated, now);
}

// Calls the function with a logic's state, which it may change, and its config.
template <class Function> void Change(SampleLogic& logic, Function function)
{
    // The argument only names the type; its value isn't used.
    auto change = [&]<class State>(State) {
        // The rules come from the record's own copy of the logic, so a newer catalogue doesn't
        // change a chain that has begun.
        auto rules = logic.logic.GetConcreteLogic<OfferLogic<typename State::Config>>();
        Check(rules != nullptr);
        auto state = logic.state.As<State>();
        // The conditional key was fixed at the beginning, so the player keeps the same variant of
        // the config.
        auto* variant = FindBy(rules->conditionals, &ConditionalRecord::key, state.conditionalKey);
        Check(variant);
        function(state, variant->config);
        // The function worked on a parsed copy. Only here does its change reach the record, so an
        // exception leaves no half-made step.
        logic.state = Json::Of(state);
    };
    switch (logic.logic.type) {
    case CustomLogicType::EndlessChain:
        return change(EndlessChainState());
    case CustomLogicType::OfferTaskChain:
        return change(OfferTaskChainState());
    case CustomLogicType::OfferProgressChain:
        return change(OfferProgressChainState());
    case CustomLogicType::BattlePass:
        return change(BattlePassState());
    case CustomLogicType::Stamps:
        return change(StampsState());
    default:
        // A type without a case is refused like any other forbidden request.
        Check(false);
    }
}

template <class Config> bool Gives(const OfferCatalogue& catalogue, const Offer& offer)
{
    for (const auto& [key, logic] : catalogue.GetLogics<OfferLogic<Config>>()) {
        for (const Conditional<Config>& variant : logic->conditionals) {
            // Looks through the variants for all players, not just the one that this player has.
            if (Gives(variant.config, offer))
                return true;
        }
    }
    return false;
}

String HashOf(const CustomLogicData& logic)
{
    return logic.data["hash"].As<String>();
}

}

Map<String, Json> SampleLogics::Answer(int64_t userId, const Map<String, int64_t>& versions) const
{
    Map<String, Json> answer;
    List<String> deleted;
    for (const auto& [kind, version] : versions) {
        // One counter serves all users and kinds. A change elsewhere may thus send a state again
        // that is still the same.
        LogicStates<Json> known{.version = _shop.Data.LogicChanges};
        for (const SampleLogic& logic : _shop.Data.Logics) {
            // The kind's name is made from the type's number, as in "logic10".
            if (logic.userId == userId && kind == fmt::format("logic{}", int32_t(logic.logic.type)))
                known.states[logic.logic.key] = logic.state;
        }
        // A kind of which the player has nothing is reported as deleted, whatever its version. One
        // with an equal version is left out of the answer altogether.
        if (known.states.empty())
            deleted.push_back(kind);
        else if (version != known.version)
            answer[kind] = Json::Of(known);
    }
    answer["$del"] = Json::Of(deleted);
    return answer;
}

LogicStates<Json> SampleLogics::Answer(int64_t userId, const LogicActionRequestData& request)
{
    Turn turn{.now = _shop.Now().ToUnixSeconds(), .action = request.action, .data = request.data};
    SampleLogic* logic = Find(userId, request.key);
    if (turn.action == "init") {
        // A repeated "init" gets the running logic back instead of beginning it again.
        logic = logic ? logic : Add(userId, request); // its answer may have been lost
    } else if (turn.action == "clean" && logic) {
        Change(*logic, [&](const auto& state, const auto& config) {
            Check(state.IsExpired(turn.now) || state.CanClean(config, turn.now));
        });
        // The pointer leads into the list's own storage, so the difference is the index. After the
        // removal it must not be used, hence the null, which also leaves the state out of the
        // answer.
        _shop.Data.Logics.RemoveAt(logic - _shop.Data.Logics.data());
        // A "clean" for a logic that is already gone passes through both branches and is answered
        // like a successful one.
        logic = nullptr;
    } else if (turn.action != "clean") {
        Check(logic);
        // Comes before `Act`, because an endless chain allows "next" only when its offer has been
        // taken, and an advertisement is taken here.
        if (turn.action == "next" || turn.action == "verify")
            TakeSeen(*logic);
        Change(*logic, [&](auto& state, const auto& config) {
            Act(state, config, turn);
            state.updated = turn.now;
        });
    }

    // Reached only if nothing was refused, so a refused request doesn't raise the version.
    LogicStates<Json> answer{.states = Map<String, Json>::Empty(), .version = ++_shop.Data.LogicChanges};
    if (logic)
        answer.states[request.key] = logic->state;
    // Paid last, when the checks have passed and the state is stored.
    if (!turn.offerKey.empty() || !turn.rewards.empty())
        _shop.Pay(userId, turn.offerKey, turn.rewards, turn.data.developerPayload);
    return answer;
}

// Begins a logic, in the version that the catalogue has now.
SampleLogic* SampleLogics::Add(int64_t userId, const LogicActionRequestData& request)
{
    const CustomLogicData* logic = _shop.Catalogue().FindLogic(request.key);
    // The client must mean the very version that the catalogue holds; an old hash is refused.
    Check(logic && HashOf(*logic) == request.hash);
    int64_t now = _shop.Now().ToUnixSeconds();
    LogicState start{.conditionalKey = request.data.conditionalKey,
        .hash = request.hash,
        .started = now,
        .expire = request.data.expire,
        .updated = now,
        .dsn = NewGuid()};
    // Copies the catalogue's entry into the record, for `Change` and `FindSnapshot` to use later.
    // The state has just the common fields so far; `Begin` adds those of the kind.
    SampleLogic begun{.userId = userId, .logic = *logic, .state = Json::Of(start)};
    Change(
        begun, [&](auto& state, const auto& config) { Begin(state, config, {now, "init", request.data}); });
    // Added after `Begin`, so a refused beginning leaves no record behind.
    _shop.Data.Logics.push_back(begun);
    // Points into the list, and holds only until logics are added or removed.
    return &_shop.Data.Logics.back();
}

CustomLogicData SampleLogics::FindSnapshot(std::string_view path) const
{
    // A version can be fetched as long as some player's record still carries it, even if the
    // catalogue has moved on.
    for (const SampleLogic& logic : _shop.Data.Logics) {
        if (path.ends_with(GetSnapshotName(logic.logic.key, HashOf(logic.logic))))
            return logic.logic;
    }
    throw ErrorData{.Code = 1, .Message = "Nobody needs this version any more"};
}

void SampleLogics::Forget(int64_t userId, const CheatResetLogicRequestData& request)
{
    _shop.Data.Logics.RemoveWhere(
        [&](const SampleLogic& logic) { return logic.userId == userId && logic.logic.type == request.type; });
    ++_shop.Data.LogicChanges;
}

void SampleLogics::PayTask(int64_t userId, const CheatOfferTaskRewardsRequestData& request)
{
    SampleLogic* logic = Find(userId, request.key);
    Check(logic);
    String offerKey;
    Change(*logic, [&]<class Config>(const auto&, const Config& config) {
        // For other kinds the body is empty, so the key stays empty and the check below refuses,
        // as it does for a step outside the chain.
        if constexpr (std::same_as<Config, OfferTaskChain>) {
            if (request.step >= 0 && request.step < config.chain.Count())
                offerKey = config.chain[request.step].offerKey;
        }
    });
    Check(!offerKey.empty());
    // Only the offer is paid; the task's progress and its claimed flag stay as they are.
    _shop.Pay(userId, offerKey, {}, {});
}

void SampleLogics::SetBack()
{
    // Does two things in one pass: it moves the times of the logics that stay, and picks out those
    // to remove.
    auto isLost = [this](SampleLogic& logic) {
        try {
            Change(logic, [this](auto& state, const auto& config) {
                // An offer that the catalogue no longer has makes the whole logic count as lost.
                for (const String& offerKey : state.GetOffers(config))
                    Check(bool(_shop.Catalogue().Find(offerKey)));
                // The namespace has to be named, as the member function of the same name would
                // hide the template.
                ZandorraSDK::SetBack(state, _shop.Now().ToUnixSeconds());
            });
            return false;
        } catch (...) { // it lacks something, or can't even be read
            return true;
        }
    };
    _shop.Data.Logics.RemoveWhere(isLost);
    ++_shop.Data.LogicChanges;
}

SampleLogic* SampleLogics::Find(int64_t userId, const String& key)
{
    auto found = std::ranges::find_if(_shop.Data.Logics,
        [&](const SampleLogic& logic) { return logic.userId == userId && logic.logic.key == key; });
    return found == _shop.Data.Logics.end() ? nullptr : &*found;
}

// --- What the player buys and does

void SampleLogics::CheckOrder(const SampleOrder& order, const Offer& offer)
{
    bool isMeant = false;
    ForEachOf(order, [&](const auto& state, const auto& config) {
        // A logic that the order names but that doesn't sell the offer now refuses the whole
        // order.
        Check(Sells(state, config, order));
        isMeant = true;
    });
    const OfferCatalogue& catalogue = _shop.Catalogue();
    // An order that names no logic passes if the offer costs something. A free one is refused when
    // one of these chains gives it, or the player could take it without reaching it.
    Check(isMeant || !offer.IsFree() ||
          (!Gives<EndlessChain>(catalogue, offer) && !Gives<OfferTaskChain>(catalogue, offer) &&
              !Gives<OfferProgressChain>(catalogue, offer)));
}

void SampleLogics::OnGranted(const SampleOrder& order)
{
    ForEachOf(order, [&](auto& state, const auto& config) {
        // Asked again, since the state may have moved since `CheckOrder`. `TakeSeen` can also
        // bring the same order twice; once the chain has come to another offer, the second time
        // does nothing.
        if (Sells(state, config, order))
            Take(state, config, order);
    });
    ++_shop.Data.LogicChanges;
}

// Whether the player has seen an advertisement only the game knows. It says so by going on.
void SampleLogics::TakeSeen(const SampleLogic& logic)
{
    // Only the latest order that names this very run of the logic matters.
    auto last = _shop.FindLast([&](const SampleOrder& order) {
        return order.userId == logic.userId && order.logicKeys.Contains(logic.state["dsn"].As<String>());
    });
    if (last && !last->token.empty())
        OnGranted(*last);
}

std::vector<OfferProgressNotifyEvent> SampleLogics::Report(int64_t userId, int32_t action, int32_t count)
{
    std::vector<OfferProgressNotifyEvent> news;
    for (SampleLogic& logic : _shop.Data.Logics) {
        if (logic.userId != userId)
            continue;
        Json progress;
        Change(logic, [&](auto& state, const auto& config) {
            // An expired logic doesn't count any more, and its result stays null.
            if (!state.IsExpired(_shop.Now().ToUnixSeconds()))
                progress = Count(state, config, action, count);
        });
        if (!progress.IsNull())
            news.push_back({.logic = logic.logic.key,
                .type = logic.logic.type,
                .started = logic.state["started"].As<int64_t>(),
                .updated = _shop.Now().ToUnixSeconds(),
                .data = progress});
    }
    // Adds 1 for any amount of news and 0 for none, so an action that nobody counts keeps the
    // version.
    _shop.Data.LogicChanges += !news.empty();
    return news;
}

// Calls the function for each logic that the order names, as `Change` does.
template <class Function> void SampleLogics::ForEachOf(const SampleOrder& order, Function function)
{
    for (SampleLogic& logic : _shop.Data.Logics) {
        // The "dsn" is made anew in `Add`, so an order from an earlier run doesn't touch a later
        // one with the same key.
        if (logic.userId == order.userId && order.logicKeys.Contains(logic.state["dsn"].As<String>()))
            Change(logic, function);
    }
}

}
