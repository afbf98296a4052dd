/*
 * Plays the lobby through the screen: `player` presses buttons by the words on them and reads the
 * texts that are visible, while the managers are used to set up a situation or to check its
 * result. `LobbyTest` installs the game's features and a `Door` that leads to the map. Buttons
 * beside the board come from handlers of `FILL`, which are asked again at a refill, so a test
 * changes the buttons by changing what its handler captures. Most effects take time, so steps or
 * seconds pass between an action and its check.
 */
#include "app/kit/FeatureManager.h"
#include "engine/platform/Input.h"
#include "features/Features.h"
#include "features/journal/GameJournalManager.h"
#include "features/tutorial/TutorialManager.h"
#include "game/BoardFixture.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/lobby/GameMenu.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/HudItems.h"
#include "game/lobby/LobbyMenus.h"
#include "game/lobby/LockUIAction.h"
#include "game/rewards/CollectAction.h"
#include "game/rewards/FlyRewardsAction.h"
#include "sdk/time/INtpTimer.h"
#include "server/states/GameStorageManager.h"
#include "ui/windows/WindowId.h"

using namespace Game;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::IsSupersetOf,
    testing::Not;

namespace {

// Leads from the lobby to the map, so that these tests need no feature's button.
struct Door : IExtension {
    void Extend(IContext& game) override
    {
        // Tests lean on these fields: `News` brings the number on the button, `Feature` closes it
        // to beginners and `After` holds it back until that tutorial is over. The second entry
        // puts a door of the same name into the menu.
        auto& menus = *game.Get<LobbyMenus>();
        menus.Add(LobbyMenuButton{.Picture = "icon_map",
            .Caption = "DOOR",
            .Window = WindowId::MapWindow,
            .News = BubbleNotificationType::FriendsRequests,
            .Feature = FeatureType::Collections,
            .After = TutorialType::NewDistrict});
        menus.Add(LobbyMenuEntry{0, "icon_map", "DOOR", WindowId::MapWindow, FeatureType::Collections});
    }
};

struct LobbyTest : BoardFixture {
    explicit LobbyTest(int32_t experience = 10)
        : BoardFixture("{}", {}, experience, [](IContext& game) {
              game.Install<FeaturesExtension>();
              game.Install<Door>();
          })
    {}
};

// With no experience the feature behind `Door` is still closed.
struct NewPlayerTest : LobbyTest {
    NewPlayerTest() : LobbyTest(0) {}
};

// Shows its key as its words, so that a test can press it by key, and counts its clicks in a
// variable of the test.
class TestButton : public HudItem {
public:
    TestButton(HudItemInfo info, int32_t& taps, bool isReady = false)
        : HudItem(std::move(info)),
          _taps(taps),
          _hasPrize(isReady)
    {}

private:
    void Bind() override
    {
        _view->SetWords(Info.Key);
        // A ready button is one with a prize, which can become golden or be announced by the
        // arrow.
        SetReady(_hasPrize);
    }
    void OnClick() override { ++_taps; }

    int32_t& _taps;
    bool _hasPrize;
};

}

TEST_F(LobbyTest, ThePlayerThrowsAndRaisesTheBetByTouchAlone)
{
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("50/50"));
    // The press raises the bet to ×2, so the throw below costs two dice and leaves 48 of 50.
    ASSERT_TRUE(player.Press("BET"));
    player.Steps(40);
    EXPECT_THAT(player.VisibleTexts(), Contains("×2"));

    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("48/50"));
    EXPECT_EQ(states->Current(), GameState::Turn);
}

TEST_F(LobbyTest, WithoutDiceThePlayerHearsWhyNothingHappens)
{
    // Takes away all the dice that the player starts with.
    Get<GameDiceProgressManager>().AddDices(-50);
    ASSERT_TRUE(player.Press("BET"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("MAX"));
    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("Out of dice! New ones are on their way."));
    // The refusal leaves the game waiting for the player, with no turn begun.
    EXPECT_EQ(states->Current(), GameState::Idle);
}

TEST_F(LobbyTest, WhoBetsMoreThanHeHasHearsSo)
{
    player.Steps(60);
    ASSERT_TRUE(player.Press("BET"));
    // One die is left, too few for the ×2 chosen just before.
    Get<GameDiceProgressManager>().AddDices(-49);
    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("Not enough dice for ×2!"));
    EXPECT_EQ(states->Current(), GameState::Idle);
    EXPECT_TRUE(player.Press("ROLL")); // the refusal has lowered the bet to ×1
    player.Steps(20);
    EXPECT_EQ(Get<GameDiceProgressManager>().Amount(), 0);
}

TEST_F(LobbyTest, CountersFollowWhatThePlayerHas)
{
    // The player already owns 10,000, which together with this makes the expected 1,234,567. The
    // steps give the counter time to get there.
    Get<InventoryManager>().AddItem(MoneyItem(), 1'224'567);
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("1,234,567"));
}

TEST_F(LobbyTest, AButtonLeadsToItsWindowOnceThereIsOne)
{
    // No window belongs to this id, so the call returns false and the player is told why.
    EXPECT_FALSE(Get<GameUIManager>().Open(WindowId::Undefined));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("This is closed right now."));
    ASSERT_TRUE(player.Press("DOOR"));
    EXPECT_TRUE(Get<WindowsManager>().IsOpened(WindowId::MapWindow));
}

TEST_F(LobbyTest, TheHeldButtonThrowsByItselfUntilSomethingIsTapped)
{
    auto& button = Get<GamePlayButtonManager>();
    // The finger has to stay down, so it is injected at the button's place instead of using
    // `Press`, which taps.
    Vec2 finger = UiToScreen(lobby->playButton->button->GetTransform()->Position());
    Input::InjectTouch(0, TouchPhase::Began, finger);
    player.Steps(70);
    Input::InjectTouch(0, TouchPhase::Ended, finger);
    player.Steps(20);
    ASSERT_EQ(button.CurrentState(), PlayButtonState::Auto);
    EXPECT_THAT(player.VisibleTexts(), Contains("STOP"));

    // This tap stops the throwing: the button is no longer in its automatic state afterwards.
    ASSERT_TRUE(player.Press("DOOR"));
    player.Steps(20);
    EXPECT_EQ(button.CurrentState(), PlayButtonState::Pressed);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("This is closed right now.")));
}

TEST_F(LobbyTest, NewsIsToldWhenTheThrowHasBeenSeen)
{
    SkipGames();
    ASSERT_TRUE(player.Press("ROLL"));
    // The news arrives while the throw is still running. The number must wait until the throw has
    // been shown, so it is absent after 5 steps and there after 900 more.
    Get<GameBubbleNotificationManager>().SetNotificationState(BubbleNotificationType::FriendsRequests, 7);
    player.Steps(5);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("7")));
    player.Steps(900);
    EXPECT_THAT(player.VisibleTexts(), Contains("7"));
}

TEST_F(NewPlayerTest, TheMenuStaysOpenUntilItLeadsSomewhere)
{
    ASSERT_TRUE(player.Press("menu"));
    player.Steps(30);
    // The door is closed to this player, so the press brings a hint and the menu stays. "PIECES"
    // does lead to a window, and there the menu closes.
    ASSERT_TRUE(player.Press("DOOR"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains(HasSubstr("Opens at")));
    EXPECT_TRUE(Get<WindowsManager>().IsOpened(WindowId::MenuPopup));
    ASSERT_TRUE(player.Press("PIECES"));
    EXPECT_FALSE(Get<WindowsManager>().IsOpened(WindowId::MenuPopup));
}

TEST_F(LobbyTest, WhatIsShownWhileItSlidesOutComesBack)
{
    lobby->ShowAll(false);
    // Ten steps are not enough for the buttons to slide out, so they are called back on their way.
    player.Steps(10);
    lobby->ShowAll(true);
    player.Steps(60);
    EXPECT_TRUE(player.Press("DOOR"));
    // The door has opened a window, which has to go before the menu button is tried.
    Get<WindowsManager>().CloseAll();
    player.Steps(20);
    EXPECT_TRUE(player.Press("menu"));
}

TEST_F(LobbyTest, NothingCanBeTouchedUntilTheLastLockIsOver)
{
    // The two locks overlap. At 0.7 seconds the shorter one is over and the longer one still
    // holds, and at 1.2 seconds both are over.
    Get<ActionManager>().AddAction<LockUIAction>(0.5);
    Get<ActionManager>().AddAction<LockUIAction>(1);
    Seconds(0.7);
    states->SwitchToState(GameState::Idle); // the interface stays locked although it is the player's turn
    player.Press("menu");
    // The result of the press is left aside, as the number of open windows tells whether it had an
    // effect.
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
    Seconds(0.5);
    player.Press("menu");
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 1);
}

TEST_F(LobbyTest, TheHudCanLieOverTheWindows)
{
    auto layer = Get<UILayers>().GetLayer(UILayer::WINDOWS).GetCanvas();
    // The image is larger than the screen and lies in the layer of the windows, so it catches the
    // taps meant for the lobby.
    RectOf(*SceneObject::Create("window", layer->Object())->Add<Image>())->SetSize(Vec2(5000));
    EXPECT_FALSE(player.Press("menu"));
    // The first flag alone does not let the finger through to the buttons. That takes the second
    // one as well.
    lobby->gameHud->SetOverWindows(true, false);
    EXPECT_FALSE(player.Press("menu"));
    lobby->gameHud->SetOverWindows(true, true);
    EXPECT_TRUE(player.Press("menu"));
}

TEST_F(LobbyTest, FeaturesPutButtonsBesideTheBoard)
{
    auto& items = Get<HudItemsManager>();
    int32_t taps = 0;
    bool isOver = false;
    // Runs again at a refill and reads `isOver` anew, so "B" can drop out later while the other
    // two are offered again.
    items.FILL.Add(&context, [&](HudItems& items) {
        items.Add<TestButton>(HudSide::Left, HudItemInfo{.Priority = 2, .Key = "A"}, taps);
        if (!isOver)
            items.Add<TestButton>(HudSide::Left, HudItemInfo{.Priority = 0, .Key = "B"}, taps);
        items.Add<TestButton>(HudSide::Left, HudItemInfo{.Priority = 2, .Key = "C"}, taps);
    });
    auto names = [&] {
        std::vector<std::string> found;
        for (const auto& item : lobby->leftItems->Object()->FindAllBelow<HudItemView>(true))
            found.push_back(item->words->GetText());
        return found;
    };
    EXPECT_THAT(names(), IsEmpty());
    states->SwitchToState(GameState::Show);
    Seconds(3);
    EXPECT_THAT(names(), ElementsAre("B", "C", "A")); // by priority, and the newest first
    // The second button is "C". Its view is kept here to see whether it outlives the refill.
    Ref<Component> stays = lobby->leftItems->Object()->FindAllBelow<HudItemView>()[1];

    ASSERT_TRUE(player.Press("B"));
    states->SwitchToState(GameState::Turn);
    // In this state the button can still be hit, but its click is not passed on, so the counter
    // stays at 1.
    ASSERT_TRUE(player.Press("B"));
    EXPECT_EQ(taps, 1);

    isOver = true;
    items.Refill();
    Seconds(0.5);
    EXPECT_THAT(names(), ElementsAre("C", "A"));
    // The refill has taken "B" away and left the view of "C" alone instead of building it anew.
    EXPECT_TRUE(stays);
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    Seconds(0.1);
    EXPECT_THAT(names(), IsEmpty());
}

TEST_F(LobbyTest, AButtonGoesWhenItsTimeIsOver)
{
    struct Countdown : HudItem {
        Countdown() : HudItem({}) {}
        // The time is counted from the moment of binding: after 2 of the 7 seconds "5s" is left,
        // and after 8 the button has removed itself.
        void Bind() override { ShowTimeUntil(_clock->GetCurrentUnixTimeInt() + 7); }
        void OnClick() override {}
        Inject<INtpTimer> _clock{this};
    };
    Get<HudItemsManager>().FILL.Add(&context, [](HudItems& items) { items.Add<Countdown>(HudSide::Left); });
    states->SwitchToState(GameState::Show);
    Seconds(2);
    EXPECT_THAT(player.VisibleTexts(), Contains("5s"));
    Seconds(6);
    EXPECT_FALSE(lobby->leftItems->Object()->FindBelow<HudItemView>());
}

TEST_F(LobbyTest, MoreThanThreeButtonsWaitBehindAnArrow)
{
    int32_t taps = 0;
    Get<HudItemsManager>().FILL.Add(&context, [&](HudItems& items) {
        for (int32_t i = 0; i < 5; ++i)
            items.Add<TestButton>(
                HudSide::Right, HudItemInfo{.Priority = i, .Key = fmt::format("key {}", i)}, taps);
    });
    states->SwitchToState(GameState::Show);
    Seconds(3);
    // Three buttons fit on the first page, so keys 0 to 2 can be reached and key 4 lies further
    // down.
    EXPECT_TRUE(player.Press("key 2"));
    EXPECT_FALSE(player.Press("key 4"));
    for (int32_t page = 0; page < 2; ++page) { // the pages between hold buttons of the game itself
        float before = lobby->rightItems->list->Position().y;
        ASSERT_TRUE(player.Press("arrow"));
        player.Steps(10);
        EXPECT_GT(lobby->rightItems->list->Position().y, before + 0.1f); // it goes on without a halt
        player.Steps(30);
    }
    EXPECT_TRUE(player.Press("key 4"));
    EXPECT_FALSE(player.Press("key 0"));
    // The list is at its end, so the arrow now leads back to the first page.
    ASSERT_TRUE(player.Press("arrow"));
    player.Steps(40);
    EXPECT_TRUE(player.Press("key 0"));
}

TEST_F(LobbyTest, TheArrowReachesEachButtonBesideAGoldenOne)
{
    int32_t taps = 0;
    Get<HudItemsManager>().FILL.Add(&context, [&](HudItems& items) {
        // Keys 0 and 4 are ready.
        for (int32_t i = 0; i < 7; ++i) // the first prize is golden, the other one lies on a later page
            items.Add<TestButton>(HudSide::Right, HudItemInfo{.Priority = i, .Key = fmt::format("key {}", i)},
                taps, i == 0 || i == 4);
    });
    states->SwitchToState(GameState::Show);
    Seconds(3);
    // The prize on key 4 is out of view, so the arrow has to announce it.
    EXPECT_TRUE(lobby->rightItems->hiddenPrizes->Object()->IsActive());

    // A button may be in view on more than one page, and the set counts it once.
    std::set<int32_t> reached;
    // Goes on from page to page until the arrow has led back to the top, where the position is 0
    // again.
    do {
        for (int32_t i = 0; i < 7; ++i) {
            if (player.Press(fmt::format("key {}", i)))
                reached.insert(i);
        }
        ASSERT_TRUE(player.Press("arrow"));
        player.Steps(40);
    } while (lobby->rightItems->list->Position().y > 0);
    EXPECT_EQ(reached.size(), 7);
}

TEST_F(LobbyTest, OnlyTheFirstPrizeIsGolden)
{
    auto& items = Get<HudItemsManager>();
    int32_t taps = 0;
    std::vector<int32_t> ready{4, 1, 3};
    // `ready` is captured by reference, so erasing a number and refilling takes that button away.
    // Even priorities go to one side and odd ones to the other, which lets the buttons compete
    // across both sides.
    items.FILL.Add(&context, [&](HudItems& items) {
        for (int32_t priority : ready)
            items.Add<TestButton>(HudSide(priority % 2),
                HudItemInfo{.Priority = priority, .Key = std::to_string(priority)}, taps, true);
    });
    // Gathers the words of the buttons whose rays are shown, so two golden buttons would give two
    // words.
    auto golden = [&] {
        std::string found;
        for (const auto& button : lobby->Object()->FindAllBelow<LobbyButtonView>(true))
            found += button->rays->Object()->IsActive() ? button->Object()->FindBelow<Text>()->GetText() + " "
                                                        : "";
        return found;
    };
    // Makes the build button golden as long as no button beside the board has a prize. Those come
    // first, the lowest priority ahead: 1, then 3 when 1 is gone, then "BUILD" again when none is
    // left.
    Get<GameBubbleNotificationManager>().SetNotificationState(BubbleNotificationType::CityUpgrade, 2);
    EXPECT_EQ(golden(), "BUILD ");
    states->SwitchToState(GameState::Show);
    player.Steps();
    EXPECT_EQ(golden(), "1 ");
    std::erase(ready, 1);
    items.Refill();
    Seconds(0.5);
    EXPECT_EQ(golden(), "3 ");
    ready.clear();
    items.Refill();
    Seconds(0.5);
    EXPECT_EQ(golden(), "BUILD ");
}

TEST_F(LobbyTest, WhatThePlayerHasNotUnlockedIsPaleOrAbsent)
{
    int32_t taps = 0;
    Get<HudItemsManager>().FILL.Add(&context, [&](HudItems& items) {
        items.Add<TestButton>(
            HudSide::Left, HudItemInfo{.Feature = FeatureType::AutoPlay, .Key = "prize"}, taps);
    });
    // Puts the player back to an empty experience state. The storage and the game states are then
    // run through again, so that the lobby is built for a beginner.
    Get<IStateKeeper<Profile::ProfileExperienceState>>().SetState({});
    Get<GameStorageManager>().Begin();
    for (GameState state : {GameState::Init, GameState::Show})
        states->SwitchToState(state);
    Seconds(3);
    for (const char* words : {"DOOR", "BET", "prize"})
        EXPECT_THAT(player.VisibleTexts(), Not(Contains(words)));
    Ref<MenuButtonView> door = lobby->Object()->FindBelow<MenuButtonView>();
    // The button does not show its name while it is closed, so `Press` could not find it by its
    // words. It is tapped at its place instead.
    player.Tap(UiToScreen(door->GetTransform()->Position()));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("Opens at 5\u00a0👑"));

    // Nine upgrades are more than enough for the door, which asks for 5, and the other two buttons
    // open as well.
    for (int32_t i = 0; i < 9; ++i)
        Get<GamePlayManager>().ClientEvents.CITY_UPGRADE.Invoke({});
    Get<WindowsManager>().CloseAll();
    Seconds(0.5);
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"DOOR", "BET", "prize"}));
}

TEST_F(LobbyTest, ANewPlayerMeetsOneThingAfterAnother)
{
    int32_t taps = 0;
    Get<HudItemsManager>().FILL.Add(&context, [&](HudItems& items) {
        // The button that names no tutorial is held back until `NewDistrict` is over, as the door
        // is. The one that names `Main` is there from the beginning.
        items.Add<TestButton>(HudSide::Left, HudItemInfo{.Key = "prize"}, taps);
        items.Add<TestButton>(HudSide::Left, HudItemInfo{.After = TutorialType::Main, .Key = "first"}, taps);
    });
    auto& tutorials = Get<TutorialManager>();
    tutorials.Save(TutorialType::NewDistrict, 0);
    for (GameState state : {GameState::Init, GameState::Show})
        states->SwitchToState(state);
    Seconds(3);
    EXPECT_THAT(player.VisibleTexts(), Contains("first"));
    for (const char* words : {"DOOR", "prize"})
        EXPECT_THAT(player.VisibleTexts(), Not(Contains(words)));

    // The progress is saved before the event is sent, so that whoever looks it up on hearing the
    // event finds the tutorial finished.
    tutorials.Save(TutorialType::NewDistrict, 1);
    tutorials.TUTORIAL_FINISHED.Invoke(TutorialType::NewDistrict);
    Seconds(1);
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"DOOR", "prize", "first"}));
}

TEST_F(LobbyTest, WhatFliesFromACellBeginsWhereItIsSeen)
{
    const Ref<Transform>& cell = view->cells[4]->GetTransform();
    // The cell is a thing of the board, seen through the board's camera, while flying pieces live
    // on the canvas. Both ways to the screen must meet within one pixel.
    Vec2 seen = view->camera->Object()->Get<Camera>()->WorldToScreen(cell->Position());
    EXPECT_LT(distance(UiToScreen(PlaceOnCanvas(*cell)), seen), 1);
}

TEST_F(LobbyTest, RewardsFlyToTheirCounter)
{
    int finished = 0;
    auto pieces = [&] { return Get<UILayers>().GetLayer(UILayer::HUD).Count(); };
    // The layer holds other things too, so the pieces are counted against what was there before.
    int32_t others = pieces();
    // The amount is beyond the range of a 32-bit integer. It is shown by 55 pieces, which are
    // there as soon as the action is added.
    Get<ActionManager>().AddAction<FlyRewardsAction>(RewardFlight{.Amount = 3'000'000'000,
        .Type = ItemType::Money,
        .Start = lobby->playButton->GetTransform(),
        .OnFinish = [&] { ++finished; }});
    EXPECT_EQ(pieces(), others + 55);
    player.Steps(300);
    EXPECT_EQ(pieces(), others);
    // The end is told once for the whole flight, not once for a piece.
    EXPECT_EQ(finished, 1);

    Get<ActionManager>().AddAction<FlyRewardsAction>(
        RewardFlight{.Amount = 5, .Type = ItemType::Dice, .OnFinish = [&] { ++finished; }});
    EXPECT_EQ(pieces(), others); // without a place to start from nothing can fly
    // The callback still comes, and at once, so whoever waits for the rewards is not left waiting.
    EXPECT_EQ(finished, 2);
}

TEST_F(LobbyTest, WhatWasCollectedTellsHowMuchItIsAndFlies)
{
    Get<ActionManager>().AddAction<CollectAction>(CollectedItem{.Picture = "icon_event",
        .Amount = 12,
        .BoostedAmount = 24,
        .Start = view->token->GetTransform(),
        .End = lobby->topCenter,
        .Pieces = 3});
    // The plain amount is seen first, and 0.8 seconds later the boosted one has taken its place.
    Seconds(0.6);
    EXPECT_THAT(player.VisibleTexts(), Contains("12"));
    Seconds(0.8);
    EXPECT_THAT(player.VisibleTexts(), Contains("24"));
    Seconds(4);
    // Nothing of the show is left behind in its layer.
    EXPECT_EQ(Get<UILayers>().GetLayer(UILayer::POPUP).Count(), 0);
}

TEST_F(LobbyTest, AnAttackIsToldOnceTheBoardIsSeen)
{
    auto count = [&] { return Get<UILayers>().GetLayer(UILayer::NOTIFICATION).Count(); };
    int32_t before = count();
    // Outside the board's states the message is held back, and the same record is told when the
    // game becomes idle.
    states->SwitchToState(GameState::None);
    Profile::ShutDownJournalRecordDto attack;
    attack.OpponentId = 7;
    Get<GameJournalManager>().ProcessRecord(attack);
    player.Steps(1);
    EXPECT_EQ(count(), before);
    states->SwitchToState(GameState::Idle);
    player.Steps(1);
    EXPECT_EQ(count(), before + 1);

}
