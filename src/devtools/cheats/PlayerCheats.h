/*
 * Declares a manager that offers cheats about the player as one list, through GetCheats. The
 * methods that return void do their work within the call or start it there, while those that
 * return a Routine or a Task are coroutines that can wait for an answer on the way. AddBoosters
 * and AddTargetCells take the list by reference and can append to it in place.
 */
#pragma once

#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"
#include "shared/Items.h"

namespace ZandorraSDK {
class PlayerPrefsFile;
}

namespace Game {

// Names are enough for the Inject members below, which keeps the headers of these managers out of
// every file that includes this one.
class AppStateManager;
class BoardServer;
class ConnectionErrorGameManager;
class CityServer;
class GameCardsManager;
class GameChestManager;
class GameCityManager;
class GameDiceProgressManager;
class GameItemsManager;
class GamePlayManager;
class GameSettingsManager;
class GameStateManager;
class InventoryManager;
class PlayerExperienceManager;
class PlayerModel;
class ProfileServer;
class RpcManager;
class TutorialManager;
class WindowsManager;

// What the player has, where the token stands, and where the dice lead it.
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

    Routine RaiseCity(int32_t city);
    Routine AddExperience(int32_t experience);
    Routine FinishTutorials();
    void UpgradeCity();

    // Returns a Task and not a Routine, so that another coroutine, such as OpenChest, can await it
    // before it goes on.
    Task<> Give(Item item);
    Routine OpenChest();
    // The index is unsigned, so a negative number would arrive as a huge one. Check it against the
    // number of packs before use.
    void OpenPack(size_t index);
    void OpenFullPack();
    void AddBoosters(std::vector<Cheat>& cheats);

    void AddTargetCells(std::vector<Cheat>& cheats);
    Routine Aim();
    Routine ForgetAim();

    Inject<AppStateManager> _appStates{this};
    Inject<BoardServer> _boardServer{this};
    Inject<CityServer> _cityServer{this};
    Inject<ConnectionErrorGameManager> _errors{this};
    Inject<GameCardsManager> _cards{this};
    Inject<GameChestManager> _chests{this};
    Inject<GameCityManager> _city{this};
    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameItemsManager> _items{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStateManager> _states{this};
    Inject<InventoryManager> _inventory{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerModel> _player{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<RpcManager> _rpc{this};
    Inject<TutorialManager> _tutorials{this};
    Inject<WindowsManager> _windows{this};
};

}
