#include "framework/views/PrefabResult.h"

#include "engine/assets/Sprite.h"
#include "engine/scene/Transform.h"
#include "framework/log/Log.h"

namespace ZandorraSDK {

// Whether it is gone, or will be at the end of the frame.
static bool IsDoomed(const Ref<SceneObject>& copy)
{
    for (Ref<SceneObject> object = copy; object; object = object->Parent()) {
        if (object->IsDestroyed())
            return true;
    }
    return !copy;
}

Ref<SceneObject> PrefabResult::Instantiate(const Ref<SceneObject>& parent, std::optional<Vec3> localPosition)
{
    if (Ref<SceneObject> released = Reuse(parent, localPosition))
        return released;
    Ref<SceneObject> copy = Template().Instantiate(parent, localPosition);
    Link(copy);
    return copy;
}

const ViewTemplate& PrefabResult::Template() const
{
    if (IsError())
        throw std::runtime_error(_error);
    if (Ref<ViewTemplate> view = Asset<ViewTemplate>())
        return *view;
    throw std::runtime_error(fmt::format("[PrefabResult][Instantiate] Asset with name {} is null", Name));
}

Ref<SceneObject> PrefabResult::Reuse(const Ref<SceneObject>& parent, std::optional<Vec3> localPosition)
{
    while (!_released.empty()) {
        Ref<SceneObject> copy = _released.back();
        _released.pop_back();
        if (IsDoomed(copy))
            continue;
        copy->SetParent(parent);
        copy->GetTransform()->SetLocalRotation(Quat());
        if (localPosition)
            copy->GetTransform()->SetLocalPosition(*localPosition);
        _copies.push_back(copy);
        copy->SetActive(true);
        return copy;
    }
    return nullptr;
}

void PrefabResult::Link(const Ref<SceneObject>& copy)
{
    copy->Add<PrefabCopy>()->source = shared_from_this();
    std::erase(_copies, nullptr);
    _copies.push_back(copy);
}

bool PrefabResult::Release(const Ref<SceneObject>& copy)
{
    if (std::erase(_copies, copy) == 0 || IsDoomed(copy))
        return false;
    copy->SetActive(false);
    _released.push_back(copy);
    return true;
}

void PrefabResult::RetainAsset()
{
    if (IsError())
        throw std::runtime_error(_error);
    ++_retained;
}

int32_t PrefabResult::LinksCount() const
{
    auto isThere = [](const Ref<SceneObject>& copy) { return bool(copy); };
    return _retained + static_cast<int32_t>(std::ranges::count_if(_copies, isThere));
}

void PrefabResult::Collect()
{
    for (const Ref<SceneObject>& copy : std::exchange(_released, {}))
        Destroy(copy);
}

void PrefabResult::Unload()
{
    Collect();
    for (const Ref<SceneObject>& copy : std::exchange(_copies, {}))
        Destroy(copy);
    Free(std::exchange(_asset, nullptr));
    _retained = 0;
    _state = State::Unloaded;
    _end.Set();
}

void PrefabResult::Free(const Ref<Tracked>& asset)
{
    if (auto sprite = dynamic_cast<Sprite*>(asset.Get()))
        Assets::Unload(sprite->texture);
    Assets::Unload(asset);
}

void PrefabResult::CompleteWith(const std::function<Ref<Tracked>()>& find)
{
    try {
        _asset = find();
        _state = State::Completed;
    } catch (const std::exception& error) {
        _error = error.what();
        _state = State::Failed;
        Log::Error(LogChannel::Bundles, _error);
    }
    ++_retained; // while some still wait for the news, others may be through with it
    COMPLETE.Invoke(*this);
    _end.Set();
    ReleaseAsset();
}

}
