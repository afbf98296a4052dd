/*
 * Installs the managers that hold, convert and pay out the player's items into the game's context,
 * from which they get each other through `Inject`.
 */
#include "game/items/Items.h"

#include "game/items/GameBoosterManager.h"
#include "game/items/GameChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/items/OwedItems.h"

namespace Game {

void InstallItems(IContext& game)
{
    game.Install<InventoryManager>();
    game.Install<GameItemsManager>();
    game.Install<GameChestManager>();
    game.Install<OwedItems>();
    game.Install<GameBoosterManager>();
}

}
