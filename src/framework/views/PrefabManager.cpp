/*
 * Hands out prefabs and avatars by name through a cache of shared results. Get returns a result at
 * once, while Load fetches the asset in the order of priorities and completes it later; a
 * synchronous request can overtake that load. Since results may be finished, broken off or cleared
 * during a wait, Load looks at the result again after each fetch. Avatars are also kept in a list
 * of their own, which limits how many stay loaded.
 */
#include "framework/views/PrefabManager.h"

#include "base/Waits.h"
#include "base/WhenAll.h"
#include "engine/assets/Bundles.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/Texture.h"
#include "engine/scene/Scenes.h"
#include "framework/log/Log.h"
#include "framework/views/AvatarDownload.h"

namespace ZandorraSDK {

static constexpr size_t maxAvatars = 120;

// Turns a missing asset into an error with its path and name, for synchronous and asynchronous
// loads alike.
static Ref<Tracked> Expect(Ref<Tracked> asset, const PrefabPath& path, const std::string& name)
{
    if (asset)
        return asset;
    bool isBundle = path.source == PrefabSource::Bundles;
    throw std::runtime_error(fmt::format(
        "{}{} {}", isBundle ? "Could not load addressable : " : "Not found asset at path ", path.path, name));
}

Task<Ref<Tracked>> PrefabManager::Fetch(std::shared_ptr<PrefabResult> result, PrefabPath path)
{
    if (path.source == PrefabSource::Avatars)
        co_return co_await DownloadAvatar(path.path, result->Name);
    AssetLoad load = result->_load =
        path.source == PrefabSource::Bundles ? Bundles::LoadAsync(path.path) : Assets::LoadAsync(path.path);
    co_await load;
    co_return Expect(load.Asset(), path, result->Name);
}

std::shared_ptr<PrefabResult> PrefabManager::Get(
    const std::string& prefabName, bool sync, PrefabPriority priority)
{
    PrefabPath path = _pathProvider->GetPath(prefabName);
    // Avatars come from the web and can't be had at once, so a synchronous request for one loads
    // like any other.
    bool isNow = sync && path.source != PrefabSource::Avatars;

    std::shared_ptr<PrefabResult>& cached = _cache[prefabName];
    // A result that is neither loading nor completed is of no more use, so asking again replaces
    // it and starts afresh.
    bool isNew = !cached || !(cached->IsLoading() || cached->IsCompleted());
    if (isNew)
        cached = std::make_shared<PrefabResult>(prefabName, path.path);

    // This copy keeps the result alive even if its entry leaves the cache while it is being
    // completed.
    std::shared_ptr<PrefabResult> result = cached;
    // Completing a result that is already loading makes the running Load find it finished and
    // leave it alone.
    if (isNow && result->IsLoading())
        result->CompleteWith([&] { return Expect(Assets::Load(path.path), path, prefabName); });
    else if (isNew)
        Load(result, path, priority);
    return result;
}

Task<> PrefabManager::Load(std::shared_ptr<PrefabResult> result, PrefabPath path, PrefabPriority priority)
{
    auto turn = size_t(priority);
    // The load counts from before its wait, so those of later priorities also wait for loads that
    // haven't begun. Turn 2 waits until the counts of 0 and 1 are zero; turn 0 has nothing to wait
    // for. The shared counters stay valid for the waiting function.
    ++(*_loading)[turn];
    co_await Until([loading = _loading, turn] {
        return std::all_of(
            loading->begin(), loading->begin() + turn, [](int32_t count) { return count == 0; });
    });

    Task<Ref<Tracked>> asset = Fetch(result, path);
    co_await WhenAny(asset, result->GetTask()); // a load that was broken off must not hold up the others
    // The turn ends here even if the fetch itself goes on, as after a synchronous completion.
    --(*_loading)[turn];
    bool isThere = co_await asset.Ended();
    if (!result->IsLoading()) { // somebody has finished it at once, or nobody wants it any more
        // An avatar that comes too late was made for this result alone, so it is freed here.
        if (isThere && path.source == PrefabSource::Avatars)
            PrefabResult::Free(asset.Result());
        co_return;
    }
    result->CompleteWith([&] { return asset.Result(); });
    // Only a completed result joins the avatars and is announced by LOADED.
    if (!result->IsCompleted())
        co_return;
    if (path.source == PrefabSource::Avatars)
        KeepAvatar(result);
    LOADED.Invoke(*result);
}

// Makes room by unloading the oldest ones that nobody shows.
void PrefabManager::KeepAvatar(std::shared_ptr<PrefabResult> avatar)
{
    // New ones are added at the end, so the walk starts with the oldest. With 120 kept and the
    // first one shown, the second is unloaded and the new one makes 120 again. If all are shown,
    // the list grows beyond the limit.
    for (auto old = _avatars.begin(); old != _avatars.end() && _avatars.size() >= maxAvatars;) {
        if ((*old)->HasLink()) {
            ++old;
            continue;
        }
        (*old)->Unload();
        old = _avatars.erase(old);
    }
    _avatars.push_back(std::move(avatar));
}

void PrefabManager::Release(const Ref<SceneObject>& copy)
{
    // The pool is made at the first release, and anew after ClearCache has destroyed it.
    if (!_pool) {
        _pool = SceneObject::Create("PrefabManagerPool");
        Scenes::KeepAcross(_pool);
    }
    for (const auto& [name, result] : _cache) {
        // The copy doesn't tell where it came from, so the results are asked in turn until one
        // takes it back.
        if (result->Release(copy, _pool))
            return;
    }
}

std::vector<std::shared_ptr<PrefabResult>> PrefabManager::Select(bool (PrefabResult::*isWanted)() const) const
{
    // The list shares ownership, so its results outlive later changes to the cache.
    std::vector<std::shared_ptr<PrefabResult>> results;
    for (const auto& [name, result] : _cache) {
        if (((*result).*isWanted)())
            results.push_back(result);
    }
    return results;
}

std::vector<std::shared_ptr<PrefabResult>> PrefabManager::Loading() const
{
    return Select(&PrefabResult::IsLoading);
}

std::vector<std::shared_ptr<PrefabResult>> PrefabManager::Used() const
{
    return Select(&PrefabResult::HasLink);
}

void PrefabManager::Collect()
{
    std::erase_if(_cache, [](const auto& entry) {
        PrefabResult& result = *entry.second;
        result.Collect();
        // What is loading or still linked stays; the rest loses its entry, so that a later Get
        // loads it again.
        if (result.IsLoading() || result.HasLink())
            return false;
        result.Unload();
        return true;
    });
}

void PrefabManager::UnloadUnusedAssets()
{
    Texture::UnloadUnused(1);
}

void PrefabManager::ClearCache()
{
    _avatars.clear();
    Destroy(_pool);
    // The loop walks a temporary that owns the entries and touches no member any more, which is
    // why the avatars and the pool go first.
    for (auto& [name, result] : std::exchange(_cache, {}))
        result->Unload(); // who waited for it may end the game, and this manager with it
}

void PrefabManagerExtension::Extend(IContext& context)
{
    context.Install<IPrefabPathProvider, PrefabPathProvider>("prefabPathProvider");
    context.Install<IPrefabManager, PrefabManager>("prefabManager");
}

}
