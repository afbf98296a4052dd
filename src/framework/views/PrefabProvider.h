/*
 * Joins a mediator to a copy of its view template. Provide gets the template, copies it, stores
 * the copy as the mediator's Target and hands over to Introduce, where windows and layer views
 * differ. UnProvide goes the other way: hide, unmediate, give back. Hooks of the view and code of
 * the mediator run in between and may end or repeat the mapping, so the methods work on local
 * references and compare them with the members afterwards.
 */
#pragma once

#include "base/Console.h"
#include "framework/context/MediatorContext.h"
#include "framework/views/IMediator.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"

namespace ZandorraSDK {

// Gives a mediator a copy of a view template, and takes it away again.
template <class View> class PrefabProvider : public IMediatorProvider {
public:
    void Provide(Tracked& mediator) override
    {
        // Throws std::bad_cast if the mediator is made for another view, before any member has
        // changed.
        auto& taker = dynamic_cast<IMediator<View>&>(mediator);
        _mediator = &taker;
        _prefab = _prefabs->Get(_path, true);
        // The mediator stays without a Target, which UnProvide later takes as nothing to undo.
        if (_prefab->IsError())
            return;
        // Keeps the result alive and the same for this call, even if a nested Provide replaces
        // _prefab.
        auto prefab = _prefab;
        Ref<View> view = prefab->template Instantiate<View>(Parent());
        // UnProvide would have emptied _mediator, a nested Provide would have filled Target;
        // either way this copy is one too many.
        if (_mediator != &taker || taker.Target) // the view's own hooks have ended this, or were faster
            return GiveBack(view, *prefab);
        taker.Target = view;
        if (view)
            Introduce(taker);
    }

    void UnProvide() override
    {
        // Emptied first, so that a nested UnProvide finds no mediator and returns.
        Ref<IMediator<View>> mediator = std::exchange(_mediator, nullptr);
        if (!mediator || !mediator->Target)
            return;
        auto prefab = _prefab;
        // A sleeping view was already told to hide by SetActive(false), so it isn't told twice.
        if (mediator->Target->Object()->IsActive())
            Tell(*mediator, false);
        Attempt(*mediator, [&] { mediator->UnMediate(); }); // the view goes all the same
        GiveBack(std::exchange(mediator->Target, nullptr), *prefab);
    }

    void SetActive(bool isActive)
    {
        Ref<IMediator<View>> mediator = _mediator;
        // Before the first view there is no Target, so SetActive(true) does nothing then and
        // Introduce does the showing. Later, Show and Hide are told only on a real change.
        if (!mediator || !mediator->Target || mediator->Target->Object()->IsActive() == isActive)
            return;
        mediator->Target->Object()->SetActive(isActive);
        if (mediator)
            Tell(*mediator, isActive);
    }

protected:
    explicit PrefabProvider(std::string prefabPath) : _path(std::move(prefabPath)) {}

    // Mediators that are no IHUDMediator hear nothing. Errors of Show and Hide end in the console.
    static void Tell(IMediator<View>& mediator, bool isShown)
    {
        auto* hud = dynamic_cast<IHUDMediator<View>*>(&mediator);
        if (hud && hud->Target)
            Attempt(mediator, [&] { isShown ? hud->Show() : hud->Hide(); });
    }

private:
    template <class Function> static void Attempt(const IMediator<View>& mediator, Function function)
    {
        // A type_info lives as long as the program, so the name can still be logged when the
        // mediator is gone.
        const std::type_info& type = typeid(mediator); // it may end itself
        try {
            function();
        } catch (...) {
            Console::CaughtException(type);
        }
    }

    // Also called without a view, to let go of the asset. While another copy of the template is in
    // use, HasLink keeps it loaded; copies put aside don't count and are destroyed with it.
    void GiveBack(const Ref<View>& view, PrefabResult& prefab)
    {
        if (view)
            _prefabs->Release(view->Object());
        if (!prefab.HasLink())
            prefab.Unload();
    }

    virtual Ref<SceneObject> Parent() { return nullptr; }
    virtual void Introduce(IMediator<View>& mediator) = 0;

    Inject<IPrefabManager> _prefabs{this};

    std::string _path;
    std::shared_ptr<PrefabResult> _prefab;
    Ref<IMediator<View>> _mediator;
};

// For windows. They are put on their layer when they open.
template <class View> class WindowPrefabProvider final : public PrefabProvider<View> {
public:
    explicit WindowPrefabProvider(std::string prefabPath) : PrefabProvider<View>(std::move(prefabPath)) {}

private:
    void Introduce(IMediator<View>& mediator) override
    {
        dynamic_cast<IWindowMediator<View>&>(mediator).InvokeMediated();
    }
};

// For what shows at once, such as notifications and parts of the HUD.
template <class View> class LayerPrefabProvider final : public PrefabProvider<View> {
public:
    LayerPrefabProvider(std::string prefabPath, UILayer layer)
        : PrefabProvider<View>(std::move(prefabPath)),
          _layer(layer)
    {}

private:
    Ref<SceneObject> Parent() override { return _layers->GetLayer(_layer).GetCanvas()->Object(); }
    void Introduce(IMediator<View>& mediator) override
    {
        mediator.Target->Object()->SetActive(true); // whatever the template says
        // Not wrapped in Attempt: an error here leaves Provide, and Show isn't told.
        mediator.Mediate();
        this->Tell(mediator, true);
    }

    Inject<UILayers> _layers{this};

    UILayer _layer;
};

}
