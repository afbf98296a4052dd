#include "framework/states/StateDispatcher.h"

namespace ZandorraSDK {

void StateDispatcher::SetCurrent(State state)
{
    if (!state)
        throw std::invalid_argument("state argument is required; it must not null");
    if (_current && (state.Value() == _current.Value() || state.Value() == _next.Value()))
        return;

    _next = state;
    Tell(_exitHandlers, _current);
    EXIT.Invoke(_previous, _current, _next);
    _previous = _current;
    Tell(_enterHandlers, state);
    ENTER.Invoke(_previous, _current, _next);
    _current = _next;
    CHANGE.Invoke(_previous, _current);
}

void StateDispatcher::Tell(StateHandlers& handlers, const State& state)
{
    auto found = handlers.find(KeyOf(state));
    if (found != handlers.end())
        found->second.Invoke(_previous, _current, _next);
}

void StateExtensions::Extend(IContext& context)
{
    context.Install<StateDispatcher>("stateDispatcher");
    context.Install<IStateListener, StateDispatcher>("stateListener");
}

}
