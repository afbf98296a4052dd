#pragma once

#include "framework/actions/Flow.h"
#include "server/RpcSettings.h"

namespace ZandorraSDK {
class IZandorraIdService;
}

namespace Game {

class BoardServer;
class CityServer;
class GameNotifyManager;
class GameSettingsManager;
class IFeatures;
class ProfileServer;
class RpcManager;

// Opens the road to the services and fetches all that the game begins with. It fails when one of them can't
// be reached, which the road has told then.
class ConnectServer : public Flow {
public:
    explicit ConnectServer(RpcConfig config) : _config(config) {}

private:
    Routine Run() override;
    Task<bool> FetchStates();

    RpcConfig _config;
    Inject<RpcManager> _rpc{this};
    Inject<IZandorraIdService> _account{this};
    Inject<IFeatures> _features{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<BoardServer> _board{this};
    Inject<CityServer> _city{this};
    Inject<ProfileServer> _profile{this};
};

}
