#include "framework/states/StateDispatcher.h"

namespace ZandorraSDK {

void StateDispatcher::SetCurrent(const State& state)
{
    if (!state)
        throw std::invalid_argument("state argument is required; it must not null");
    if (_current && (state.Value() == _current.Value() || state.Value() == _next.Value()))
        return;

    _next = state;
    EXIT.Invoke(_previous, _current, _next);
    _previous = _current;
    ENTER.Invoke(_previous, _current, _next);
    _current = _next;
    CHANGE.Invoke(_previous, _current);
}

void StateExtensions::Extend(IContext& context)
{
    context.Install<StateDispatcher>("stateDispatcher");
    context.Install<IStateListener, StateDispatcher>("stateListener");
}

}
