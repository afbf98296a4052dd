#pragma once

#include "devtools/cheats/Cheat.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class IapService;
}

namespace Game {

class AppStateManager;
class ConnectionErrorGameManager;
class GameStorageManager;
class ItemCredits;

// How the program runs.
class GameCheats final : public Manager {
public:
    std::vector<Cheat> GetCheats();

private:
    void BeginAnew();
    void Restart();

    Inject<AppStateManager> _appStates{this};
    Inject<ConnectionErrorGameManager> _errors{this};
    Inject<GameStorageManager> _storage{this};
    Inject<IapService> _shop{this};
    Inject<ItemCredits> _credits{this};
};

}
