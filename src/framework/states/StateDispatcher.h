#pragma once

#include "framework/context/IContext.h"
#include "framework/events/OneListener.h"
#include "framework/states/State.h"

#include <map>

namespace ZandorraSDK {

class IStateListener {
public:
    using StateHandler = SafeOneListener<const State&, const State&, const State&>;

    // Both tell (previous, current, next) before the change, EXIT first. A handler that calls `Stop` keeps
    // the news from those after it.
    StateHandler EXIT;
    StateHandler ENTER;

    SafeOneListener<const State&, const State&> CHANGE; // (previous, current)
};

// The state that the application is in, for all who follow it. No feature uses it; for states of the game use
// `StateManager`.
class StateDispatcher : public Tracked, public IStateListener {
public:
    const State& Current() const { return _states->current; }
    const State& Previous() const { return _states->previous; }
    const State& Next() const { return _states->next; }

    // Nothing happens if it has the value of the current state, or of the one that is just being entered.
    // When a handler changes the state again, those after it hear only of the newest one.
    void SetCurrent(State state);

    // For changes to or from one state, not those that descend from it. Told before ENTER and EXIT.
    StateHandler& EnterStateHandler(const State& state) { return _enterHandlers[KeyOf(state)]; }
    StateHandler& ExitStateHandler(const State& state) { return _exitHandlers[KeyOf(state)]; }

private:
    using Key = std::pair<std::string_view, int32_t>;
    using StateHandlers = std::map<Key, StateHandler>;

    static Key KeyOf(const State& state) { return {state.Name(), state.Value()}; }
    struct States {
        State current, previous, next;
    };

    // Calls the handlers of the state, then those of all states. False when one has disposed the whole
    // context.
    bool Tell(StateHandlers& handlers, const State& state, StateHandler& everyone);

    StateHandlers _enterHandlers;
    StateHandlers _exitHandlers;
    std::shared_ptr<States> _states = std::make_shared<States>(); // a running `SetCurrent` shares them
};

class StateExtensions : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
