#pragma once

#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"

namespace ZandorraSDK {

// One load of a view template or another asset, shared by all who asked for its name. Await it, or ask it:
//
//     auto result = _prefabs->Get("RewardPopup");
//     co_await *result;
//     Ref<RewardPopupView> view = result->Instantiate<RewardPopupView>();
class PrefabResult : public Tracked {
public:
    PrefabResult(std::string name, std::string path) : Name(std::move(name)), _path(std::move(path)) {}

    const std::string Name;

    // Once, at the end of the load, whether it succeeded or not.
    Event<PrefabResult&> COMPLETE;
    Task<> GetTask() const { return _end.GetTask(); }

    bool IsLoading() const { return _state == State::Loading; }
    bool IsCompleted() const { return _state == State::Completed; }
    float Progress() const { return IsLoading() && !_load.IsValid() ? 0 : _load.Progress(); } // up to 1
    bool IsError() const { return !_error.empty(); }
    const std::string& Error() const { return _error; }

    // None until it is completed. Names of assets don't tell their kind, so whoever uses one says it.
    Ref<Tracked> Asset() const { return _asset; }
    template <class T> Ref<T> Asset() const
    {
        if (auto asset = dynamic_cast<T*>(_asset.Get()))
            return asset;
        return _asset ? Assets::Load<T>(_path) : nullptr;
    }

    // A copy of the view template, which is in use until it is destroyed. Throws where there is no asset;
    // answers none where the view lacks the component.
    Ref<SceneObject> Instantiate(
        const Ref<SceneObject>& parent = nullptr, std::optional<Vec3> localPosition = {})
    {
        Ref<SceneObject> released = TakeReleased(parent, localPosition);
        return Link(released ? released : Template().Instantiate(parent, localPosition));
    }
    template <class T>
    Ref<T> Instantiate(const Ref<SceneObject>& parent = nullptr, std::optional<Vec3> localPosition = {})
    {
        Ref<SceneObject> released = TakeReleased(parent, localPosition);
        Ref<T> view = released ? released->Get<T>() : Template().Instantiate<T>(parent, localPosition);
        if (view)
            Link(view->Object());
        return view;
    }

    // Puts a copy aside, below `pool`, until one is wanted again. False: it is none of these.
    bool Release(const Ref<SceneObject>& copy, const Ref<SceneObject>& pool);
    void Collect(); // destroys the copies that were put aside

    // For assets that are used as they are, such as pictures and sounds.
    void RetainAsset();
    void ReleaseAsset() { _retained = std::max(0, _retained - 1); }

    // Whether a copy or the asset itself is in use.
    bool HasLink() const { return LinksCount() > 0; }
    int32_t LinksCount() const;

    // Destroys all copies and forgets the asset, or breaks off the load.
    void Unload();

private:
    friend class PrefabManager;
    enum class State { Loading, Completed, Failed, Unloaded };

    static void Free(const Ref<Tracked>& asset);
    void CompleteWith(const std::function<Ref<Tracked>()>& find);

    const ViewTemplate& Template() const;
    Ref<SceneObject> Link(const Ref<SceneObject>& copy);
    Ref<SceneObject> TakeReleased(const Ref<SceneObject>& parent, std::optional<Vec3> localPosition);

    std::string _path;
    State _state = State::Loading;
    AssetLoad _load; // none before it has its turn, nor for what comes from the web
    std::string _error;
    Ref<Tracked> _asset;
    Completion<> _end;
    std::vector<Ref<SceneObject>> _copies, _released;
    int32_t _retained = 0;
};

}
