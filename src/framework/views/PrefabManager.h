#pragma once

#include "framework/Manager.h"
#include "framework/context/IContext.h"
#include "framework/views/PrefabResult.h"

#include <map>

namespace ZandorraSDK {

// Loads of a lower priority wait for those of a higher one.
enum class PrefabPriority { High, AboveNormal, Normal, BelowNormal, Low };

// Loads view templates and other assets by name, each once for all who ask:
//
//     auto board = _prefabs->Get("board", true);
//     _board = board->Instantiate<BoardView>(_container);
//     ...
//     Destroy(_board->Object());
class IPrefabManager {
public:
    virtual ~IPrefabManager() = default;

    Event<PrefabResult&> LOADED; // a load that took its time has succeeded

    // The load of this name, begun anew if the last one failed. With `sync` it is finished on return, unless
    // it comes from the web.
    virtual std::shared_ptr<PrefabResult> Get(const std::string& prefabName, bool sync = false,
        PrefabPriority priority = PrefabPriority::Normal) = 0;

    // For views that come and go all the time: the next copy of this template will be this one again. None
    // of ours needs it.
    virtual void Release(const Ref<SceneObject>& copy) = 0;

    virtual std::vector<std::shared_ptr<PrefabResult>> Loading() const = 0; // what is under way
    virtual std::vector<std::shared_ptr<PrefabResult>> Used() const = 0;

    virtual void Collect() = 0;            // unloads what nobody uses
    virtual void UnloadUnusedAssets() = 0; // lets go the pixels of all pictures that nobody sees just now
    virtual void ClearCache() = 0;         // unloads everything
};

enum class PrefabSource { Resources, Bundles, Avatars };

struct PrefabPath {
    PrefabSource source;
    std::string path;
};

// Knows where the asset of each name lies.
class IPrefabPathProvider {
public:
    virtual ~IPrefabPathProvider() = default;
    virtual PrefabPath GetPath(const std::string& prefabName) const = 0;
};

// Finds each asset under its own name. For games that install no provider of their own.
class PrefabPathProvider : public Tracked, public IPrefabPathProvider {
public:
    PrefabPath GetPath(const std::string& prefabName) const override
    {
        return {PrefabSource::Resources, prefabName};
    }
};

class PrefabManager : public Manager, public IPrefabManager {
public:
    std::shared_ptr<PrefabResult> Get(
        const std::string& prefabName, bool sync, PrefabPriority priority) override;
    void Release(const Ref<SceneObject>& copy) override;
    std::vector<std::shared_ptr<PrefabResult>> Loading() const override;
    std::vector<std::shared_ptr<PrefabResult>> Used() const override;
    void Collect() override;
    void UnloadUnusedAssets() override;
    void ClearCache() override;

    void Dispose() override { ClearCache(); }

private:
    Task<> Load(std::shared_ptr<PrefabResult> result, PrefabPath path, PrefabPriority priority);
    static Task<Ref<Tracked>> Fetch(std::shared_ptr<PrefabResult> result, PrefabPath path);
    void KeepAvatar(std::shared_ptr<PrefabResult> avatar);
    std::vector<std::shared_ptr<PrefabResult>> Select(bool (PrefabResult::*isWanted)() const) const;

    Inject<IPrefabPathProvider> _pathProvider{this};

    std::map<std::string, std::shared_ptr<PrefabResult>> _cache;
    Ref<SceneObject> _pool;                              // of released copies
    std::vector<std::shared_ptr<PrefabResult>> _avatars; // the downloaded ones, the oldest first
    // How many loads of each priority are under way; the waiting ones look at it too.
    using LoadCounts = std::array<int32_t, 5>;
    std::shared_ptr<LoadCounts> _loading = std::make_shared<LoadCounts>();
};

class PrefabManagerExtension : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
