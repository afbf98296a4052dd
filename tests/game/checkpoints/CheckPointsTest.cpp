/*
 * Runs the fair, an event that gathers points towards a row of rewards, on a playing board. A test
 * either puts a saved state in place with BeginWith or plays outputs with Win, then lets time pass
 * and compares the saved counter, the dice and the texts on the screen. The counter moves at once
 * while the panel follows the playback, so the screen is mostly read after some seconds. Later
 * tests move the clock by days to see fairs end and follow each other.
 */
#include "game/BoardFixture.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"
#include "server/states/GameStorageManager.h"
#include "shared/board/EventPoints.h"
#include "shared/board/TurnOutputs.h"

#include <set>

using namespace Game;
using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;

namespace {

// The fair pays at 10, 25 and 45 points.
struct CheckPointsTest : BoardFixture {
    // The current state is copied, so the key of the running fair stays and only points and end
    // change. Begin then makes the managers take the state up. An end more than a week away does
    // not last, as the test of the week shows.
    void BeginWith(int64_t points, int64_t finishAt = std::numeric_limits<int64_t>::max())
    {
        Profile::CheckPointsState state = *fair.GetState();
        state.ProgressCounter = points;
        state.FinishAt = finishAt;
        fair.SetState(state);
        Get<GameStorageManager>().Begin();
    }

    // All outputs go into one action, each on the first balloon cell, so a fair must be on the
    // board. The points are already in the saved counter when this returns; the action only has to
    // show them.
    std::shared_ptr<GameBoardAction> Win(std::initializer_list<int32_t> points)
    {
        Board::OutputList outputs;
        for (int32_t count : points) {
            Board::EventPointsCollectOutput output(Balloons()[0]);
            output.Points = count;
            outputs.Add(std::move(output));
        }
        return states->RunBeside<GameBoardAction>(std::move(outputs));
    }

    // This refers to the live state and changes with the fair. Copy a cell number out of it if it
    // is needed after the fair has ended.
    const List<int32_t>& Balloons()
    {
        return Get<GamePlayManager>().Game().GetLiveState().EventPoints->Cells;
    }
    int64_t Dice() { return Get<GameDiceProgressManager>().Amount(); }

    GameCheckPointsManager& fair = Get<GameCheckPointsManager>();
};

}

TEST_F(CheckPointsTest, ThePanelTellsHowFarItIsToTheNextReward)
{
    // The panel counts within the current stretch: 44 points are 44 - 25 = 19 of the 45 - 25 = 20
    // up to the third reward. Exactly 10 points already belong to the next stretch and read 0/15.
    for (auto [points, text] :
        {std::pair(0, "0/10"), {9, "9/10"}, {10, "0/15"}, {44, "19/20"}, {46, "1/25"}}) {
        BeginWith(points);
        EXPECT_THAT(player.VisibleTexts(), Contains(text));
    }
}

TEST_F(CheckPointsTest, ThePanelPromisesWhatTheNextRewardPaysInANewDistrict)
{
    BeginWith(10);
    Get<PlayerModel>().SetCity(3);
    Get<GamePlayManager>().ReInitGameManager();
    EXPECT_THAT(player.VisibleTexts(), Contains("12K"));
}

TEST_F(CheckPointsTest, PointsCountAtOnceButAreSeenWhenTheyLand)
{
    auto playback = Win({7});
    EXPECT_EQ(fair.GetState()->ProgressCounter, 7);
    Seconds(1);
    EXPECT_TRUE(playback->IsComplete()); // the next throw may come
    EXPECT_THAT(player.VisibleTexts(), Contains("0/10"));
    Seconds(2);
    EXPECT_THAT(player.VisibleTexts(), Contains("7/10"));
}

TEST_F(CheckPointsTest, ABoosterMakesThemCountTwice)
{
    // With the booster the 4 points won below are saved as 8.
    Get<InventoryManager>().AddItem(BoosterItemTemplate{.BoosterKey = "double_points"}, 1);
    Seconds(0.5);
    Win({4});
    EXPECT_EQ(fair.GetState()->ProgressCounter, 8);
}

TEST_F(CheckPointsTest, ARewardKeepsTheBoardWaitingUntilItIsCollected)
{
    // 7 + 20 = 27 points pass the rewards at 10 and 25. The first adds 8 dice to the 50 at the
    // start, and 27 - 25 = 2 points of the next 20 are left on the panel.
    auto playback = Win({7, 20});
    Seconds(6);
    EXPECT_FALSE(playback->IsComplete());
    ASSERT_TRUE(player.Press("COLLECT"));
    Seconds(4);
    EXPECT_TRUE(playback->IsComplete());
    EXPECT_EQ(Dice(), 58);
    // In place of tokens, because their event isn't running.
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(MoneyItem()), 16'000);
    EXPECT_THAT(player.VisibleTexts(), Contains("2/20"));
}

TEST_F(CheckPointsTest, ThePanelCountsFromZeroAfterEachOfSeveralRewards)
{
    Win({60});
    // Five seconds are watched in small steps, because a wrong count could show for a moment only.
    // A minus sign would mean that the start of a later stretch was taken off before the points
    // for it were shown.
    for (int32_t i = 0; i < 100; ++i) {
        Seconds(0.05);
        EXPECT_THAT(player.VisibleTexts(), Not(Contains(testing::StartsWith("-"))));
    }
    // 60 points pass 10, 25 and 45, which leaves 60 - 45 = 15.
    EXPECT_THAT(player.VisibleTexts(), Contains("15/25"));
}

TEST_F(CheckPointsTest, WhoeverLeavesBeforeHeSeesARewardFindsItPaid)
{
    Win({10});
    Seconds(1);
    // The connection is lost after the points are saved but before the reward is seen. The dice
    // stay at 50 until the game loads again, and then the 8 are paid.
    Get<AppStateManager>().SwitchToState(AppState::ConnectionError);
    Seconds(5);
    EXPECT_EQ(Dice(), 50);
    Get<AppStateManager>().SwitchToState(AppState::OfflineGame);
    states->SwitchToState(GameState::Load);
    Seconds(3);
    EXPECT_EQ(Dice(), 58);
}

TEST_F(CheckPointsTest, WhenTheEventIsOverNothingIsLeftOfIt)
{
    // Remembered while the fair still runs, to check later that its cell has become free.
    int32_t balloon = Balloons()[0];
    BeginWith(3, DateTime::UtcNow().ToUnixSeconds() + 60);
    ASSERT_TRUE(player.Press("Balloon fair"));
    Seconds(2);
    ASSERT_TRUE(player.Press("info"));
    Seconds(2);
    EXPECT_THAT(player.VisibleTexts(), Contains("Rob a bank"));
    Get<RpcManager>().Settings.Online = true; // online only the service can begin the next fair
    Seconds(60);
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("Balloon fair")));
    EXPECT_TRUE(board->GetCellView(balloon)->CanAddAdditionalView());
    // Points that come after the end are not counted, so the counter stays at 3.
    Win({5});
    EXPECT_EQ(fair.GetState()->ProgressCounter, 3);
}

TEST_F(CheckPointsTest, AnotherFairBeginsOnTheDayAfterTheLastPrize)
{
    // The last checkpoint is reached exactly. The panel then stays full instead of starting a new
    // stretch.
    BeginWith(fair.GetCheckPoints().back().AggregatedPoints);
    fair.CollectCheckpoints();
    Seconds(2);
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"Balloon fair", "300/300"}));
    // A copy, since the live state passes on to the next fair during the coming day.
    Profile::CheckPointsState finished = *fair.GetState();
    runtime.Step(24 * 3600);
    Seconds(2);
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"Candy fair", "0/40"}));
    EXPECT_FALSE(Balloons().empty());

    // The old state comes back when its day is already over, so Begin has to start the next fair
    // at once, with no time passing in between.
    fair.SetState(finished); // as the game was closed before midnight
    Get<GameStorageManager>().Begin();
    EXPECT_THAT(player.VisibleTexts(), Contains("0/40"));

    // Each round finishes one fair and waits a day. Four different keys and then the candy fair
    // again mean that the fairs go round in a circle of four.
    std::set<String> fairs;
    for (int32_t i = 0; i < 4; ++i) {
        fairs.insert(fair.GetState()->MilestoneRootKey);
        // A key without looks or without rules would give a fair that can't be shown or played.
        ASSERT_TRUE(fair.GetVisualConfig() && fair.GetEngineConfig());
        BeginWith(fair.GetCheckPoints().back().AggregatedPoints);
        fair.CollectCheckpoints();
        Seconds(2);
        runtime.Step(24 * 3600);
        Seconds(2);
    }
    EXPECT_EQ(fairs.size(), 4);
    EXPECT_THAT(player.VisibleTexts(), Contains("Candy fair"));
}

TEST_F(CheckPointsTest, AFairThatNewSettingsLackMakesRoomForAnother)
{
    // The end is put as far off as possible, so that only the unknown key can be the reason for
    // replacing this fair.
    fair.SetState(Profile::CheckPointsState{
        .MilestoneRootKey = "gone", .FinishAt = std::numeric_limits<int64_t>::max()});
    Get<GameStorageManager>().Begin();
    EXPECT_TRUE(fair.HasActiveEvent());
}

TEST_F(CheckPointsTest, WithoutSettingsAFairKeepsItsPoints)
{
    // An empty object takes the place of the checkpoints, and ReadLocal makes the manager read it.
    // The saved points must outlive that.
    Assets::Add("MilestoneCheckPointSegmentScope", [] { return std::make_unique<TextAsset>("{}"); });
    Get<GameSettingsManager>().ReadLocal();
    BeginWith(7);
    EXPECT_EQ(fair.GetState()->ProgressCounter, 7);
}

TEST_F(CheckPointsTest, NothingOfAFairThatEndsDuringAThrowStaysOnTheBoard)
{
    // One second is left, and three throws stand in the list before the output that would put
    // something on the corner cell. The next fair is running by the time the cell is checked.
    BeginWith(0, Get<INtpTimer>().GetCurrentUnixTimeInt() + 1);
    constexpr int32_t corner = 9; // where no fair puts anything
    Board::OutputList outputs{Board::CubesOutput(), Board::CubesOutput(), Board::CubesOutput()};
    Board::EventPointsCollectOutput output(Balloons()[0]);
    output.Points = 1;
    output.CellsAdded = {corner};
    outputs.Add(std::move(output));
    states->RunBeside<GameBoardAction>(std::move(outputs));
    Seconds(6);
    EXPECT_EQ(fair.GetState()->MilestoneRootKey, "candy");
    EXPECT_TRUE(board->GetCellView(corner)->CanAddAdditionalView());
}

TEST_F(CheckPointsTest, AFairEndsAfterAWeekThoughItIsNotFull)
{
    Seconds(2);
    // Kept to compare with later: the end must not move while the fair goes on, as it is found
    // unchanged six days later.
    std::optional<int64_t> end = fair.GetEnd();
    ASSERT_TRUE(end);
    EXPECT_LE(*end, Get<INtpTimer>().GetCurrentUnixTimeInt() + 7 * 24 * 3600);
    runtime.Step(6 * 24 * 3600);
    Seconds(2);
    EXPECT_EQ(fair.GetEnd(), end);
    EXPECT_THAT(player.VisibleTexts(), Contains("0/10"));

    ASSERT_TRUE(player.Press("Balloon fair"));
    // 12 points have passed the reward at 10, which nobody has collected. When the last day is
    // over the reward must still be paid, 50 + 8 = 58 dice, and the open window must be gone.
    BeginWith(12, *end); // and the first prize isn't paid yet
    runtime.Step(24 * 3600);
    Seconds(2);
    EXPECT_EQ(Dice(), 58);
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"Candy fair", "0/40"}));
    EXPECT_GT(fair.GetEnd(), end);
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);

    // An end 100 days too late is cut down to at most a week from now.
    BeginWith(0, *end + 100 * 24 * 3600); // begun with a clock that was ahead
    Seconds(2);
    EXPECT_LE(*fair.GetEnd(), Get<INtpTimer>().GetCurrentUnixTimeInt() + 7 * 24 * 3600);
}
