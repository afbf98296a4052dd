/*
 * Registers the windows, popups and views of the small games in one call.
 */
#include "game/minigames/MiniGames.h"

#include "engine/assets/Views.h"
#include "game/cellgames/CommunityChestPopup.h"
#include "game/cellgames/LawCardPopup.h"
#include "game/cellgames/MultiplierItem.h"
#include "game/cellgames/ShootingGalleryWindow.h"
#include "game/cellgames/SlotMachine.h"
#include "game/minigames/BankHeistWindow.h"
#include "game/minigames/PoliceWindow.h"
#include "game/minigames/RewardPopup.h"

namespace Game {

void AddMiniGames(ModuleManager& modules)
{
    // The loops are separate because a braced list needs elements of one type: these functions
    // take the module manager, and the two below take the view registry.
    for (auto add : {AddBankHeistWindow, AddCommunityChestPopup, AddLawCardPopup, AddPoliceWindow,
             AddRewardPopup, AddShootingGalleryWindow})
        add(modules);
    for (auto add : {AddMultiplierItem, AddSlotMachine})
        add(Views::Get());
}

}
