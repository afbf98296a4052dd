/*
 * Plays whole turns through the play button and checks the game's state, the dice and the board's
 * own count of throws. A press starts a throw and takes the game from Idle to Turn, and only the
 * passing of simulated time brings it back. The tests therefore act, let seconds pass and then
 * look at what has settled. The last one hangs actions of its own into a turn to see who holds it
 * up and for how long.
 */
#include "game/BoardFixture.h"
#include "server/settings/GameSegmentsManager.h"

using namespace Game;

namespace {

struct GameTurnTest : BoardFixture {
    GameTurnTest() { SkipGames(); }

    GameDiceProgressManager& dices = Get<GameDiceProgressManager>();
    GamePlayButtonManager& button = Get<GamePlayButtonManager>();
    // A reference to the live state, so a count read after a throw is the new one without asking
    // again.
    const Board::BoardState& board = Get<GamePlayManager>().Game().GetLiveState();
};

}

TEST_F(GameTurnTest, AThrowCostsDiceIsStoredAndEndsInIdle)
{
    ASSERT_EQ(states->Current(), GameState::Idle);
    // The stock is noted first because the price is a difference: at multiplier 1 a throw takes
    // one die.
    int64_t before = dices.Amount();
    button.Press();
    button.Release();
    EXPECT_EQ(states->Current(), GameState::Turn);
    EXPECT_EQ(dices.Amount(), before - 1);
    EXPECT_EQ(board.ThrowsCount, 1);
    // Read back while the turn is still being shown, so the throw has to be stored when it is made
    // and not when its playback ends.
    EXPECT_EQ(Get<GameStorageManager>().Read<Board::BoardState>(StateFile::Game)->ThrowsCount, 1);

    button.Press(); // in mid-turn there is no second throw
    button.Release();
    Seconds(10);
    EXPECT_EQ(states->Current(), GameState::Idle);
    // Still 1 after the turn is over, so the second press was dropped and not saved up for later.
    EXPECT_EQ(board.ThrowsCount, 1);
}

TEST_F(GameTurnTest, TheHeldButtonThrowsUntilItIsTouchedAgain)
{
    button.Press();
    Seconds(1.1);
    button.Release();
    EXPECT_EQ(button.CurrentState(), PlayButtonState::Auto);
    Seconds(30);
    EXPECT_GT(board.ThrowsCount, 3);

    button.Press();
    button.Release();
    // Noted after the touch that stops the automatic throws. A throw already under way is in this
    // number, and no other may follow it.
    auto throws = board.ThrowsCount;
    Seconds(20);
    EXPECT_EQ(board.ThrowsCount, throws);
    EXPECT_EQ(states->Current(), GameState::Idle);
    EXPECT_EQ(button.CurrentState(), PlayButtonState::None);
}

// For whoever waits for their end there would be none.
TEST_F(GameTurnTest, WhatEndsAutomaticThrowsAlsoKeepsThemFromStarting)
{
    button.Press();
    Seconds(0.5);
    // The button is never released here. Without the reset the hold would go over into automatic
    // throws, as in the test above.
    button.ResetAutoPlayMode();
    Seconds(30);
    EXPECT_EQ(board.ThrowsCount, 1);
    EXPECT_EQ(states->Current(), GameState::Idle);
}

TEST_F(GameTurnTest, WithoutDiceTheMultiplierComesDownToWhatIsLeft)
{
    // AddDices takes a difference, so this makes the stock exactly 10, and the same form with 3
    // lowers it again.
    dices.AddDices(10 - dices.Amount());
    Get<GameMultiplierManager>().TryToIncreaseMultiplier();
    ASSERT_EQ(Get<GameMultiplierManager>().CurrentMultiplier(), 2);
    dices.AddDices(3 - dices.Amount());
    // At multiplier 2 the throw leaves 3 - 2 = 1 die, which cannot pay for 2 again, so the
    // multiplier falls to 1. The button stays down, yet the last die is not thrown.
    button.Press();
    Seconds(10);
    EXPECT_EQ(dices.Amount(), 1);
    EXPECT_EQ(Get<GameMultiplierManager>().CurrentMultiplier(), 1);
    EXPECT_EQ(states->Current(), GameState::Idle);
}

TEST_F(GameTurnTest, ACellWithoutSettingsLeavesTheOthersInTheirPlaces)
{
    // The cast changes the settings' own segment in place, so the game has to be initialised again
    // afterwards to build its cells from it.
    auto segment = const_cast<Board::CommonSegmentDto*>(Get<GameSegmentsManager>().GetBoardSegment());
    segment->BoardCellKeys[5] = "Nowhere";
    Get<GamePlayManager>().ReInitGameManager();
    const auto& cells = Get<GamePlayManager>().Game().GetConfig().Cells;
    EXPECT_EQ(Board::GetCellType(cells[5]), Board::CellType::Business);
    // The unknown cell keeps its index. Were it dropped, all behind it would move up by one and
    // this key would be found at 17.
    EXPECT_EQ(cells[18]->Key, "Police");
}

TEST_F(GameTurnTest, APauseHoldsTheBoardAndEndsWithItsState)
{
    struct Popup : ActionBase {
        // Returning false leaves the action running, so the turn waits until the test calls
        // Complete.
        bool Do() override { return false; }
    };
    std::shared_ptr<Popup> popup;
    std::string story;
    auto show = [&](InterludeTurn turn, bool areLast) {
        // The turn and the flag are copied because this runs long after show has returned. The
        // popup and the story live as long as the test.
        auto join = [&, turn, areLast](InterludeMoment moment, InterludeActions& actions) {
            if (moment != InterludeMoment::ThrowHard)
                return;
            story += fmt::format("{} ", NameOf(turn));
            actions.push_back(popup = std::make_shared<Popup>());
            // Turns are asked in their own order and not in that of Add: Offers, then Tutorials,
            // whose flag ends the round. Windows, added first, never gets its say.
            actions.AreLast = areLast;
        };
        states->INTERLUDE[turn].Add(&context, join);
    };
    show(InterludeTurn::Windows, false);
    show(InterludeTurn::Tutorials, true);
    show(InterludeTurn::Offers, false);

    button.Press();
    Seconds(10);
    EXPECT_EQ(story, "Offers ");
    popup->Complete(true);
    EXPECT_EQ(story, "Offers Tutorials ");
    EXPECT_EQ(states->Current(), GameState::Turn);
    popup->Complete(true);
    Seconds(0.1);
    EXPECT_EQ(states->Current(), GameState::Idle);

    button.Press();
    Seconds(10);
    // Leaving the state must complete the popup that is still open without asking the next turn,
    // so the story grows by one "Offers" only.
    states->SwitchToState(GameState::Idle);
    EXPECT_TRUE(popup->IsComplete());
    Seconds(1);
    EXPECT_EQ(story, "Offers Tutorials Offers ");
    EXPECT_EQ(states->Current(), GameState::Idle);
}
