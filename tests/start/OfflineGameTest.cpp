/*
 * Plays the game from StartGame() on as a player would: buttons are pressed by their text, keys
 * are injected, and what has come of it is read from the visible texts after a number of steps.
 * The first fixture gives the window queue empty settings and starts the game before a test's own
 * lines run. Two tests at the end have to prepare something before the start, so they stand on
 * GameTest itself and call StartGame() themselves. Several tests go through a restart or a long
 * pause, since state that should be kept or dropped shows itself only there.
 */
#include "app/states/AppStateManager.h"
#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "engine/platform/App.h"
#include "engine/platform/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/DeviceCard.h"
#include "engine/services/Store.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/LobbyView.h"
#include "game/lobby/MenuPopup.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "start/GameTest.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowsManager.h"

using namespace Game;
using testing::Contains;

namespace {

// For tests that need nothing special before the start. Whoever has to change files or assets
// first takes GameTest instead, because here the game already runs when the test's body begins.
struct OfflineGameTest : GameTest {
    OfflineGameTest()
    {
        // No window opens by itself.
        Assets::Add("WindowQueueSettings", [] { return std::make_unique<TextAsset>("{}"); });
        // Comes after the asset is replaced, so that the start already finds the empty queue.
        StartGame();
    }
};

}

TEST_F(OfflineGameTest, ANewPlayerIsInTheLobbyWithinTwoSeconds)
{
    // Looks twice on purpose: the text must still be there after 60 steps and be gone after 120,
    // so a picture that never showed it would fail as well.
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("GAME"));
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), testing::Not(Contains("GAME")));
}

TEST_F(OfflineGameTest, TheBackKeyAsksBeforeItLeaves)
{
    player.Steps(120);
    ASSERT_TRUE(player.Until([this] { return Get<GameStateManager>().Current() == GameState::Idle; }));
    // Both halves of the key press come in one go. The 30 steps afterwards give a popup time to
    // open or close before the texts are read.
    auto pressBack = [&] {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        player.Steps(30);
    };
    pressBack();
    EXPECT_THAT(player.VisibleTexts(), Contains("Leave the game?"));
    // The same key that brought the question takes it away again, which counts as staying.
    pressBack();
    EXPECT_THAT(player.VisibleTexts(), testing::Not(Contains("Leave the game?")));

    // With a payment open the key must reach this one alone: the payment ends with a false result,
    // and the question must not appear behind it.
    auto payment = AskForPayment({.priceText = "$0.99"});
    pressBack();
    EXPECT_FALSE(payment.Result());
    EXPECT_THAT(player.VisibleTexts(), testing::Not(Contains("Leave the game?")));

    // The question by itself must not quit. That takes the press on LEAVE, and two steps later the
    // app is quitting.
    pressBack();
    EXPECT_FALSE(App::IsQuitting());
    ASSERT_TRUE(player.Press("LEAVE"));
    player.Steps(2);
    EXPECT_TRUE(App::IsQuitting());
}

TEST_F(OfflineGameTest, TheBackKeyClosesTheHelpAlone)
{
    // The second round runs after a restart, so it also shows that the help and its back key work
    // in a game begun anew. The overlay is fetched again for each use instead of being kept across
    // the restart.
    for (int32_t start : {1, 2}) {
        player.Steps(200);
        Get<SupportOverlay>().ShowCreateTicket();
        player.Steps(60);
        EXPECT_TRUE(Get<SupportOverlay>().IsOpen());
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        player.Steps(60);
        EXPECT_FALSE(Get<SupportOverlay>().IsOpen());
        // One key press must not do two things, close the help and ask about leaving. The number
        // tells which round failed.
        EXPECT_THAT(player.VisibleTexts(), testing::Not(Contains("Leave the game?"))) << start;
        Get<AppStateManager>().SwitchToState(AppState::Restart);
    }
}

TEST_F(OfflineGameTest, TheBackKeyWaitsForTheHud)
{
    player.Steps(200);
    auto& windows = Get<WindowsManager>();
    windows.Open(MenuPopupData{});
    Get<LobbyView>().ShowAll(false);
    // The first key comes right after the lobby's views were told to hide and must leave the popup
    // open, hence 1. After 60 more steps the second one closes it, hence 0.
    for (int32_t open : {1, 0}) {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        player.Steps(60);
        EXPECT_EQ(windows.TotalOpened(), open);
    }
}

TEST_F(OfflineGameTest, ALongPauseBeginsAnewAndLeavesNothingBehind)
{
    // Takes three numbers that would grow if a restart left something behind: the components below
    // the scene's roots and the counts of the pause and focus events.
    auto count = [] {
        size_t objects = 0;
        for (SceneObject* root : SceneRoots())
            objects += root->FindAllBelow<Component>().size();
        return std::vector{objects, size_t(App::PAUSE.Count()), size_t(App::FOCUS.Count())};
    };
    player.Steps(120);
    auto before = count();
    // A hundred rounds make a small leak visible: one object left behind in each would add up to
    // 100.
    for (int32_t i = 0; i < 100; ++i) {
        App::InjectPause(true);
        // The long time passes in a single step between pause and return. The 140 steps after it
        // let the new lobby come up before the next round.
        runtime.Step(300);
        App::InjectPause(false);
        player.Steps(140);
    }
    // Each number is held against its own earlier one, so fewer objects can't make up for an
    // additional subscriber.
    EXPECT_THAT(count(), testing::Pointwise(testing::Le(), before)); // offers have ended meanwhile
}

TEST_F(OfflineGameTest, AThrowOutlivesTheGame)
{
    player.Steps(200);
    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("49/50"));
    // The restart comes after the throw has been seen to cost one of 50 dice. If the throw weren't
    // kept, the new lobby would show 50/50 again.
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    player.Steps(200);
    EXPECT_THAT(player.VisibleTexts(), Contains("49/50"));
}

TEST_F(OfflineGameTest, WithoutRoomThePlayerIsToldOnce)
{
    ExpectError("cannot create");
    // An ordinary file takes the path, so no folder of that name can be made there, and saving
    // fails without a full disk.
    Files::Write(Files::PersistentPath() + "/game", "in the way");
    player.Steps(30);
    // This popup is open while the trouble arises. The OK pressed after READ belongs to the
    // message about the room, which therefore has to wait its turn and not get lost.
    Get<WindowsManager>().Open(SystemPopupData{.ConfirmText = "READ"});
    player.Steps(170);
    ASSERT_TRUE(player.Press("READ"));
    player.Steps(30);
    ASSERT_TRUE(player.Press("OK"));
    player.Steps(30);
    // A throw changes what is to be kept, so it is a fresh occasion for the message, which must
    // not come a second time.
    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), testing::Not(Contains("No room left")));
}

TEST_F(GameTest, WithoutItsSettingsItEndsBeforeTheFirstPicture)
{
    // Points to a file that isn't there. It has to be set before StartGame(), whose exception is
    // the result wanted here.
    App::SettingsFile() = root.path + "/none.json";
    EXPECT_THROW(StartGame(), std::runtime_error);
}

TEST_F(GameTest, WhatOnlyANewerGameKnowsIsLeftOut)
{
    // Puts a changed copy in the place of an asset. The present text is loaded first, and the new
    // loader keeps its own copy of the result, because it runs when the local string is long gone.
    auto edit = [](const char* file, std::string_view sought, std::string_view replacement) {
        std::string text = Base::Replace(Assets::Load<TextAsset>(file)->text, sought, replacement);
        Assets::Add(file, [text] { return std::make_unique<TextAsset>(text); });
    };
    // Swaps names the game knows for ones it doesn't, in three files, as data written for a later
    // game would have them.
    edit("game/inventory-state", "ChestItemDto", "DragonItemDto");
    edit("JSON/EngineCellScope", "BribeCellDto", "VolcanoCellDto");
    edit("JSON/GiftScope", "DiceItemTemplate", "DragonItemTemplate");
    ExpectError("Can't find cell dto"); // and an empty shop lies there
    Assets::Add("WindowQueueSettings", [] { return std::make_unique<TextAsset>("{}"); });
    StartGame();
    player.Steps(300);
    // What is known must survive beside what was left out: the money and the dice of a new player
    // are there, and the throw below still works.
    EXPECT_THAT(player.VisibleTexts(), testing::IsSupersetOf({"10,000", "50/50"}));
    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("49/50"));
}
