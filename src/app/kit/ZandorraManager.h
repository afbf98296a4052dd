#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "framework/log/Log.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"

namespace ZandorraSDK {
class CoreService;
class CoreStorage;
class EventBase;
class Initializer;
class Localization;
class SupportOverlay;
class ZandorraIdOverlay;
}

namespace Game {

class AppStateManager;
class GameSegmentsManager;
class LocalizationManager;
class RpcManager;

// Starts the kit and tells the rest of the game.
class ZandorraManager final : public Manager {
public:
    Event<bool> INITED;                 // once after each `InitCore`; false: there is no playing online now
    Event<bool> REMOTE_CONFIGS_FETCHED; // whenever the game has asked for them; false: they stay as they were
    Event<const AbConfig&> AB_CHANGED;  // before that: the test that the player takes part in

    Task<bool> InitCore(); // answers the same, when all have heard it
    bool IsInited() const { return _isInited; }
    int32_t CountStarts() const { return _starts; } // those of the kit that went well

    // Whoever keeps the configuration has a `RemoteConfig`.
    template <class T> T ReadConfig(std::string_view key, T otherwise = {}) const
    {
        if (auto config = _configs->TryParseConfig<T>(key))
            return *std::move(config);
        Log::Warning(LogChannel::Game, "Can't parse remote config {}", key);
        return otherwise;
    }

    // The windows of the player's account. Another player means another game.
    void OpenOverlay() { _visit = Start(ShowOverlay()); }
    void ShowSupport();

    void ClosePages(); // those of the help and of the account
    bool HasOpenPages() const;
    void Dispose() override { ClosePages(); }

protected:
    void Initialize() override;

private:
    Task<bool> FetchAll();
    Routine ShowOverlay();
    void OnConfigsFetched(const ConfigResponse& response);
    void Apply(const AbConfig& test);
    void OnMediaSourceUpdated();
    void TellLanguage();

    Inject<Initializer> _initializer{this};
    Inject<CoreService> _core{this};
    Inject<CoreStorage> _storage{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<Localization> _kitTexts{this};
    Inject<ZandorraIdOverlay> _overlay{this};
    Inject<EventBase> _events{this};
    Inject<SupportOverlay> _support{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<AppStateManager> _appStates{this};
    Inject<RpcManager> _rpc{this};
    Inject<LocalizationManager> _texts{this};

    bool _isInited = false;
    int32_t _starts = 0;
    RoutineHandle _visit; // to the windows of the account
};

}
