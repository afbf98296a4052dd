#pragma once

#include "base/TypeName.h"
#include "framework/actions/ActionManager.h"
#include "framework/actions/ActionWithSubActions.h"
#include "framework/log/Log.h"
#include "framework/states/State.h"

#include <any>
#include <map>

namespace Game {

// The work of one state. It is made anew when the state is entered, and ends with the next state. One whose
// `Do` answers true is over at once, but the state lasts.
class StateAction : public ActionWithSubActions {
protected:
    std::any _argument; // of the switch

    // None if the argument is of another type.
    template <class T> const T* Argument() const { return std::any_cast<T>(&_argument); }

private:
    template <std::derived_from<State> TState> friend class StateManager;
};

// A part of the game that is in one of several states:
//
//     GameStateManager::GameStateManager()
//     {
//         Map<GameLoadState>(GameState::Load);
//         Map<GameCityState>(GameState::City);
//     }
//     ...
//     _states->SwitchToState(GameState::City, true); // the state's `Argument<bool>()`
//
// Its last state is called `Dispose`.
template <std::derived_from<State> TState> class StateManager : public Manager {
public:
    Event<TState> FINISH_STATE; // the action of this one is over
    Event<TState> CHANGE_STATE; // this is the current one now; its action follows
    Event<TState> START_STATE;  // its action has begun

    const TState& Current() const { return _state; }

    // Handlers and actions may switch again; what is left of the earlier switch is dropped then.
    void SwitchToState(TState state, std::any argument = {});

    void Dispose() override
    {
        SwitchToState(TState::Dispose);
        Manager::Dispose();
    }

protected:
    template <std::derived_from<StateAction> Action> void Map(const TState& state)
    {
        _makers[state.Value()] = []() -> std::shared_ptr<StateAction> { return std::make_shared<Action>(); };
    }

    virtual bool MayFollow(const TState& next) const { return true; }

private:
    Inject<ActionManager> _actions{this};

    std::map<int32_t, std::shared_ptr<StateAction> (*)()> _makers; // by the states' values
    TState _state;
    std::shared_ptr<StateAction> _action;
    int32_t _switches = 0;
};

template <std::derived_from<State> TState>
void StateManager<TState>::SwitchToState(TState state, std::any argument)
{
    if (!MayFollow(state))
        return;
    int32_t number = ++_switches;
    TState last = std::exchange(_state, state);
    if (auto action = std::exchange(_action, nullptr)) {
        action->Complete(false);
        FINISH_STATE.Invoke(last);
    }
    if (number != _switches)
        return;
    Log::Info(LogChannel::State, "{}: Change state {}", ShortTypeName<TState>(), state.Name());
    CHANGE_STATE.Invoke(state);

    auto maker = _makers.find(state.Value());
    if (number != _switches || maker == _makers.end())
        return;
    _action = maker->second();
    _action->_argument = std::move(argument);
    _actions->AddAction(_action);
    if (number == _switches)
        START_STATE.Invoke(state);
}

}
