/*
 * Sets up the board in a game's context: first the templates of its views, then its touch module,
 * then its managers. The context needs a ModuleManager before this is called.
 */
#include "game/board/Board.h"

#include "engine/assets/Views.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameDiceStats.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStarsManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/GameTransactionManager.h"
#include "game/board/MultiplierItem.h"
#include "game/board/playback/BoardSteps.h"
#include "game/board/playback/RisingText.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallBoard(IContext& game)
{
    for (auto add : {AddBoardViews, AddMultiplierItem, AddRisingText})
        add(Views::Get());

    AddBoardTouch(*game.Get<ModuleManager>());

    // The order here isn't one of dependencies. GameDiceProgressManager, for one, injects
    // GameMultiplierManager, which is installed two lines after it, so a manager can't count on
    // finding the others installed when it is itself.
    game.Install<BoardSteps>();
    game.Install<GameStateManager>();
    game.Install<GamePlayManager>();
    game.Install<GamePlayButtonManager>();
    game.Install<GameDiceProgressManager>();
    game.Install<GameDiceStats>();
    game.Install<GameMultiplierManager>();
    game.Install<GameStarsManager>();
    game.Install<GameMissionsProcessor>();
    game.Install<GameTransactionManager>();
    game.Install<GameBoardManager>();
    game.Install<GameCameraManager>();
}

}
