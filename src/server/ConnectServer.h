#pragma once

#include "framework/actions/Flow.h"

namespace ZandorraSDK {
class IZandorraIdService;
class RemoteConfigsService;
}

namespace Game {

class BoardServer;
class CityServer;
class GameNotifyManager;
class GameSettingsManager;
class GameStorageManager;
class IFeatures;
class ProfileServer;
class RpcManager;

// Opens the road to the services and fetches all that the game begins with. It fails when one of them can't
// be reached, which the road has told then.
class ConnectServer : public Flow {
    Routine Run() override;
    Task<bool> FetchStates();

    Inject<RpcManager> _rpc{this};
    Inject<IZandorraIdService> _account{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<IFeatures> _features{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStorageManager> _storage{this};
    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};
    Inject<ProfileServer> _profileServer{this};
};

}
