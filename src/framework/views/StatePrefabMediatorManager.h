#pragma once

#include "framework/states/StateDispatcher.h"
#include "framework/views/PrefabProvider.h"

#include <list>

namespace ZandorraSDK {

// What becomes of a view in a state that does not want it.
enum class StateAction {
    None,                    // it stays
    UnloadInAnotherState,    // it goes, and its mediator too
    DeactiveInAnotherState,  // it sleeps
    UnMediateInAnotherState, // it goes, and its mediator waits for the next one
};

// Shows views in certain states of the application:
//
//     _hud.Map<DiceMediator, DiceView>("Dice", StateAction::DeactiveInAnotherState, {GameState::Idle});
class StatePrefabMediatorManager : public Tracked {
public:
    StatePrefabMediatorManager(
        MediatorContext& mediators, IStateListener& states, UILayer layer = UILayer::HUD);

    // A state stands for all its special cases too, but an unload state only for itself: there the view goes
    // whatever the action says.
    template <class Mediator, class View>
    void Map(std::string prefabPath, StateAction action, std::vector<State> states,
        std::vector<State> unloadStates = {})
    {
        auto provider = std::make_shared<LayerPrefabProvider<View>>(std::move(prefabPath), _layer);
        auto map = [this, provider] { _mediators->Map<Mediator>(provider); };
        map();
        _views.push_back({&typeid(Mediator), provider, action, std::move(states), std::move(unloadStates),
            map, [provider](bool isActive) { provider->SetActive(isActive); }});
    }

    // With `force`, views that the new state wants too are taken down first.
    void ChangeState(const State& state, bool force = false);

private:
    struct MediatorStateDependency {
        const std::type_info* mediator;
        std::shared_ptr<IMediatorProvider> provider;
        StateAction action;
        std::vector<State> states;
        std::vector<State> unloadStates;
        std::function<void()> map; // anew, which ends what was there
        std::function<void(bool isActive)> setActive;
        bool isShown = false;
    };

    struct Change {
        State state;
        bool force;
    };

    void OnChange(State previous, State current) { ChangeState(current); }
    bool Hide(const Change& change);
    void Hide(MediatorStateDependency& view, StateAction action);
    bool Show(const State& state);
    bool Attempt(const MediatorStateDependency& view, const std::function<void()>& step);

    Ref<MediatorContext> _mediators;
    UILayer _layer;
    std::list<MediatorStateDependency> _views; // a mediator may map more while it gets its view
    std::optional<Change> _next;
    bool _isChanging = false;
};

}
