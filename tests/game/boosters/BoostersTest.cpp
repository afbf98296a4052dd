/*
 * Follows boosters from the moment they are won until their time is over, as the rules, the board,
 * the bar and the play button see them. Winning one puts an item into the inventory, and a short
 * wait later it is at work. Simulated time ends it, and starting anew from storage shows what
 * survives a restart. Several tests rewrite the settings first, since a booster takes its looks
 * and its family from there.
 */
#include "engine/assets/Views.h"
#include "game/BoardFixture.h"
#include "game/EditSettings.h"
#include "game/board/BoosterMultiplierAction.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/boosters/FreeThrowsManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/BoosterPill.h"
#include "game/rewards/RewardWindow.h"
#include "server/states/GameStorageManager.h"
#include "shared/board/EngineBoosters.h"

using namespace Game;
using testing::Contains, testing::IsEmpty, testing::IsSupersetOf, testing::SizeIs;

namespace {

struct BoostersTest : BoardFixture {
    void Win(const char* booster)
    {
        Get<InventoryManager>().AddItem(BoosterItemTemplate{.BoosterKey = booster}, 1);
        // The booster starts a moment after its item arrives, so the tests can look at once when
        // this returns.
        Seconds(0.1);
    }
    const List<Poly<Booster>>& ActiveOnBoard()
    {
        return Get<GamePlayManager>().Game().GetConfig().ActiveBoosters;
    }

    // Counts the views on the board and not the cells in the rules, so it also notices dice that
    // were left lying.
    int32_t GoldenDice() { return int32_t(view->Object()->FindAllBelow<BoardBoosterEventView>().size()); }
    // Shows a turn in which the token collects a golden die, and the next one appears on cell 30.
    void StepOnGoldenDie(int32_t seconds)
    {
        // The cell comes from the live state, so a booster that lays golden dice has to be won
        // before this is called.
        int32_t cell = Get<GamePlayManager>().Game().GetLiveState().Boosters->Boosters[0].Cells[0];
        states->RunBeside<GameBoardAction>(Board::OutputList{
            Board::BoosterObjectUnlimitedDicesCollectOutput(cell, {30}, TimeSpan(0, 0, seconds))});
    }
    void StartAnew()
    {
        // Acts out a restart: the stored state is brought back, and then the first states are
        // passed in their order. The three seconds let the board appear.
        Get<GameStorageManager>().Restore();
        Get<GameStorageManager>().Begin();
        for (GameState state : {GameState::Init, GameState::Show})
            states->SwitchToState(state);
        Seconds(3);
    }
};

}

TEST_F(BoostersTest, WhatWasWonSitsOnTheBarThatItSpeedsUp)
{
    ItemDefinitionList won{{BoosterItemTemplate{.BoosterKey = "double_money"}, 1}};
    Get<WindowsManager>().Open(RewardWindowData{.Items = Get<GameItemsManager>().Owe(won)});
    player.Steps(90);
    // A tap on the reward explains it before it is collected. The same explanation must later be
    // found on the bar.
    ASSERT_TRUE(player.Press("×2, 10m"));
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("Money rush!"));
    player.Steps(200);
    ASSERT_TRUE(player.Press("COLLECT"));
    player.Steps(200);
    ASSERT_TRUE(player.Press("×2"));
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("Money from the board counts ×2."));
}

TEST_F(BoostersTest, TheBoardCountsWithThemForExactlyTheirTime)
{
    Win("double_money");
    Win("police_escape");
    EXPECT_THAT(ActiveOnBoard(), SizeIs(2));
    StartAnew();
    EXPECT_THAT(ActiveOnBoard(), SizeIs(2));
    // The item is used up as its booster starts, so none is left to start a second time.
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(BoosterItemTemplate{.BoosterKey = "double_money"}), 0);
    // The booster lasts ten minutes. Winning and restarting took about 3 seconds, so 3 + 590 is
    // still within its 600, and ten more are past them.
    runtime.Step(590);
    EXPECT_THAT(ActiveOnBoard(), SizeIs(2));
    runtime.Step(10);
    EXPECT_THAT(ActiveOnBoard(), IsEmpty());
}

TEST_F(BoostersTest, TheShopsTellWhatTheyPayNow)
{
    auto price = [this] { return board->GetCellView(1)->textPrice->GetText(); };
    // Taken before the win, so the test needs no number from the settings and can also ask for the
    // very same text afterwards.
    std::string usual = price();
    Win("double_money");
    EXPECT_NE(price(), usual);
    runtime.Step(601);
    EXPECT_EQ(price(), usual);
}

TEST_F(BoostersTest, TheSameOneAgainLastsLonger)
{
    Win("double_money");
    Win("double_money");
    // The second win adds its 600 seconds to the first: at 1,190 one booster is still active, not
    // two, and at 1,200 it is over.
    runtime.Step(1190);
    EXPECT_THAT(ActiveOnBoard(), SizeIs(1));
    runtime.Step(10);
    EXPECT_THAT(ActiveOnBoard(), IsEmpty());
}

TEST_F(BoostersTest, OnlyOnesOfItsKindTakeTheirPlace)
{
    // Takes the family out of both definitions. Two boosters without a family must not count as
    // members of the same one, or the second would drive out the first.
    for (const char* family : {R"("RootKey": "double_money",)", R"("RootKey": "police_escape",)"})
        EditSettings(Get<GameSettingsManager>(), "BoosterDefinitionScope", family, "");
    Win("double_money");
    Win("police_escape");
    EXPECT_THAT(ActiveOnBoard(), SizeIs(2));
    StartAnew();
    EXPECT_THAT(ActiveOnBoard(), SizeIs(2));
    runtime.Step(610);
    EXPECT_THAT(ActiveOnBoard(), IsEmpty());
}

TEST_F(BoostersTest, TheBarShowsWhetherAnotherOneWaits)
{
    // The settings are edited as text: a second booster for points, lasting five minutes, is put
    // in front of the existing ones.
    EditSettings(Get<GameSettingsManager>(), "BoosterDefinitionScope", R"("Items": [)", R"("Items": [
        {"$type": "CheckPointsMultiplierBoosterDefinitionDto", "Key": "more_points", "RootKey": "more_points",
            "Lifetime": "00:05:00", "RewardIconName": "booster_balloon"},)");
    EditSettings(Get<GameSettingsManager>(), "BoosterDefinitionScope", R"("PackColor")",
        R"("IconNamePack": "icon_gift", "PackColor")");
    auto picture = [this] {
        for (const Ref<BoosterPillView>& pill : lobby->Object()->FindAllBelow<BoosterPillView>(true)) {
            // Kinds are told apart by the address of their type record, so comparing pointers
            // finds the right pill.
            if (pill->kind == &recordType<CheckPointsMultiplierBooster>)
                return pill->icon->GetSprite()->name;
        }
        return std::string();
    };
    Win("double_points");
    EXPECT_EQ(picture(), "booster_balloon");
    Win("more_points");
    // With two boosters of one kind at work the pill shows the pack's icon.
    EXPECT_EQ(picture(), "icon_gift");
    // One second past the five minutes of the shorter booster. The other still runs, so its own
    // icon returns.
    runtime.Step(301);
    EXPECT_EQ(picture(), "booster_balloon");
}

TEST_F(BoostersTest, WhenHighBetsEndTheNextLowerOneHolds)
{
    Get<GameDiceProgressManager>().AddDices(-10);
    Win("high_bets");
    // Three raises lead to 5, which holds only as long as the booster does. At its end the bet
    // falls to 3, the next one below, and not back to 1.
    for (int32_t i = 0; i < 3; ++i)
        Get<GameMultiplierManager>().TryToIncreaseMultiplier();
    EXPECT_EQ(Get<GameMultiplierManager>().CurrentMultiplier(), 5);
    EXPECT_TRUE(Get<ActionManager>().HaveActiveAction<BoosterMultiplierAction>());
    runtime.Step(601);
    EXPECT_EQ(Get<GameMultiplierManager>().CurrentMultiplier(), 3);
    // The action that belongs to the booster ends a little after the bet has changed, so it gets a
    // second.
    Seconds(1);
    EXPECT_FALSE(Get<ActionManager>().HaveActiveAction<BoosterMultiplierAction>());
}

TEST_F(BoostersTest, GoldenDiceLieOnTheBoardWhileTheirBoosterWorks)
{
    // An empty view under a new name is enough to show that the board takes the view's name from
    // the settings.
    Views::Get().Add<BoardBoosterEventView>("die_of_designers", [](Build&) {});
    EditSettings(
        Get<GameSettingsManager>(), "BoosterDefinitionScope", "booster_object_dice", "die_of_designers");
    Win("free_rolls");
    Seconds(1);
    EXPECT_EQ(GoldenDice(), 3);
    EXPECT_EQ(view->Object()->FindBelow<BoardBoosterEventView>()->Object()->Name(), "die_of_designers");
    StartAnew();
    // Three again and not six: the restart lays the dice out anew instead of adding to them.
    EXPECT_EQ(GoldenDice(), 3);
    runtime.Step(300);
    Seconds(1);
    EXPECT_EQ(GoldenDice(), 0);
}

TEST_F(BoostersTest, GoldenDiceGoWithTheirBoosterInAutomaticPlayToo)
{
    SkipGames();
    Win("free_rolls");
    Get<GamePlayButtonManager>().Press(); // and holds it
    Seconds(2);
    EXPECT_EQ(GoldenDice(), 3);
    runtime.Step(300);
    Seconds(5);
    // Automatic play is still in a turn, so the dice have gone without anybody stopping the
    // throws.
    EXPECT_EQ(states->Current(), GameState::Turn);
    EXPECT_EQ(GoldenDice(), 0);
}

TEST_F(BoostersTest, WhatComesAndGoesBetweenTwoThrowsLeavesNoTrace)
{
    const auto& board = Get<GamePlayManager>().Game().GetLiveState();
    auto before = board.Boosters;
    Win("free_rolls");
    // The booster has to change the rules' state first, or finding it unchanged at the end would
    // prove nothing.
    EXPECT_NE(board.Boosters, before);
    runtime.Step(300);
    // Nothing may be left, because the service never saw the booster and must draw the same numbers.
    EXPECT_EQ(board.Boosters, before);
}

TEST_F(BoostersTest, WhoStepsOnOneThrowsForFree)
{
    SkipGames();
    Win("free_rolls");
    Seconds(1);
    StepOnGoldenDie(20);
    Seconds(1);
    // The time won is shown while the button still says ROLL. It offers the free throw only after
    // the two seconds that follow.
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"20s", "ROLL"}));
    Seconds(2);
    // One die was collected and one appeared on cell 30, so 3 - 1 + 1 are left.
    EXPECT_EQ(GoldenDice(), 3);
    ASSERT_TRUE(player.Press("FREE"));
    // Longer than the 20 free seconds, so the button has to be back to normal and the throws made
    // meanwhile have cost nothing.
    Seconds(25);
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 50);
    EXPECT_THAT(player.VisibleTexts(), Contains("ROLL"));
    EXPECT_EQ(Get<GamePlayButtonManager>().CurrentMode(), PlayButtonMode::Normal);
}

TEST_F(BoostersTest, FreeTimeThatWasWonIsNeverLost)
{
    Win("free_rolls");
    Seconds(1);
    StepOnGoldenDie(20);
    Seconds(0.1);
    runtime.Step(600); // he is away, and the booster is over
    StartAnew();
    // The 600 seconds passed in a single step and used up none of the free time. Two restarts in a
    // row must not lose it either.
    EXPECT_EQ(Get<GamePlayButtonManager>().CurrentMode(), PlayButtonMode::Free);
    StartAnew();
    EXPECT_EQ(Get<GamePlayButtonManager>().CurrentMode(), PlayButtonMode::Free);
    // Now the time is really played, and 20 seconds of it use up all that was won.
    Seconds(20);
    EXPECT_EQ(Get<GamePlayButtonManager>().CurrentMode(), PlayButtonMode::Normal);
}

TEST_F(BoostersTest, KindsThatTheSettingsDontHaveAreLeftOut)
{
    // Only the third entry is left. The second has a key without a definition, and the fourth has
    // a known key under a kind that does not belong to it. The far-off expiry keeps time from
    // deciding.
    auto text = R"([{"Booster": {"$type": "WingsBooster", "BoosterKey": "wings"}},
        {"Booster": {"$type": "BoardMoneyBooster", "BoosterKey": "unheard", "ExpiresAt": "2999-01-01"}},
        {"Booster": {"$type": "BoardMoneyBooster", "BoosterKey": "double_money", "ExpiresAt": "2999-01-01"}},
        {"Booster": {"$type": "CardPackBooster", "BoosterKey": "double_money", "ExpiresAt": "2999-01-01"}}])";
    auto& boosters = Get<GameBoosterManager>();
    boosters.SetState(FromJson<List<SignedBooster>>(text));
    ASSERT_THAT(boosters.GetActive(), SizeIs(1));
    EXPECT_TRUE(boosters.GetActive()[0].Is<BoardMoneyBooster>());
}
