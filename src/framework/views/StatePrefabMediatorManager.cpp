#include "framework/views/StatePrefabMediatorManager.h"

namespace ZandorraSDK {

static bool Contains(const std::vector<State>& states, const State& sought)
{
    return std::ranges::find(states, sought.Value(), &State::Value) != states.end();
}

StatePrefabMediatorManager::StatePrefabMediatorManager(
    MediatorContext& mediators, IStateListener& states, UILayer layer)
    : _mediators(&mediators),
      _layer(layer)
{
    states.CHANGE.Add(this, &StatePrefabMediatorManager::OnChange);
}

void StatePrefabMediatorManager::ChangeState(const State& state, bool force)
{
    _next = {state, force};
    if (std::exchange(_isChanging, true))
        return; // a mediator changes the state again; the loop below turns to it

    Ref<StatePrefabMediatorManager> self(this); // a mediator may also end the game
    while (self && _next) {
        Change change = *std::exchange(_next, std::nullopt);
        if (Hide(change))
            Show(change.state);
    }
    if (self)
        _isChanging = false;
}

bool StatePrefabMediatorManager::Hide(const Change& change)
{
    auto includesState = [&](const State& wanted) { return change.state.Is(wanted); };
    for (auto& view : _views) {
        StateAction action = StateAction::None;
        if (Contains(view.unloadStates, change.state))
            action = StateAction::UnloadInAnotherState;
        else if (view.isShown && (change.force || std::ranges::none_of(view.states, includesState)))
            action = view.action;
        if (action != StateAction::None && !Attempt(view, [&] { Hide(view, action); }))
            return false;
    }
    return true;
}

void StatePrefabMediatorManager::Hide(MediatorStateDependency& view, StateAction action)
{
    view.isShown = false;
    if (action == StateAction::UnloadInAnotherState)
        view.map();
    else if (action == StateAction::DeactiveInAnotherState)
        view.setActive(false);
    else
        _mediators->Target(*view.mediator, view.provider);
}

// What the more general states want comes first.
bool StatePrefabMediatorManager::Show(const State& state)
{
    if (state.Parent() && !Show(*state.Parent()))
        return false;
    for (auto& view : _views) {
        if (view.isShown || !Contains(view.states, state))
            continue;
        view.isShown = true;
        if (!Attempt(view, [&] { view.setActive(true); }) ||
            !Attempt(view, [&] { _mediators->Get(*view.mediator); }))
            return false;
    }
    return true;
}

// An error of one mediator doesn't cost the others their views. False when there is another state to turn to,
// or nobody left to do it.
bool StatePrefabMediatorManager::Attempt(
    const MediatorStateDependency& view, const std::function<void()>& step)
{
    Ref<StatePrefabMediatorManager> self(this);
    const std::type_info& mediator = *view.mediator;
    try {
        step();
    } catch (...) {
        Console::CaughtException(mediator);
    }
    return self && !_next;
}

}
