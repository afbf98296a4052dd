/*
 * Registers the windows of the cell games with the module manager and the views that they share
 * with the view registry.
 */
#include "game/cells/MiniGames.h"

#include "engine/assets/Views.h"
#include "game/cells/BankHeistWindow.h"
#include "game/cells/CommunityChestPopup.h"
#include "game/cells/LawCardPopup.h"
#include "game/cells/MultiplierItem.h"
#include "game/cells/PoliceWindow.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/cells/SlotMachine.h"
#include "game/rewards/RewardPopup.h"

namespace Game {

void AddMiniGames(ModuleManager& modules)
{
    for (auto add : {AddBankHeistWindow, AddCommunityChestPopup, AddLawCardPopup, AddPoliceWindow,
             AddRewardPopup, AddShootingGalleryWindow})
        add(modules);
    // These take the view registry instead of the module manager, so they can't join the list
    // above, whose functions must have one type.
    for (auto add : {AddMultiplierItem, AddSlotMachine})
        add(Views::Get());
}

}
