#include "framework/states/StateDispatcher.h"

namespace ZandorraSDK {

void StateDispatcher::SetCurrent(State state)
{
    if (!state)
        throw std::invalid_argument("state argument is required; it must not null");
    if (_current && (state.Value() == _current.Value() || state.Value() == _next.Value()))
        return;

    _next = state;
    if (!Tell(_exitHandlers, _current, EXIT))
        return;
    _previous = _current;
    if (!Tell(_enterHandlers, state, ENTER))
        return;
    _current = _next;
    CHANGE.Invoke(_previous, _current);
}

bool StateDispatcher::Tell(StateHandlers& handlers, const State& state, StateHandler& everyone)
{
    Ref<StateDispatcher> self(this);
    auto found = handlers.find(KeyOf(state));
    if (found != handlers.end())
        found->second.Invoke(_previous, _current, _next);
    if (self)
        everyone.Invoke(_previous, _current, _next);
    return bool(self);
}

void StateExtensions::Extend(IContext& context)
{
    context.Install<StateDispatcher>("stateDispatcher");
    context.Install<IStateListener, StateDispatcher>("stateListener");
}

}
