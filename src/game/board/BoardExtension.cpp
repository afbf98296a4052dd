/*
 * Adds the managers of a turn, of the features on the cells and of the player's items to a
 * context, after registering two views. Managers that hold a part of the player's state are
 * installed a second time under IStateKeeper with the type of that state. Code that deals with
 * states can so ask by type and needn't know the manager.
 */
#include "game/board/BoardExtension.h"

#include "engine/assets/Views.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameDiceStats.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStarsManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/playback/RisingText.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/lobby/GameInternalNotificationManager.h"
#include "game/shields/GameShieldsManager.h"
#include "game/spies/GameSpyHuntManager.h"
#include "game/spies/SpyTooltip.h"

namespace Game {

void BoardExtension::Extend(IContext& context)
{
    for (auto add : {AddRisingText, AddSpyTooltip})
        add(Views::Get());

    context.Install<GameStateManager>();
    context.Install<GamePlayManager>();
    // The type of the state is the key, so two managers can't keep the same type here.
    context.Install<IStateKeeper<Board::GameState>, GamePlayManager>();
    context.Install<GamePlayButtonManager>();
    context.Install<GameDiceProgressManager>();
    context.Install<IStateKeeper<Board::DicesState>, GameDiceProgressManager>();
    context.Install<GameDiceStats>();
    context.Install<IStateKeeper<List<Board::DicesStatsDto>>, GameDiceStats>();
    // The bet itself is a part of DicesState. GameDiceProgressManager keeps it and hands it to
    // this manager in OnBegin.
    context.Install<GameMultiplierManager>();
    context.Install<GameCommunityChestManager>();
    context.Install<IStateKeeper<Board::CommunityChestState>, GameCommunityChestManager>();
    context.Install<GameShieldsManager>();
    context.Install<GameSpyHuntManager>();
    context.Install<GameStarsManager>();
    context.Install<GameBubbleNotificationManager>();
    context.Install<GameInternalNotificationManager>();

    context.Install<InventoryManager>();
    // The state is the bare list of items, without a type of its own around it, so this list type
    // stands for the inventory.
    context.Install<IStateKeeper<List<Poly<ItemDto>>>, InventoryManager>();
    context.Install<GameItemsManager>();
    context.Install<ItemCredits>();
}

}
