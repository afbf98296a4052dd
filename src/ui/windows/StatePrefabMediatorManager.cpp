/*
 * Brings views up and takes them down as the state changes. Each change first goes through all
 * mappings to hide or destroy what the new state doesn't want, and then brings up what it and its
 * ancestors want. A mapping's view and mediator are made when first wanted, and `IsShown` records
 * whether the mediator was last told to show or to hide.
 */
#include "ui/windows/StatePrefabMediatorManager.h"

#include "base/Post.h"
#include "ui/windows/ModuleContainer.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

static bool HasValueOf(const std::vector<State>& states, const State& state)
{
    return std::ranges::count(states, state.Value(), &State::Value) > 0;
}

void StatePrefabMediatorManager::Initialize()
{
    Manager::Initialize();
    _states->CHANGE.Add(this, [this](const State&, const State& state) { ChangeState(state); });
}

void StatePrefabMediatorManager::Dispose()
{
    // Here even the views that a change of state leaves alone go.
    for (Mapping& mapping : _mappings)
        Unload(mapping);
}

void StatePrefabMediatorManager::ChangeState(const State& state, bool force)
{
    for (Mapping& mapping : _mappings) {
        const StateView& what = mapping.What;
        bool isWanted = std::ranges::any_of(what.States, [&](const State& wish) { return state.Is(wish); });
        // Only the state itself counts here, not its ancestors. A view that is also wanted in it
        // is made anew below.
        if (HasValueOf(what.UnloadStates, state))
            Unload(mapping);
        else if (mapping.IsShown && (force || !isWanted))
            TakeDown(mapping);
    }
    BringUp(state);
}

// Shows the views that this state wants. Those of the states from which it descends come first.
void StatePrefabMediatorManager::BringUp(const State& state)
{
    if (state.Parent())
        BringUp(*state.Parent());
    for (Mapping& mapping : _mappings) {
        if (!mapping.IsShown && HasValueOf(mapping.What.States, state))
            BringUp(mapping);
    }
}

void StatePrefabMediatorManager::BringUp(Mapping& mapping)
{
    if (!mapping.View) {
        auto prefab = _prefabs->Get(mapping.What.PrefabPath, true);
        if (prefab->IsError())
            return; // it is tried again with the next state that wants it
        mapping.View = prefab->Instantiate(_layers->GetLayer(mapping.What.Layer).GetCanvas()->Object());
        // After `UnMediateInAnotherState` the old mediator is still there and gets the new view.
        if (!mapping.Mediator)
            mapping.Mediator = mapping.MakeMediator(_context->GetInjector());
        // Serves the views inside before the mediator gets to use them.
        mapping.View->GetOrAdd<ModuleContainer>()->Bind(*_modules);
        mapping.Mediator->Mediate(*mapping.View);
    }
    SetShown(mapping, true);
}

void StatePrefabMediatorManager::TakeDown(Mapping& mapping)
{
    // `None` leaves `IsShown` set, so even a forced change doesn't bring the view up again.
    switch (mapping.What.StateAction) {
    case StateAction::None:
        return;
    case StateAction::UnloadInAnotherState:
        return Unload(mapping);
    case StateAction::DeactiveInAnotherState:
        return SetShown(mapping, false);
    case StateAction::UnMediateInAnotherState:
        return DestroyView(mapping);
    }
}

void StatePrefabMediatorManager::Unload(Mapping& mapping)
{
    DestroyView(mapping);
    // It may be the one that changes the state, so it goes a little later.
    Post([mediator = std::exchange(mapping.Mediator, nullptr)] {});
}

// Everything that the mediator listens to or waits for ends with the view.
void StatePrefabMediatorManager::DestroyView(Mapping& mapping)
{
    // Comes first, while `Hide` still has its view and mediator.
    SetShown(mapping, false);
    if (mapping.Mediator) {
        mapping.Mediator->StopAll();
        mapping.Mediator->RenewLife();
    }
    if (mapping.View)
        Destroy(std::exchange(mapping.View, nullptr));
}

void StatePrefabMediatorManager::SetShown(Mapping& mapping, bool isShown)
{
    // A mapping that was never brought up returns here, so its missing mediator isn't touched.
    if (std::exchange(mapping.IsShown, isShown) == isShown)
        return;
    if (mapping.View)
        mapping.View->SetActive(isShown);
    isShown ? mapping.Mediator->Show() : mapping.Mediator->Hide();
}

}
