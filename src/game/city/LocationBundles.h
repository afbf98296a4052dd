#pragma once

#include "framework/actions/Flow.h"

namespace Game {

class GameCityManager;
class GameCityVisualManager;
class GameParamsManager;
class GameStateManager;
class PlayerExperienceManager;
class PlayerModel;
class RpcManager;
struct CityInfo;

// Downloads the pictures and models of a location, one after another, unless the device has them.
class CacheLocationAction : public Flow {
public:
    explicit CacheLocationAction(const CityInfo& location);

private:
    Routine Run() override;
    Routine GiveUp(std::string resource);

    std::vector<std::string> _resources;

    Inject<GameParamsManager> _params{this};
    Inject<RpcManager> _rpc{this};
};

// Downloads the player's location before its board is shown, and the next one before the player gets there.
class LocationBundles : public Manager {
protected:
    void Initialize() override;

private:
    void CacheNextLocation();

    std::shared_ptr<CacheLocationAction> _next;

    Inject<ActionManager> _actions{this};
    Inject<GameCityManager> _city{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<GameStateManager> _states{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerModel> _player{this};
};

}
