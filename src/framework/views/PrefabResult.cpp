/*
 * Keeps count of what uses one loaded asset. Link enters a copy in _copies, Release moves it to
 * _released, and TakeReleased hands it out again. CompleteWith ends a load with an asset or an
 * error, and Unload drops everything, whatever the state.
 */
#include "framework/views/PrefabResult.h"

#include "engine/assets/Sprite.h"
#include "engine/scene/Transform.h"
#include "framework/log/Log.h"

namespace ZandorraSDK {

// Whether it is gone, or will be at the end of the frame.
static bool IsDoomed(const Ref<SceneObject>& copy)
{
    // Climbs through the parents, since a copy goes down with whatever it hangs on.
    for (Ref<SceneObject> object = copy; object; object = object->Parent()) {
        if (object->IsDestroyed())
            return true;
    }
    return !copy;
}

const ViewTemplate& PrefabResult::Template() const
{
    if (IsError())
        throw std::runtime_error(_error);
    if (Ref<ViewTemplate> view = Asset<ViewTemplate>())
        return *view;
    throw std::runtime_error(fmt::format("[PrefabResult][Instantiate] Asset with name {} is null", Name));
}

Ref<SceneObject> PrefabResult::Link(const Ref<SceneObject>& copy)
{
    std::erase(_copies, nullptr);
    _copies.push_back(copy);
    return copy;
}

bool PrefabResult::Release(const Ref<SceneObject>& copy, const Ref<SceneObject>& pool)
{
    // A copy released twice is no longer in _copies the second time, so it can't be put aside
    // twice.
    if (!copy || std::erase(_copies, copy) == 0)
        return false;
    copy->SetActive(false);
    copy->SetParent(pool);
    _released.push_back(copy);
    return true;
}

Ref<SceneObject> PrefabResult::TakeReleased(const Ref<SceneObject>& parent, std::optional<Vec3> localPosition)
{
    std::erase_if(_released, IsDoomed);
    if (_released.empty())
        return nullptr;
    Ref<SceneObject> copy = _released.back();
    _released.pop_back();
    copy->SetParent(parent);
    if (localPosition)
        copy->GetTransform()->SetLocalPosition(*localPosition);
    // Woken last, when it already stands below its new parent.
    copy->SetActive(true);
    return copy;
}

void PrefabResult::Collect()
{
    for (const Ref<SceneObject>& copy : std::exchange(_released, {}))
        Destroy(copy);
}

void PrefabResult::RetainAsset()
{
    if (IsError())
        throw std::runtime_error(_error);
    ++_retained;
}

int32_t PrefabResult::LinksCount() const
{
    // Copies put aside don't count. One retain and three copies, one of them doomed, make 1 + 2 =
    // 3.
    return _retained + static_cast<int32_t>(std::ranges::count(_copies, false, IsDoomed));
}

void PrefabResult::Unload()
{
    Collect();
    for (const Ref<SceneObject>& copy : std::exchange(_copies, {}))
        Destroy(copy);
    Free(std::exchange(_asset, nullptr));
    _retained = 0;
    _state = State::Unloaded;
    // Also wakes those who await a load that is broken off here; COMPLETE stays silent then.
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
        // Finding nothing without an exception still counts as completed; Template() throws when a
        // copy is wanted.
        _asset = find();
        _state = State::Completed;
    } catch (const std::exception& error) {
        _error = error.what();
        _state = State::Failed;
        Log::Error(LogChannel::Bundles, _error);
    }
    ++_retained; // keeps the asset until all who waited have heard the news
    COMPLETE.Invoke(*this);
    _end.Set();
    // Takes back only the retain from above: if a listener retained the asset too, the count goes
    // from 2 to 1 and the asset stays in use.
    ReleaseAsset();
}

}
