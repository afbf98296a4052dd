/*
 * Plays the lobby as a player would: texts are read from the screen, buttons are pressed by
 * caption or name, and time passes only through player.Steps and Seconds. Most tests change one
 * thing, let the animations run, and then compare what is visible with the game state, the opened
 * windows or the objects in a UI layer. The waits matter, because buttons slide, counters run and
 * locks expire over several frames.
 */
#include "engine/platform/Input.h"
#include "game/BoardFixture.h"
#include "game/items/InventoryManager.h"
#include "game/journal/GameJournalManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/lobby/LockUIAction.h"
#include "game/rewards/CollectAction.h"
#include "game/rewards/FlyRewardsAction.h"

using namespace Game;
using testing::Contains, testing::ElementsAre, testing::IsEmpty, testing::Not;

namespace {

using LobbyTest = BoardFixture;

}

TEST_F(LobbyTest, ThePlayerThrowsAndRaisesTheBetByTouchAlone)
{
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("50/50"));
    ASSERT_TRUE(player.Press("BET"));
    player.Steps(40);
    EXPECT_THAT(player.VisibleTexts(), Contains("×2"));

    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(60);
    // The raised bet of ×2 costs two dice, so 50 become 48.
    EXPECT_THAT(player.VisibleTexts(), Contains("48/50"));
    EXPECT_EQ(states->Current(), GameState::Turn);
}

TEST_F(LobbyTest, WithoutDiceThePlayerHearsWhyNothingHappens)
{
    // Takes all 50 dice of a new game, so that neither a higher bet nor a throw can be paid.
    Get<GameDiceProgressManager>().AddDices(-50);
    ASSERT_TRUE(player.Press("BET"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("MAX"));
    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("Out of dice! New ones are on their way."));
    // The refused throw must not have started a turn.
    EXPECT_EQ(states->Current(), GameState::Idle);
}

TEST_F(LobbyTest, CountersFollowWhatThePlayerHas)
{
    // A new game already holds 10,000, which makes 1,224,567 + 10,000 = 1,234,567.
    Get<InventoryManager>().AddItem(MoneyItem(), 1'224'567);
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("1,234,567"));
}

TEST_F(LobbyTest, AButtonLeadsToItsWindowOnceThereIsOne)
{
    ASSERT_TRUE(player.Press("TASKS"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("Coming soon!"));
    // The button of a window that doesn't exist answers with a hint and opens nothing.
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
}

TEST_F(LobbyTest, TheHeldButtonThrowsByItselfUntilSomethingIsTapped)
{
    auto& button = Get<GamePlayButtonManager>();
    // The touch is injected by hand because it has to stay down for many frames. Input expects
    // screen coordinates, hence the conversion from the UI.
    Vec2 finger = UiToScreen(lobby->playButton->button->GetTransform()->Position());
    Input::InjectTouch(0, TouchPhase::Began, finger);
    player.Steps(70);
    Input::InjectTouch(0, TouchPhase::Ended, finger);
    player.Steps(20);
    // Lifting the finger doesn't end the automatic throws.
    ASSERT_EQ(button.CurrentState(), PlayButtonState::Auto);
    EXPECT_THAT(player.VisibleTexts(), Contains("STOP"));

    // The tap is spent on stopping the automatic throws and doesn't reach the button below, so the
    // hint of "TASKS" stays away.
    ASSERT_TRUE(player.Press("TASKS"));
    player.Steps(20);
    EXPECT_EQ(button.CurrentState(), PlayButtonState::Pressed);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("Coming soon!")));
}

TEST_F(LobbyTest, NewsIsToldWhenTheThrowHasBeenSeen)
{
    SkipGames();
    ASSERT_TRUE(player.Press("ROLL"));
    // The count arrives in the middle of a throw. It has to be kept back, still unseen after 5
    // steps, and appear once the throw is over.
    Get<GameBubbleNotificationManager>().SetNotificationState(BubbleNotificationType::CardSafe, 7);
    player.Steps(5);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("7")));
    player.Steps(900);
    EXPECT_THAT(player.VisibleTexts(), Contains("7"));
}

TEST_F(LobbyTest, TheMenuStaysOpenUntilItLeadsSomewhere)
{
    ASSERT_TRUE(player.Press("menu"));
    player.Steps(30);
    ASSERT_TRUE(player.Press("MAP"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("Coming soon!"));
    // A press that only brings a hint has opened no other window, so there is no reason for the
    // menu to close.
    EXPECT_TRUE(Get<WindowsManager>().IsOpened(WindowId::MenuPopup));
}

TEST_F(LobbyTest, WhatIsShownWhileItSlidesOutComesBack)
{
    lobby->ShowAll(false);
    // Ten steps leave the buttons still sliding out. The later call has to win, or the end of the
    // first slide would hide what was just brought back.
    player.Steps(10);
    lobby->ShowAll(true);
    player.Steps(60);
    EXPECT_TRUE(player.Press("TASKS"));
    EXPECT_TRUE(player.Press("menu"));
}

TEST_F(LobbyTest, NothingCanBeTouchedUntilTheLastLockIsOver)
{
    // The locks overlap: at 0.7 s the first is over but the second still holds, and at 1.2 s both
    // are gone. Entering the Idle state in between must not lift the remaining one.
    Get<ActionManager>().AddAction<LockUIAction>(0.5);
    Get<ActionManager>().AddAction<LockUIAction>(1);
    Seconds(0.7);
    states->SwitchToState(GameState::Idle); // the player's turn, but not yet
    player.Press("menu");
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
    Seconds(0.5);
    player.Press("menu");
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 1);
}

TEST_F(LobbyTest, TheHudCanLieOverTheWindows)
{
    auto layer = Get<UILayers>().GetLayer(UILayer::WINDOWS).GetCanvas();
    // An image of 5000 units covers the whole screen in the windows' layer and catches the taps
    // meant for the HUD.
    RectOf(*SceneObject::Create("window", layer->Object())->Add<Image>())->SetSize(Vec2(5000));
    EXPECT_FALSE(player.Press("menu"));
    // The first argument only raises the HUD above the windows; it takes the second one as well
    // for the HUD to be touched there.
    lobby->gameHud->SetOverWindows(true, false);
    EXPECT_FALSE(player.Press("menu"));
    lobby->gameHud->SetOverWindows(true, true);
    EXPECT_TRUE(player.Press("menu"));
}

TEST_F(LobbyTest, FeaturesPutButtonsBesideTheBoardWheneverItIsShown)
{
    Ref<HudItemsContainerView> column = lobby->rightHudItems;
    auto add = [&](const char* name, int32_t priority) {
        return column->AddItem<BaseHudItemView>(
            "HudItem", priority, [=](BaseHudItemView& item) { item.timer->SetText(name); });
    };
    // Assigned anew at every fill, so it refers to the "B" that is in the column now and not to
    // one from an earlier fill.
    Ref<BaseHudItemView> second;
    column->FILL.Add(column, [&] {
        add("A", 2);
        second = add("B", 0);
        add("C", 2);
    });
    auto names = [&] {
        std::vector<std::string> found;
        for (const auto& item : column->Object()->FindAllBelow<BaseHudItemView>(true))
            found.push_back(item->timer->GetText());
        return found;
    };
    states->SwitchToState(GameState::Show);
    // Entering Show again fills the column again, which must replace the three items and not
    // double them.
    states->SwitchToState(GameState::Show);
    Seconds(1);
    EXPECT_THAT(names(), ElementsAre("B", "C", "A")); // by priority, and the newest first

    column->DeleteItem(second);
    // A removed item needs a moment to leave the column.
    Seconds(0.5);
    EXPECT_THAT(names(), ElementsAre("C", "A"));
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    Seconds(0.1);
    EXPECT_THAT(names(), IsEmpty());
}

TEST_F(LobbyTest, WhatFliesFromACellBeginsWhereItIsSeen)
{
    const Ref<Transform>& cell = view->cells[4]->GetTransform();
    // The cell is seen through the board's camera, the flying picture through the canvas. Both
    // ways have to lead to the same screen point, within one pixel.
    Vec2 seen = view->camera->Object()->Get<Camera>()->WorldToScreen(cell->Position());
    EXPECT_LT(distance(UiToScreen(PlaceOnCanvas(*cell)), seen), 1);
}

TEST_F(LobbyTest, RewardsFlyToTheirCounter)
{
    int finished = 0;
    // The amount is beyond 32 bits, and the number of flying pieces doesn't grow with it: 55 are
    // made for three billion. OnFinish is called once for the whole flight, not once for each
    // piece.
    Get<ActionManager>().AddAction<FlyRewardsAction>(RewardFlight{.Amount = 3'000'000'000,
        .Type = ItemType::Money,
        .Start = lobby->playButton->GetTransform(),
        .OnFinish = [&] { ++finished; }});
    auto pieces = [&] { return Get<UILayers>().GetLayer(UILayer::POPUP).Count(); };
    EXPECT_EQ(pieces(), 55);
    player.Steps(300);
    EXPECT_EQ(pieces(), 0);
    EXPECT_EQ(finished, 1);

    // Without a start there is nothing to fly, but OnFinish is still called, at once, so whoever
    // waits for it isn't stuck.
    Get<ActionManager>().AddAction<FlyRewardsAction>(
        RewardFlight{.Amount = 5, .Type = ItemType::Dice, .OnFinish = [&] { ++finished; }});
    EXPECT_EQ(pieces(), 0); // nobody said from where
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
    // The plain amount is seen first, at 0.6 s, and the boosted one has taken its place by 1.4 s.
    // By 5.4 s all pieces must have left the layer.
    Seconds(0.6);
    EXPECT_THAT(player.VisibleTexts(), Contains("12"));
    Seconds(0.8);
    EXPECT_THAT(player.VisibleTexts(), Contains("24"));
    Seconds(4);
    EXPECT_EQ(Get<UILayers>().GetLayer(UILayer::POPUP).Count(), 0);
}

TEST_F(LobbyTest, AnAttackIsToldOnceTheBoardIsSeen)
{
    auto count = [&] { return Get<UILayers>().GetLayer(UILayer::NOTIFICATION).Count(); };
    // The layer may already hold objects, so the test compares with this count instead of zero.
    int32_t before = count();
    states->SwitchToState(GameState::None);
    Profile::ShutDownJournalRecordDto attack;
    attack.OpponentId = 7;
    Get<GameJournalManager>().ProcessRecord(attack);
    // The record is accepted outside the board's states but shown only when the board comes back.
    EXPECT_EQ(count(), before);
    states->SwitchToState(GameState::Idle);
    EXPECT_EQ(count(), before + 1);
}
