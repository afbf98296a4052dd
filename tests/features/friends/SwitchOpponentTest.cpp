/*
 * Plays an attack from the board in which the player swaps the opponent for a stranger. The board
 * action runs beside the current state, and the presses then lead through the choice, the attack
 * and its reward back to the board.
 */
#include "app/helpers/PlayerInfoHelper.h"
#include "engine/scene/Camera.h"
#include "features/FeatureFixture.h"
#include "game/attack/GameAttackManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "shared/board/cells/DarkScamCell.h"

using namespace Game;

using SwitchOpponentTest = FeatureFixture;

TEST_F(SwitchOpponentTest, AStrangerMayTakeTheOpponentsPlace)
{
    // Waits for the button before pressing it, since each screen appears some steps after the last
    // press.
    auto press = [this](const char* name) {
        EXPECT_TRUE(player.Until([=, this] { return player.Press(name); })) << name;
    };
    auto isBoardSeen = [this] { return view->camera->Object()->Get<Camera>()->IsEnabled(); };
    states->RunBeside<GameBoardAction>(Board::OutputList{Board::DarkScamShutDownOutput(4)});
    press("change");
    // Copied before PICK, because the manager's current opponent is another one afterwards.
    GameOpponentData first = Get<GameAttackManager>().CurrentOpponentData();
    // The name belongs to this opponent alone.
    EXPECT_EQ(first.Name, PlayerInfoHelper::GetPlayerName(first.UserId));
    press("PICK"); // takes a stranger as opponent
    press("aims");
    EXPECT_NE(Get<GameAttackManager>().CurrentOpponentData().UserId, first.UserId);
    EXPECT_FALSE(isBoardSeen());
    player.Steps(100);
    player.Tap({300, 300});
    press("COLLECT");
    press("ROLL");
    EXPECT_TRUE(isBoardSeen());
}
