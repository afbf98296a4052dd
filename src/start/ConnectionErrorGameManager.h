#pragma once

#include "base/Delay.h"
#include "framework/Manager.h"
#include "server/RpcError.h"

namespace Game {

class AppStateManager;
class GameNotifyManager;
class RpcManager;

// Whatever goes wrong with the services ends the game until the player wants to try again.
class ConnectionErrorGameManager final : public Manager {
public:
    void ShowError(RpcNetworkState state); // of several only the first one

protected:
    void Initialize() override;

private:
    void OnReturn();

    DelayHandle _search; // for the network

    Inject<AppStateManager> _appStates{this};
    Inject<RpcManager> _rpc{this};
    Inject<GameNotifyManager> _notify{this};
};

}
