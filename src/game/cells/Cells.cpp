#include "game/cells/Cells.h"

#include "game/cells/BankHeistWindow.h"
#include "game/cells/CommunityChestPopup.h"
#include "game/cells/CommunityChestView.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/cells/LawCardPopup.h"
#include "game/cells/MultiplierItem.h"
#include "game/cells/PoliceWindow.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/cells/SlotMachine.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallCells(IContext& game)
{
    game.Install<GameCommunityChestManager>();
    for (auto add : {AddBankHeistWindow, AddCommunityChest, AddCommunityChestPopup, AddLawCardPopup,
             AddPoliceWindow, AddShootingGalleryWindow})
        add(*game.Get<ModuleManager>());
    for (auto add : {AddMultiplierItem, AddSlotMachine})
        add(Views::Get());
}

}
