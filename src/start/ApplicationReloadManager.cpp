/*
 * Restarts the game when it comes back from a long enough pause or sleep of the device.
 * `_pausedAt` carries the start of the pause from one event to the next. Besides, it hands the kit
 * its session time once the kit has started.
 */
#include "start/ApplicationReloadManager.h"

#include "app/states/AppStateManager.h"
#include "engine/platform/App.h"
#include "sdk/core/CoreStorage.h"
#include "sdk/settings/ZandorraSettings.h"

namespace Game {

void ApplicationReloadManager::Initialize()
{
    Manager::Initialize();
    _zandorra->INITED.Add(this, &ApplicationReloadManager::OnKitStarted);
    App::PAUSE.Add(this, &ApplicationReloadManager::OnPause);
    App::SLEPT.Add(this, [this](TimeSpan slept) {
        _pausedAt = DateTime::UtcNow() - slept;
        OnPause(false);
    });
}

void ApplicationReloadManager::OnKitStarted(bool isReady)
{
    if (!isReady)
        return;
    int32_t seconds = _config->InterSessionSeconds;
    _core->Change([&](CoreLocalData& data) {
        data.interSessionTime = seconds ? seconds : _settings->InterSessionTime;
    });
}

void ApplicationReloadManager::OnPause(bool isPaused)
{
    DateTime now = DateTime::UtcNow(); // other clocks stand still while the device sleeps
    if (isPaused) {
        _pausedAt = now;
        return;
    }
    // The absolute value makes a clock that was set back count too: 400 s in either direction
    // exceed the preset 300.
    int64_t seconds = std::llround(std::abs((now - _pausedAt).TotalSeconds()));
    Log::Info(LogChannel::Game, "The game was paused for {} s", seconds);
    if (seconds >= _config->ReloadSeconds)
        _appStates->SwitchToState(AppState::Restart);
}

}
