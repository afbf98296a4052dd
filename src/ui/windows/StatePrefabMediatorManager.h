#pragma once

#include "base/Routine.h"
#include "framework/states/StateDispatcher.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"

#include <list>

namespace Game {

class ModuleManager;

// Serves a view that only some states want. Unlike a `Mediator` it may outlive its view and get another one.
class IStateMediator : public Tracked, public Injectable, public RoutineHost {
public:
    virtual void Mediate(SceneObject& view) = 0; // what it listens to or waits for ends with the view
    virtual void Show() {}
    virtual void Hide() {}
};
template <class TView> class StateMediator : public IStateMediator {
protected:
    virtual void Bind() = 0;

    Ref<TView> _view;

private:
    void Mediate(SceneObject& view) override
    {
        _view = view.Get<TView>();
        Bind();
    }
};

// Makes views when a state of the `StateDispatcher` begins that wants them:
//
//     _stateViews->Map<WeatherMediator>({.PrefabPath = "WeatherView",
//         .StateAction = StatePrefabMediatorManager::StateAction::DeactiveInAnotherState,
//         .States = {Place::Road, Place::City}});
//
// For a game whose screens are states of their own. The views of this one live as long as its scene, since
// they slide in and out while the state stays the same.
class StatePrefabMediatorManager : public Manager {
public:
    // What happens to a view in a state that doesn't want it.
    enum class StateAction {
        None,                   // it stays
        UnloadInAnotherState,   // it goes with its mediator, and both are made anew
        DeactiveInAnotherState, // it is hidden
        UnMediateInAnotherState // it goes, and the mediator waits for the next one
    };

    struct StateView {
        std::string PrefabPath;
        StatePrefabMediatorManager::StateAction StateAction = {};
        std::vector<State> States;       // and those that descend from them
        std::vector<State> UnloadStates; // there it goes with its mediator, whatever else is said
        UILayer Layer = UILayer::HUD;
    };

    template <std::derived_from<IStateMediator> Mediator> void Map(StateView view)
    {
        _mappings.push_back({std::move(view), [](Injector& injector) -> std::shared_ptr<IStateMediator> {
                                 return injector.Create<Mediator>();
                             }});
    }

    // With `force` all views go that may, and those that are wanted come anew.
    void ChangeState(const State& state, bool force = false);

    void Dispose() override;

protected:
    void Initialize() override;

private:
    struct Mapping {
        StateView What;
        std::shared_ptr<IStateMediator> (*MakeMediator)(Injector&);
        std::shared_ptr<IStateMediator> Mediator = nullptr;
        Ref<SceneObject> View = nullptr;
        bool IsShown = false;
    };

    void BringUp(const State& state);
    void BringUp(Mapping& mapping);
    static void TakeDown(Mapping& mapping);
    static void Unload(Mapping& mapping);
    static void DestroyView(Mapping& mapping);
    static void SetShown(Mapping& mapping, bool isShown);

    std::list<Mapping> _mappings; // a mediator may add to them

    Inject<IContext> _context{this};
    Inject<IPrefabManager> _prefabs{this};
    Inject<IStateListener> _states{this};
    Inject<ModuleManager> _modules{this};
    Inject<UILayers> _layers{this};
};

}
