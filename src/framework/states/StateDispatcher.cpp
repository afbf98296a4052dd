/*
 * Switches the state in steps: exit handlers, enter handlers, then CHANGE. Handlers may change the
 * state again or dispose the dispatcher, so each step checks that it still exists.
 */
#include "framework/states/StateDispatcher.h"

#include "framework/Assert.h"

namespace ZandorraSDK {

void StateDispatcher::SetCurrent(State state)
{
    Assert::IsTrue(bool(state), "state argument is required; it must not null");
    // This copy keeps the three states alive for the references below, even if a handler disposes
    // the dispatcher.
    auto states = _states;
    auto& [current, previous, next] = *states;
    // Before the first state there is nothing to compare with, and EXIT is told with an empty
    // current state.
    if (current && (state.Value() == current.Value() || state.Value() == next.Value()))
        return;

    next = state;
    if (!Tell(_exitHandlers, current, EXIT))
        return;
    previous = current;
    if (!Tell(_enterHandlers, state, ENTER))
        return;
    current = next;
    CHANGE.Invoke(previous, current);
}

bool StateDispatcher::Tell(StateHandlers& handlers, const State& state, StateHandler& everyone)
{
    const auto& [current, previous, next] = *_states;
    Ref<StateDispatcher> self(this);
    auto found = handlers.find(KeyOf(state));
    if (found != handlers.end())
        found->second.Invoke(previous, current, next);
    if (self)
        everyone.Invoke(previous, current, next);
    return bool(self);
}

void StateExtensions::Extend(IContext& context)
{
    context.Install<StateDispatcher>("stateDispatcher");
    context.Install<IStateListener, StateDispatcher>("stateListener");
}

}
