#pragma once

#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"
#include "shared/Items.h"

namespace ZandorraSDK {
class PlayerPrefsFile;
}

namespace Game {

class AppStateManager;
class BoardServer;
class ConnectionErrorGameManager;
class GameCityManager;
class GameDiceProgressManager;
class GamePlayManager;
class GameSettingsManager;
class GameStateManager;
class InventoryManager;
class PlayerExperienceManager;
class PlayerModel;
class RpcManager;

// What the player has, where he is, and where his dice lead him.
class PlayerCheats final : public Manager {
public:
    std::vector<Cheat> GetCheats();

protected:
    void Initialize() override;

private:
    void SetMoney(int64_t amount);
    void SetExperience(int32_t experience);
    void SetCity(int32_t city);
    void SetNewState(int32_t seed);
    void SetMaxStars();
    void ShowBoardAnew();

    void AddTargetCells(std::vector<Cheat>& cheats);
    Routine Aim();
    Routine ForgetAim();

    Inject<AppStateManager> _appStates{this};
    Inject<BoardServer> _boardServer{this};
    Inject<ConnectionErrorGameManager> _errors{this};
    Inject<GameCityManager> _city{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<InventoryManager> _inventory{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerModel> _player{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<RpcManager> _rpc{this};
};

}
