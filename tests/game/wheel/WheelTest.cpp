/*
 * Checks the wheel of fortune alone and as part of a turn. The first test spins a bare view and
 * measures where it stops. The others run a turn's output through GameBoardAction, which opens the
 * wheel's window, and then follow the prize until it is paid, by pressing "SPIN" or by auto play.
 */
#include "engine/assets/Views.h"
#include "game/BoardFixture.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/items/OwedItems.h"
#include "game/wheel/WheelView.h"
#include "shared/board/Stars.h"
#include "shared/board/TurnOutputs.h"
#include "ui/windows/WindowId.h"

using namespace Game;

namespace {

struct WheelTest : BoardFixture {
    // The sectors don't lie in the order of their numbers.
    void BringWheel()
    {
        ItemDefinitionList dice{{DiceItem(), 40}}, money{{MoneyItem(), 500}};
        Board::StarsCollectOutput stars;
        stars.Cells = {1, 5, 8};
        stars.RewardsAll = {{3, money}, {7, dice}, {4, money}, {1, money}, {2, money}};
        // Names the sector by its number, 7, and not by its place in the list, where the dice come
        // second.
        stars.Index = 7;
        stars.Items = dice;
        // The prize is in both outputs, the stars and the items, but it must be paid only once.
        states->RunBeside<GameBoardAction>(Board::OutputList(stars, Board::ItemsOutput(dice)));
    }

    bool Waits(const char* button)
    {
        return player.Until([&] { return player.Press(button); });
    }
    bool IsOpen() { return Get<WindowsManager>().IsOpened(WindowId::WheelOfFortuneWindow); }
    int64_t Dice() { return Get<GameDiceProgressManager>().Amount(); }
};

}

TEST_F(WheelTest, StopsWellInsideOfAnySector)
{
    auto wheel = Views::Make<WheelView>();
    for (int32_t count : {1, 5, 8}) {
        wheel->SetSectors(count, 0);
        // Four rounds over all sectors, since where the wheel stops inside a sector may vary.
        for (int32_t i = 0; i < 4 * count; ++i) {
            auto spin = wheel->SpinTo(i % count);
            Seconds(6, 0.3f);
            ASSERT_TRUE(spin.IsDone());
            float angle = wheel->Sectors()[size_t(i % count)]->GetTransform()->EulerAngles().z;
            // The chosen sector must end near angle zero. Half a sector would be 0.5, so 0.42
            // keeps clear of the border: with 8 sectors that is 18.9° of 22.5°. The remainder
            // turns 350° into -10° before comparing.
            EXPECT_LT(std::abs(std::remainder(angle, 360.f)), 0.42f * 360 / float(count))
                << i << "/" << count;
        }
    }
}

TEST_F(WheelTest, PaysOnceWhatItStopsOn)
{
    BringWheel();
    Seconds(0.1);
    // The dice are already owed before the wheel is spun, and as a single debt.
    EXPECT_EQ(Get<OwedItems>().GetState()->Owed.Count(), 1);
    ASSERT_TRUE(Waits("SPIN"));
    EXPECT_TRUE(player.Until([this] { return Dice() > 50; }, 15));
    // Time for a second payment to show, if there were one. The result has to stay at 50 + 40 =
    // 90.
    Seconds(4);
    EXPECT_EQ(Dice(), 90);
    EXPECT_FALSE(IsOpen());
}

TEST_F(WheelTest, SpinsByItselfInAutoPlay)
{
    Get<PlayerModel>().SetAuto(true);
    BringWheel();
    ASSERT_TRUE(player.Until([this] { return IsOpen(); }));
    // Nobody presses anything here: the spins start by themselves, and the window later closes by
    // itself.
    Seconds(5.5);
    EXPECT_THAT(player.VisibleTexts(), testing::Contains("1 spin left"));
    Seconds(11);
    EXPECT_FALSE(IsOpen());
}
