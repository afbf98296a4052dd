#include "sdk/shop/logics/SampleLogics.h"

#include "base/SecureRandom.h"
#include "sdk/requests/ServerResponse.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/shop/logics/EndlessChain.h"

namespace ZandorraSDK {

namespace {

void Check(bool isAllowed)
{
    if (!isAllowed)
        throw ErrorData{.Code = 1, .Message = "The offer logic refuses"};
}

// What the client wants, and what the player gets by it.
struct Turn {
    int64_t now = 0;
    String action;
    LogicActionData data;
    List<Entity> rewards;
};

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

bool Sells(const EndlessChainState& state, const EndlessChain&, const String& offerKey)
{
    return !state.done && state.position < state.offersKeys.Count() &&
           state.offersKeys[state.position] == offerKey;
}

void OnPaid(EndlessChainState& state, const EndlessChain&)
{
    state.done = true;
}

// --- All kinds

// Calls the function with a logic's state, which it may change, and config.
template <class Function> void Change(SampleLogic& logic, Function function)
{
    auto change = [&]<class State>(State) {
        auto rules = logic.logic.GetConcreteLogic<OfferLogic<typename State::Config>>();
        auto state = logic.state.As<State>();
        auto variant = std::ranges::find(rules->conditionals, state.conditionalKey, &ConditionalRecord::key);
        Check(variant != rules->conditionals.end());
        function(state, variant->config);
        logic.state = Json::Of(state);
    };
    switch (logic.logic.type) {
    case CustomLogicType::EndlessChain:
        return change(EndlessChainState());
    default:
        Check(false);
    }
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
        LogicStates<Json> known{.version = _shop.Data.LogicChanges};
        for (const SampleLogic& logic : _shop.Data.Logics) {
            if (logic.userId == userId && kind == fmt::format("logic{}", int32_t(logic.logic.type)))
                known.states[logic.logic.key] = logic.state;
        }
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
    LogicStates<Json> answer{.states = Map<String, Json>::Empty(), .version = ++_shop.Data.LogicChanges};
    SampleLogic* logic = Find(userId, request.key);
    if (turn.action == "clean") {
        if (logic)
            Change(*logic,
                [&](const auto& state, const auto& config) { Check(state.CanClean(config, turn.now)); });
        _shop.Data.Logics.RemoveWhere([&](const SampleLogic& other) { return &other == logic; });
        return answer;
    }
    if (turn.action != "init") {
        Check(logic);
        Change(*logic, [&](auto& state, const auto& config) {
            Act(state, config, turn);
            state.updated = turn.now;
        });
    } else if (!logic) {
        logic = Add(userId, request);
        Change(*logic, [&](auto& state, const auto& config) {
            state.started = state.updated = turn.now;
            state.expire = turn.data.expire;
            state.dsn = NewGuid();
            Begin(state, config, turn);
        });
    }
    answer.states[request.key] = logic->state;
    return answer;
}

// Only as the catalogue has it now.
SampleLogic* SampleLogics::Add(int64_t userId, const LogicActionRequestData& request)
{
    const CustomLogicData* logic = _shop.Catalogue().FindLogic(request.key);
    Check(logic && HashOf(*logic) == request.hash);
    auto state = Map<String, String>{{"key", request.data.conditionalKey}, {"hash", request.hash}};
    _shop.Data.Logics.push_back({.userId = userId, .logic = *logic, .state = Json::Of(state)});
    return &_shop.Data.Logics.back();
}

CustomLogicData SampleLogics::FindSnapshot(std::string_view path) const
{
    for (const SampleLogic& logic : _shop.Data.Logics) {
        if (path.ends_with(fmt::format("/{}.{}.json", logic.logic.key, HashOf(logic.logic))))
            return logic.logic;
    }
    throw ErrorData{.Code = 1, .Message = "Nobody needs this version any more"};
}

SampleLogic* SampleLogics::Find(int64_t userId, const String& key)
{
    auto found = std::ranges::find_if(_shop.Data.Logics,
        [&](const SampleLogic& logic) { return logic.userId == userId && logic.logic.key == key; });
    return found == _shop.Data.Logics.end() ? nullptr : &*found;
}

// --- What the player buys

// Those that the order names.
template <class Function> void SampleLogics::ForEach(const SampleOrder& order, Function function)
{
    for (SampleLogic& logic : _shop.Data.Logics) {
        if (logic.userId == order.userId && order.logicKeys.Contains(logic.state["dsn"].As<String>()))
            Change(logic, function);
    }
}

void SampleLogics::CheckOrder(const SampleOrder& order)
{
    ForEach(
        order, [&](const auto& state, const auto& config) { Check(Sells(state, config, order.offerKey)); });
}

void SampleLogics::OnGranted(const SampleOrder& order)
{
    ForEach(order, [&](auto& state, const auto& config) {
        if (Sells(state, config, order.offerKey))
            OnPaid(state, config);
    });
    ++_shop.Data.LogicChanges;
}

}
