/*
 * Plays attacks on another player's city in the offline game that BoardFixture sets up. Begin
 * starts the board action with a ready-made outcome, Press taps buttons by name as soon as they
 * are there, and the tests then look at views, sounds or whole pictures. What an attack depends on
 * from its start, such as settings, has to be changed before Begin.
 */
#include "app/audio/AudioHelper.h"
#include "engine/assets/Assets.h"
#include "engine/platform/Input.h"
#include "engine/scene/Camera.h"
#include "engine/ui/CameraPicture.h"
#include "game/BoardFixture.h"
#include "game/attack/BankHeistHudItem.h"
#include "game/attack/GameAttackManager.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/city/scene/CityScene.h"
#include "sdk/settings/ZandorraSettings.h"
#include "server/settings/GameSettingsManager.h"
#include "shared/board/cells/DarkScamCell.h"

using namespace Game;

namespace {

struct AttackTest : BoardFixture {
    // Plays a throw that leads to an attack on another player's city.
    void Begin()
    {
        Board::DarkScamShutDownOutput attack(4);
        attack.BonusTargetSize = attack.BonusMoveSpeed = 1;
        attack.BonusMultiplier = 2;
        states->RunBeside<GameBoardAction>(Board::OutputList{attack});
    }

    void Press(const char* name)
    {
        // The tap itself is the condition, so it is tried again until a button of that name takes
        // it.
        EXPECT_TRUE(player.Until([=, this] { return player.Press(name); })) << name;
    }

    bool IsBoardSeen() { return view->camera->Object()->Get<Camera>()->IsEnabled(); }
};

}

TEST_F(AttackTest, OfflineBotsTakeAllPlaces)
{
    auto& opponents = Get<GameOpponentsManager>();
    EXPECT_FALSE(opponents.BankHeistOpponent()->Name.empty());
    std::vector<int32_t> cells;
    for (const GameOpponentData& spy : opponents.SpyHuntOpponents()) {
        EXPECT_LT(spy.UserId, 0);
        cells.push_back(*spy.CellIndex);
    }
    // Compared as lists: there must be one opponent for each spy cell, in the same order.
    EXPECT_EQ(cells, Get<GamePlayManager>().SpyCells());
}

TEST_F(AttackTest, AButtonTellsWhoseSafeComesNextAndForWhichBet)
{
    auto& buttons = Get<HudItemsManager>();
    // The listener must be attached before Refill asks for the items, or the lobby gets no such
    // button.
    buttons.FILL.Add(&context, [](HudItems& items) { items.Add<BankHeistHudItem>(HudSide::Right); });
    buttons.Refill();
    Seconds(1);
    Ref<HudItemView> button = lobby->rightItems->Object()->FindBelow<HudItemView>();
    EXPECT_EQ(button->title->GetText(), Get<GameOpponentsManager>().BankHeistOpponent()->Name);
    EXPECT_FALSE(button->news->Object()->IsActive());
    std::string prize(button->words->GetText());
    Press("BET");
    Seconds(1);
    EXPECT_TRUE(button->news->Object()->IsActive());
    EXPECT_EQ(button->news->number->GetText(), "×2");
    EXPECT_NE(button->words->GetText(), prize);
}

TEST_F(AttackTest, TheBoardComesBackWhereverAnAttackBreaksOff)
{
    // Follows one sound. Other triggers leave the flag alone, as they come to |= false here and to
    // &= true below.
    bool isBurning = false;
    AudioHelper::OnTriggerPlay.Add(
        &context, [&](AudioTrigger sound, double) { isBurning |= sound == AudioTrigger::DynamiteIdle; });
    AudioHelper::OnTriggerStop.Add(
        &context, [&](AudioTrigger sound) { isBurning &= sound != AudioTrigger::DynamiteIdle; });
    // The aims are tapped in round 250, so 10, 60 and 200 break off before that tap, 270 soon
    // after it and 420 with the dynamite already burning.
    for (int32_t frames : {10, 60, 200, 270, 420}) {
        Begin();
        for (int32_t i = 0; i < frames; ++i) {
            player.Steps();
            if (i == 250)
                Press("aims");
        }
        EXPECT_EQ(isBurning, frames == 420);
        Get<AppStateManager>().SwitchToState(AppState::ConnectionError);
        player.Steps(60);
        EXPECT_FALSE(FindAnywhere<CityScene>());
        EXPECT_TRUE(IsBoardSeen());
        EXPECT_FALSE(isBurning);
        EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);

        Get<AppStateManager>().SwitchToState(AppState::OfflineGame);
        states->SwitchToState(GameState::Load);
        player.Steps(100);
        // Tapped once and not through the helper, so the button must already be there after the
        // 100 steps.
        EXPECT_TRUE(player.Press("BET")) << frames;
    }
}

TEST_F(AttackTest, ACityThatTheSettingsDontKnowCanBeAttacked)
{
    Assets::Add("CityUpgradeScope", [] {
        return std::make_unique<TextAsset>(R"({"Items":[{"IndexFrom":0,"IndexTo":0,"UpgradeItems":[
            {"Key":"Tower","UpgradePriceMultipliers":[1,2]},{"Key":"Bridge","UpgradePriceMultipliers":[1,2]}]}]})");
    });
    // The fixture has read the settings already, so they are read again once the asset is
    // replaced.
    Get<GameSettingsManager>().ReadLocal();
    Begin();
    Press("aims");
    player.Steps(100);
    Input::InjectKey(Key::Other, true); // any key throws as a finger does
    Press("COLLECT");
}

TEST_F(AttackTest, InABrowserTheWindowShowsAPictureOfTheScene)
{
    Get<ZandorraSettings>().Arrangement = KitArrangement::Browser;
    Begin();
    Press("aims"); // they are found where the heroes are seen
    player.Steps(60);
    auto picture = FindAnywhere<CameraPicture>();
    // The capture takes its picture here, while the window still shows the scene; each later call
    // compares a new one with it, pixel by pixel.
    auto isLike = [&, shown = runtime.TakePicture()] {
        return std::ranges::equal(shown.Pixels(), runtime.TakePicture().Pixels());
    };
    picture->Object()->SetActive(false);
    // Shows that the comparison notices a missing scene; otherwise the last check could pass on
    // two pictures without it.
    EXPECT_FALSE(isLike());
    picture->camera->target = nullptr; // so it draws on the screen
    EXPECT_TRUE(isLike());
}
