#include "game/minigames/MiniGames.h"

#include "game/minigames/BankHeistWindow.h"
#include "game/minigames/PoliceWindow.h"
#include "game/minigames/RewardPopup.h"

namespace Game {

void AddMiniGames(ModuleManager& modules)
{
    for (auto add : {AddBankHeistWindow, AddPoliceWindow, AddRewardPopup})
        add(modules);
}

}
