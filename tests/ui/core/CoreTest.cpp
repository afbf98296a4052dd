/*
 * Tests the parts of the interface that lie over the game: loading screen, input, toasts, safe
 * area, player names in marked text, and transitions. Most tests change something through a
 * manager, let the driver take some steps and then look at what can be seen or pressed. Times are
 * counted in steps, 60 to the second. A press that fails is often the point, as it shows that
 * something covers the button.
 */
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Markup.h"
#include "engine/ui/SafeArea.h"
#include "server/Opponents.h"
#include "ui/UITest.h"
#include "ui/core/EventTransitionManager.h"
#include "ui/core/Harmless.h"
#include "ui/core/InputManager.h"
#include "ui/core/PreloaderManager.h"
#include "ui/core/PreloaderView.h"
#include "ui/core/ToastManager.h"
#include "ui/core/TransitionManager.h"
#include "ui/popups/SystemPopup.h"

using namespace Game;
using testing::Contains, testing::Not;

using LoadingScreenTest = UITest;
using InputTest = UITest;
using ToastTest = UITest;
using AppViewTest = UITest;

TEST_F(LoadingScreenTest, CoversWhatIsBehindButNotThePopups)
{
    auto& preloader = Get<PreloaderManager>();
    auto button = SceneObject::Create("play", Get<UILayers>().GetLayer(UILayer::HUD).GetCanvas()->Object())
                      ->Add<Button>();
    button->Object()->Add<Graphic>();
    // Collects the changes, so that a repeated or missing one shows at the end.
    std::vector<bool> told;
    preloader.STATE_CHANGED.Add(&preloader, [&](bool isVisible) { told.push_back(isVisible); });

    preloader.SetProgress(0.5f, 0);
    preloader.SetProgress(1, 1);
    preloader.Show();
    player.Steps(30);
    auto screen = Get<UILayers>().GetLayer(UILayer::WINDOWS).GetCanvas()->Object()->FindBelow<PreloaderView>();
    // The first call sets 0.5 at once and the second goes on to 1 within a second. After 30 steps
    // half of that way is done: 0.5 + 0.5 * 0.5 = 0.75.
    EXPECT_NEAR(screen->progress->fill->FillAmount(), 0.75f, 0.05f);
    EXPECT_FALSE(player.Press("play"));
    Get<WindowsManager>().Open(SystemPopupData{.ConfirmText = "GO ON"});
    player.Steps(30);
    // The popup can be pressed while the loading screen is up, so it lies above it.
    EXPECT_TRUE(player.Press("GO ON"));

    preloader.Hide();
    player.Steps(1);
    EXPECT_FALSE(player.Press("play")); // it still covers it
    player.Steps(30);
    EXPECT_TRUE(player.Press("play"));
    EXPECT_EQ(told, (std::vector{true, false}));
}

TEST_F(InputTest, TellsOfTouchesWhileTheGameMayBeTouched)
{
    auto& input = Get<InputManager>();
    int32_t touches = 0;
    input.ON_INPUT_TOUCH_BY_VIEW.Add(&input, [&] { ++touches; });
    player.Tap({10, 10});
    EXPECT_EQ(touches, 1);
    // While input is off a tap must not be told, nor made up for later: the count goes from 1 to 2
    // with the third tap.
    input.SetActive(false);
    player.Tap({10, 10});
    EXPECT_EQ(touches, 1);
    EXPECT_FALSE(input.IsActive());
    input.SetActive(true);
    player.Tap({10, 10});
    EXPECT_EQ(touches, 2);
}

TEST_F(ToastTest, ShowsOneTextAfterTheOther)
{
    auto& toasts = Get<ToastManager>();
    toasts.ShowText("No dice left", 1);
    toasts.ShowText("No dice left", 1.5f); // the same, to a second
    toasts.ShowText("No money left", 1);
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), testing::ElementsAre("No dice left"));
    // The first toast takes 0.2 + 1 + 0.2 = 1.4 s, or 84 steps, and this is step 145. Had the
    // repeated text been queued, it would still be showing now.
    player.Steps(85); // 0.2 s each way, and a second between
    EXPECT_THAT(player.VisibleTexts(), testing::ElementsAre("No money left"));
    // The second toast ends after 2.8 s, or 168 steps. At step 235 nothing may be left.
    player.Steps(90);
    EXPECT_THAT(player.VisibleTexts(), testing::IsEmpty());
}

TEST_F(AppViewTest, FillsAWideWindowAndKeepsWhatIsReadUpright)
{
    auto layer = Get<UILayers>().GetLayer(UILayer::POPUP).GetCanvas();
    auto safe = SceneObject::Create("safe", layer->Object())->Add<SafeArea>();
    RectOf(*safe)->SetSizeDelta({0, 0});
    struct Case {
        Vec2 screen, game;
    };
    // The area is 1080 to 1440 wide and 1920 to 2700 high. 720 x 1280 just scales by 1.5. 1600 x
    // 900 would be about 3413 wide at a height of 1920 and is held at 1440. 1080 x 4000 keeps its
    // width and is cut to 2700.
    for (auto [screen, game] : {Case{{720, 1280}, {1080, 1920}}, Case{{1536, 2048}, {1440, 1920}},
             Case{{1600, 900}, {1440, 1920}}, Case{{1080, 4000}, {1080, 2700}}}) {
        Screen::Inject(int32_t(screen.x), int32_t(screen.y));
        player.Steps(1);
        EXPECT_EQ(RectOf(*layer)->Size(), Canvas::SizeOnScreen());
        EXPECT_NEAR(RectOf(*safe)->Width(), game.x, 1);
        EXPECT_NEAR(RectOf(*safe)->Height(), game.y, 1);
    }
}

TEST_F(AppViewTest, WhatWasBuiltForAWideWindowShrinksWithIt)
{
    auto safe = SceneObject::Create("safe", Get<UILayers>().GetLayer(UILayer::POPUP).GetCanvas()->Object())
                    ->Add<SafeArea>();
    RectOf(*safe)->SetSizeDelta({0, 0});
    safe->leastWidth = 2160;
    // At 1600 x 900 there are about 3413 units of width, enough for 2160, so the scale is 1. At
    // 506 x 900 there are 1080, so the content keeps its 2160 and is drawn at 1080 / 2160 = 0.5.
    // The last case checks that it grows back.
    for (auto [width, scale] : {std::pair(1600, 1.f), {506, 0.5f}, {1600, 1.f}}) {
        Screen::Inject(width, 900);
        player.Steps(1);
        EXPECT_NEAR(RectOf(*safe)->Width(), 2160, 5) << width;
        EXPECT_NEAR(RectOf(*safe)->LocalScale().x, scale, 0.01f) << width;
    }
}

TEST_F(AppViewTest, TheSidesOfAWideScreenAreKeptClearAsItIsHeld)
{
    auto safe = SceneObject::Create("safe", Get<UILayers>().GetLayer(UILayer::POPUP).GetCanvas()->Object())
                    ->Add<SafeArea>();
    // Wider than the canvas, which has 4608 units at 2400 x 1000. Otherwise the limit on the width
    // would move the edge that is measured.
    safe->maxSize.x = 9000;
    safe->conformLeftLsr = false;
    auto leftEdge = [&](int32_t width, int32_t height, ScreenOrientation held) {
        Screen::Inject(width, height);
        Screen::SetOrientation(held);
        Screen::InjectSafeArea({88, 0, float(width - 88), float(height)});
        player.Steps(1);
        // The anchor is a fraction of the canvas, so it is multiplied by the width. At a height of
        // 1000 one pixel is 1.92 units, and 88 * 1.92 = 168.96.
        return std::round(RectOf(*safe)->AnchorMin().x * Canvas::SizeOnScreen().x);
    };
    EXPECT_EQ(leftEdge(2400, 1000, ScreenOrientation::LandscapeLeft), 169); // 168.96 rounded up
    // With conformLeftLsr off, the left side is kept clear in one way of holding the screen and
    // not in the other.
    EXPECT_EQ(leftEdge(2400, 1000, ScreenOrientation::LandscapeRight), 0);
    EXPECT_EQ(leftEdge(1000, 2400, ScreenOrientation::Portrait), 0);
}

TEST(Harmless, LeavesAPlayersNameInItsPlace)
{
    // The name ends in an open tag, which the > after it would close. Size, sprite and bold must
    // all stay plain text, and the line break becomes a space.
    std::string name = "<size=999>Ada</size>\n<sprite=1><b";
    MarkedText shown = MarkedText::Read("<b>" + Harmless(name) + "> has won</b>");
    std::string read;
    for (const MarkedCharacter& character : shown.characters) {
        EXPECT_EQ(character.fixedSize, 0);
        EXPECT_EQ(character.sprite, -1);
        // Characters beyond ASCII are left out, so the comparison is about what can be read as
        // plain text.
        if (character.character < 128)
            read += char(character.character);
    }
    EXPECT_EQ(read, "<size=999>Ada</size> <sprite=1><b> has won");
}

using TransitionTest = UITest;

TEST_F(TransitionTest, CoversTheBoardOnTheWayToAnotherPlayer)
{
    auto& transition = Get<TransitionManager>();
    std::vector<bool> covered;
    transition.COVERED.Add(&transition, [&](bool isCovered) { covered.push_back(isCovered); });
    transition.Show(TransitionType::BankHeist, {.UserId = 1});
    player.Steps(60);
    // The name comes from another player, so its markup has to be shown as text and not obeyed.
    transition.Hide({.UserId = 7, .Name = "<size=900>Ada"});
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains(Harmless("<size=900>Ada")));
    EXPECT_TRUE(player.Until([&] { return !transition.IsVisible(); }, 3));

    Task<> back = transition.ShowAndHide({.UserId = 1});
    // Visible before a single step has passed, so nothing of the board shows in between.
    EXPECT_TRUE(transition.IsVisible());
    EXPECT_TRUE(player.Until([&] { return back.IsDone(); }, 3));
    EXPECT_FALSE(transition.IsVisible());

    back = transition.ShowAndHide({.UserId = 1});
    player.Steps(10);
    transition.ForceHide();
    EXPECT_TRUE(player.Until([&] { return !transition.IsVisible(); }, 1));
    // Cutting the transition short must still finish its task, or whoever awaits it would wait on.
    EXPECT_TRUE(back.IsDone());
    // Just the separate Show() and Hide() are told. The two runs of ShowAndHide() add nothing to
    // the list.
    EXPECT_EQ(covered, (std::vector{true, false}));
}

TEST_F(TransitionTest, CloudsHideTheWayToAnEvent)
{
    auto& clouds = Get<EventTransitionManager>();
    Task<> shown = clouds.Show();
    player.Steps(1);
    EXPECT_EQ(GraphicsAt({300, 300}).size(), 1); // they still come, but what is there can't be touched
    EXPECT_TRUE(player.Until([&] { return shown.IsDone(); }, 1));
    EXPECT_FALSE(GraphicsAt({300, 300}).empty());
    Task<> hidden = clouds.Hide();
    EXPECT_TRUE(player.Until([&] { return hidden.IsDone(); }, 1));
    // Nothing may stay behind here, not even something unseen, as it would take the touches meant
    // for the event.
    EXPECT_TRUE(GraphicsAt({300, 300}).empty());
}
