#pragma once

#include "app/kit/RemoteConfig.h"
#include "base/DateTime.h"

namespace ZandorraSDK {
class CoreStorage;
class ZandorraSettings;
}

namespace Game {

class AppStateManager;

RECORD(ApplicationReloadConfig, Record,
    (int32_t) ReloadSeconds,
    (int32_t) InterSessionSeconds); // after which the kit counts a new session; 0: as its settings say

// After a long pause too much has changed elsewhere, so the game begins anew.
class ApplicationReloadManager final : public Manager {
protected:
    void Initialize() override;

private:
    void OnKitStarted(bool isReady);
    void OnPause(bool isPaused);

    Inject<AppStateManager> _appStates{this};
    Inject<ZandorraManager> _zandorra{this};
    Inject<CoreStorage> _core{this};
    Inject<ZandorraSettings> _settings{this};

    RemoteConfig<ApplicationReloadConfig> _config{this, "reload", {.ReloadSeconds = 300}};
    DateTime _pausedAt;
};

}
