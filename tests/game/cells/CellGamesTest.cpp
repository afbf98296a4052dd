/*
 * Takes the games and popups of the board's cells through to their end, with results that are
 * fixed beforehand. A window is opened with its data, and the task that comes back is done when
 * the window has finished. Between the two the tests tap or let steps pass and compare the texts.
 * Where a bet applies, a prize appears first without it and then multiplied.
 */
#include "app/PlayerModel.h"
#include "engine/assets/Views.h"
#include "game/cells/CommunityChestPopup.h"
#include "game/cells/LawCardPopup.h"
#include "game/cells/MiniGamesTest.h"
#include "game/cells/ShootingGalleryWindow.h"
#include "game/cells/SlotMachine.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/UILinkStorageManager.h"

using namespace Game;
using testing::Contains, testing::Not;

namespace {

ItemDefinitionList Money(int64_t amount)
{
    return {ItemDefinition(MoneyItem(), amount)};
}

struct CellGamesTest : MiniGamesTest {
    void Shoot(int32_t target)
    {
        // The keys of the targets follow one another, so target 0 is the first key and 8 the
        // ninth.
        auto key = UILinkKey(int32_t(UILinkKey::ShootingRange_Target_1) + target);
        auto button = Get<UILinkStorageManager>().GetComponent(key);
        // The tap lands 150 units above the button's origin, measured in the button's own space.
        player.Tap(UiToScreen(button->GetTransform()->ToWorld({0, 150, 0})));
        player.Steps(40);
    }
};

}

TEST_F(CellGamesTest, EachShotShowsTheNextResult)
{
    ShootingGalleryWindowData data{.InitialBullets = 3, .Bet = {3}};
    // Three bullets use up three results, and the third brings two bullets for the last two. The
    // prizes add up to 300 + 150 = 450.
    data.Results = {{.Rewards = Money(300)}, {}, {.Rewards = Money(150), .Bullets = 2}, {}, {}};
    auto game = Play(data, AddShootingGalleryWindow);
    for (int32_t target : {4, 4, 0, 8}) // one has fallen already
        Shoot(target);
    EXPECT_THAT(player.VisibleTexts(), Contains("150"));
    EXPECT_THAT(player.VisibleTexts(), Contains("×2"));
    Shoot(1);
    player.Steps(180);
    // One bullet is left, so the gallery waits however long it takes.
    EXPECT_FALSE(game.IsDone());
    Shoot(2);
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("450"));
    player.Steps(180);
    EXPECT_TRUE(game.IsDone());
}

TEST_F(CellGamesTest, AGalleryWithoutAnythingToShootCloses)
{
    // There are bullets but no results to show for them, so the window has to close without a
    // single shot.
    auto game = Play(ShootingGalleryWindowData{.InitialBullets = 3}, AddShootingGalleryWindow);
    player.Steps(60);
    EXPECT_TRUE(game.IsDone());
}

TEST_F(CellGamesTest, TheSlotMachineStopsAtWhatWasDrawn)
{
    AddSlotMachine(Views::Get());
    auto play = [&](List<ItemType> result, ItemDefinition prize) {
        return PlaySlotMachine(Get<UILayers>(), {.Symbols = {ItemType::Money, ItemType::Dice},
                                                    .Result = std::move(result),
                                                    .Prize = std::move(prize),
                                                    .Bet = {5}});
    };
    // Three alike are a jackpot. With a bet of 5 the prize of 5,000 is shown as 1,000 first.
    Task<> jackpot = play({ItemType::Money, ItemType::Money, ItemType::Money}, Money(5000)[0]);
    player.Steps(180);
    EXPECT_THAT(player.VisibleTexts(), Contains("JACKPOT!"));
    EXPECT_THAT(player.VisibleTexts(), Contains("1,000"));
    player.Steps(180);
    EXPECT_THAT(player.VisibleTexts(), Contains("5,000"));
    player.Steps(90);
    EXPECT_TRUE(jackpot.IsDone());

    // Two alike are not enough, and without a prize the machine still has to end by itself.
    Task<> nothing = play({ItemType::Money, ItemType::Dice, ItemType::Money}, {});
    player.Steps(180);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("JACKPOT!")));
    player.Steps(180);
    EXPECT_TRUE(nothing.IsDone());

    Task<> hurried = play({ItemType::Dice, ItemType::Dice, ItemType::Dice}, Money(5000)[0]);
    player.Steps(30);
    // Cuts the spinning short. The tap right after it must not skip the next stage as well, so
    // 1,000 is still to be seen.
    player.Tap({360, 640});
    player.Tap({360, 640}); // the second one of a double tap
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("JACKPOT!"));
    EXPECT_THAT(player.VisibleTexts(), Contains("1,000"));
    // From here each tap skips one stage: first to the multiplied prize, then to the end. The
    // whole takes 140 steps, while the untouched machine above was given 450.
    player.Tap({360, 640});
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("5,000"));
    player.Tap({360, 640});
    player.Steps(30);
    EXPECT_TRUE(hurried.IsDone());
}

TEST_F(CellGamesTest, OnlyWhatALawBringsIsMultiplied)
{
    using Board::LawType;
    LawCardPopupData data{.Items = Money(3000), .Bet = {3}};
    auto game = Play(data, AddLawCardPopup);
    EXPECT_THAT(player.VisibleTexts(), Contains("1,000"));
    player.Steps(100);
    EXPECT_THAT(player.VisibleTexts(), Contains("3,000"));
    player.Tap({360, 50}); // anywhere
    EXPECT_TRUE(game.IsDone());

    data.Type = LawType::Penalty;
    // A penalty is shown as 500, without its sign and untouched by the bet of 3, which is still in
    // the data.
    data.Items = Money(-500);
    // In automatic play nobody taps, so the card has to go away by itself.
    Get<PlayerModel>().SetAuto(true);
    // The popup was registered by the call to Play above, so asking for it again is enough.
    game = Get<WindowsManager>().Ask(data);
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("500"));
    player.Steps(180);
    EXPECT_TRUE(game.IsDone());
}

TEST_F(CellGamesTest, TheChestPopupClosesWhenTheChestOpens)
{
    CommunityChestPopupData data{.Items = Money(12'345)};
    // The chest opens five seconds from now. The first 120 steps are too few to get there, and 120
    // + 240 are enough.
    data.AvailableAt = Get<INtpTimer>().GetCurrentUnixTimeInt() + 5;
    auto popup = Play(data, AddCommunityChestPopup);
    // The short form cuts 12,345 off after two decimals and does not round it up.
    EXPECT_THAT(player.VisibleTexts(), Contains("12.34K"));
    player.Steps(120);
    EXPECT_FALSE(popup.IsDone());
    player.Steps(240);
    EXPECT_TRUE(popup.IsDone());
}
