#include "start/ConnectionErrorGameManager.h"

#include "app/states/AppStateManager.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "framework/log/Log.h"
#include "server/RpcManager.h"
#include "server/notify/GameNotifyManager.h"

namespace Game {

void ConnectionErrorGameManager::Initialize()
{
    Manager::Initialize();
    _rpc->SHOW_ERROR.Add(this, &ConnectionErrorGameManager::ShowError);
    _notify->SETTINGS_CHANGED.Add(this, [this] {
        if (_appStates->Current() != AppState::SettingsUpdate)
            _appStates->SwitchToState(AppState::SettingsUpdate);
    });
    App::PAUSE.Add(this, [this](bool isPaused) {
        if (!isPaused)
            OnReturn();
    });
    App::FOCUS.Add(this, [this](bool hasFocus) {
        if (hasFocus)
            OnReturn();
    });
}

// Tells a player who comes back that there is no network, without waiting for the next move. A device that
// has just woken up needs some seconds to find it again.
void ConnectionErrorGameManager::OnReturn()
{
    constexpr double patience = 8; // seconds
    _search.Cancel();              // he has left again meanwhile
    if (!_rpc->Settings.Online || Device::GetReachability() != Reachability::None)
        return;
    _search = DelayReal(this, patience, [this] {
        if (Device::GetReachability() != Reachability::None)
            return;
        Log::Info(
            LogChannel::Net, "[ConnectionErrorGameManager] On Resume - NetworkReachability.NotReachable");
        ShowError(RpcNetworkState::NetworkNotReachable);
    });
}

void ConnectionErrorGameManager::ShowError(RpcNetworkState state)
{
    if (state != RpcNetworkState::Ok && _appStates->Current() != AppState::ConnectionError)
        _appStates->SwitchToState(AppState::ConnectionError, state);
}

}
