#pragma once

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
        _mediator = &dynamic_cast<IMediator<View>&>(mediator);
        _prefab = _prefabs->Get(_path, true);
        if (!_prefab->IsError())
            _mediator->Target = _prefab->template Instantiate<View>(Parent());
        if (_mediator->Target)
            Introduce(*_mediator);
    }

    void UnProvide() override
    {
        if (!_mediator || !_mediator->Target)
            return;
        if (_mediator->Target->Object()->IsActive())
            Tell(*_mediator, false);
        _mediator->UnMediate();
        _prefabs->Release(std::exchange(_mediator->Target, nullptr)->Object());
        if (!_prefab->HasLink())
            _prefab->Unload();
    }

    void SetActive(bool isActive)
    {
        if (!_mediator || !_mediator->Target || _mediator->Target->Object()->IsActive() == isActive)
            return;
        _mediator->Target->Object()->SetActive(isActive);
        Tell(*_mediator, isActive);
    }

protected:
    explicit PrefabProvider(std::string prefabPath) : _path(std::move(prefabPath)) {}

    static void Tell(IMediator<View>& mediator, bool isShown)
    {
        if (auto* hud = dynamic_cast<IHUDMediator<View>*>(&mediator))
            isShown ? hud->Show() : hud->Hide();
    }

private:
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
        mediator.Mediate();
        this->Tell(mediator, true);
    }

    Inject<UILayers> _layers{this};

    UILayer _layer;
};

}
