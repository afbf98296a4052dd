/*
 * Installs the board's cells in a game's context: the community chest manager, the windows and
 * popups, the slot machine's view, and the steps that play the cells' outputs. ModuleManager and
 * BoardSteps are taken from the context and dereferenced at once, so both have to be there before
 * this runs.
 */
#include "game/cells/Cells.h"

#include "game/board/playback/BoardSteps.h"
#include "game/cells/BankHeistWindow.h"
#include "game/cells/CellSteps.h"
#include "game/cells/CommunityChest.h"
#include "game/cells/CommunityChestPopup.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/cells/LawCardPopup.h"
#include "game/cells/PayoutSteps.h"
#include "game/cells/PoliceWindow.h"
#include "game/cells/ShieldSteps.h"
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
    AddSlotMachine(Views::Get());
    auto& steps = *game.Get<BoardSteps>();
    steps.Add<ItemsOutputSubAction>();
    steps.Add<CellItemsOutputSubAction>();
    steps.Add<CommunityChestOutputSubAction>();
    steps.Add<PoliceStateChangedOutputSubAction>();
    steps.Add<ShieldCollectOutputSubAction>();
    // Steps that show a cell's game go in through AddGame, the others through Add.
    steps.AddGame<CasinoOutputSubAction>();
    steps.AddGame<DarkScamBankHeistOutputSubAction>();
    steps.AddGame<LawOutputSubAction>();
    steps.AddGame<PoliceOutputSubAction>();
    steps.AddGame<ShootingGalleryOutputSubAction>();
}

}
