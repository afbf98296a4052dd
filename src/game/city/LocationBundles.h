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

// Fetches what belongs to a location, one thing after another. Where the device has it there is nothing to
// do.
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

// Lets the player's location be there before its board, and the next one before he comes there.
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
