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
    auto includesState = [&](const State& wanted) { return state.Is(wanted); };
    for (auto& view : _views) {
        if (Contains(view.unloadStates, state)) {
            view.map();
            view.isShown = false;
        } else if (view.isShown && (force || std::ranges::none_of(view.states, includesState))) {
            Hide(view);
        }
    }
    Show(state);
}

void StatePrefabMediatorManager::Hide(MediatorStateDependency& view)
{
    switch (view.action) {
    case StateAction::None:
        return;
    case StateAction::UnloadInAnotherState:
        view.map();
        break;
    case StateAction::DeactiveInAnotherState:
        view.setActive(false);
        break;
    case StateAction::UnMediateInAnotherState:
        _mediators->Target(*view.mediator, view.provider);
        break;
    }
    view.isShown = false;
}

// What the more general states want comes first.
void StatePrefabMediatorManager::Show(const State& state)
{
    if (state.Parent())
        Show(*state.Parent());
    for (auto& view : _views) {
        if (view.isShown || !Contains(view.states, state))
            continue;
        _mediators->Get(*view.mediator);
        view.setActive(true);
        view.isShown = true;
    }
}

}
