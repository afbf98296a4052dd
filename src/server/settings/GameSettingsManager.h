#pragma once

#include "clients/SettingsClient.h"
#include "sdk/files/KitFiles.h"
#include "server/RpcError.h"
#include "server/settings/SettingsScopes.h"

namespace Game {

class RpcManager;

// What the game's designers have settled, a record for each scope:
//
//     for (const ChestDto& chest : _settings->Get<ChestScopeDto>().Items)
//
// The device keeps what was fetched, so that a start asks only for what has changed since the last one. New
// settings that can't be read or played are refused, and the last ones hold, or those that come with the
// game.
class GameSettingsManager : public Manager {
public:
    explicit GameSettingsManager(RpcManager& rpc);

    Task<bool> Fetch(); // false when a service can't be reached
    void ReadLocal();   // what comes with the game, for playing offline

    // Makes the file from which `ReadLocal` reads this scope. Only tools that prepare the game's content call
    // it.
    template <IsRecord Scope> static void Write(const Scope& settings)
    {
        Write(recordType<Scope>, ToJson(settings, JsonLayout::Indented));
    }

    // Empty while the game doesn't have it.
    template <IsRecord Scope> const Scope& Get() const
    {
        return *static_cast<const Scope*>(_contents.at(&recordType<Scope>).Settings.Get());
    }

private:
    struct Content {
        SharedRecord Settings;
        String Hash; // missing before it was fetched
    };
    struct Source {
        Source(ServiceAccess access, std::string_view summaryName);

        SettingsClient Client;
        KitFile SummaryFile;
        SettingsInfoResponse Summary; // the newest hashes
    };

    void OnError(RpcNetworkState state);
    static void Write(const RecordType& type, const std::string& text);
    void ReadLocal(const SettingsScope& scope);
    Task<bool> FetchFrom(SettingsService service);
    Task<bool> FetchSummary(SettingsService service);
    Task<bool> FetchAll(SettingsService service);
    Task<bool> FetchScope(SettingsService service, SettingsScope scope);
    Task<bool> Receive(SettingsScope scope, Shared::SettingsData data); // false if they are refused
    Task<bool> Take(SettingsScope scope, Shared::SettingsData data);
    bool IsCaching() const;

    Ref<RpcManager> _rpc;
    Inject<IFeatures> _features{this};
    Inject<KitFiles> _files{this};
    std::map<SettingsService, Source> _sources;
    std::map<const RecordType*, Content> _contents; // of every scope
};

}
