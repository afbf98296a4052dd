/*
 * Checks how queued windows are picked, ordered, shown one after another and remembered across
 * restarts. The fixtures for the first three parts differ in the JSON settings they hand to
 * QueueTest, which registers small windows, announces them to the queue and writes down the name
 * of each window that opens. The tests then ask for the order, fire triggers, close windows or
 * change the game state, and compare the result with the settings. The history tests at the end do
 * without that fixture and move the clock of a bare game context themselves.
 */
#include "features/FeatureFixture.h"
#include "features/gifts/GameGiftManager.h"
#include "features/tutorial/TutorialManager.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/queue/QueueHistory.h"
#include "game/queue/ShowWindowsQueueForTriggerAction.h"
#include "game/queue/WindowsQueueAggregator.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/CollectAction.h"
#include "sdk/gameservices/GameServicesTest.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowMediator.h"

using namespace Game;

namespace {

using Trigger = QueueTriggerType;

// A window that has nothing but its name.
template <WindowName name> struct SmallData : WindowData<name> {};
template <WindowName name> struct SmallView : Component {};
template <WindowName name> struct SmallMediator : WindowMediator<SmallView<name>, SmallData<name>> {
    void Bind() override {}
};

// Four windows, which open when and as often as the queue's settings say.
struct QueueTest : FeatureFixture {
    explicit QueueTest(const char* settings) : FeatureFixture(settings)
    {
        // Names are added in the order in which the windows open, each with a space behind it, so
        // the expected stories end with a space, too.
        windows.OPEN.Add(&context, [this](WindowId id, const AnyWindowData&) { story += NameOf(id) + " "; });
        Announce<"MapWindow", "RateUsWindow", "ShopWindow", "CalendarWindow">();
    }

    // Both folds go through the names from left to right. All the windows are registered before
    // the first is announced.
    template <WindowName... names> void Announce()
    {
        (Get<ModuleManager>().AddWindow<SmallMediator<names>>(), ...);
        for (int32_t times = 0; times < 2; ++times) // the same news is told once
            (queue.FireOpenWindow(SmallData<names>()), ...);
    }

    // Reading the story empties it, so each expectation covers just what has opened since the last
    // one.
    std::string Story() { return std::exchange(story, {}); }

    std::string story;
    // Both references are bound after the base fixture has been built and before the constructor's
    // body, which already uses them.
    WindowsQueueManager& queue = Get<WindowsQueueManager>();
    WindowsManager& windows = Get<WindowsManager>();
};

// Shows no windows but asks the aggregator for them. The settings also hold a null group, a window
// and a trigger that the expected lists pass over as if they weren't there.
struct QueueOrderTest : QueueTest {
    QueueOrderTest()
        : QueueTest(R"({"Groups":[null,
            {"Key":"late","Triggers":[{"Trigger":"Board","Priority":5}],"Windows":[{"Window":"ShopWindow"}]},
            {"Key":"early","Triggers":[{"Trigger":"Board","Priority":9}],"Windows":[
                {"Window":"MapWindow","Priority":1}, {"Window":"NoWindow","Priority":7},
                {"Window":"RateUsWindow","Priority":3}, {"Window":"CalendarWindow","Priority":3}]},
            {"Key":"turns","Triggers":[{"Trigger":"NoMoney","Limit":1},{"Trigger":"ThrowSoft"},{"Trigger":"NoTrigger"}],
                "UseTurnabout":true,
                "Windows":[{"Window":"MapWindow","Priority":2},{"Window":"ShopWindow","Priority":1}]},
            {"Key":"filler","Triggers":[{"Trigger":"NoDice"}],"Windows":[
                {"Window":"GiftLetterWindow"}, {"Window":"ShopWindow","AddIfQueueIsEmpty":true},
                {"Window":"MapWindow"}]}]})")
    {}

    // Collects the windows of a trigger and lets UseTurns change the list in place. Asking is not
    // without effect: a group with UseTurnabout moves on with each call.
    std::string WindowsFor(Trigger trigger)
    {
        std::string names;
        // This list hides the fixture's WindowsManager of the same name.
        auto windows = Get<WindowsQueueAggregator>().CollectWindows(trigger);
        Get<WindowsQueueAggregator>().UseTurns(windows);
        for (const WindowInfo& info : windows)
            names += NameOf(info.WindowData.Id()) + " ";
        return names;
    }
};

}

TEST_F(QueueOrderTest, IsWhatTheDesignersSay)
{
    // The group whose trigger has priority 9 goes before the one with 5. Within a group the higher
    // window priority goes first, here 3, 3 and 1, and the two windows with 3 keep the order of
    // the settings. NoWindow would lead with its 7 but is left out.
    EXPECT_EQ(WindowsFor(Trigger::Board), "RateUsWindow CalendarWindow MapWindow ShopWindow ");
    // The limit of 1 leaves one window for each call, and the two of the group alternate.
    // MapWindow begins because its priority is 2 and that of ShopWindow 1.
    for (const char* next : {"MapWindow ", "ShopWindow ", "MapWindow "})
        EXPECT_EQ(WindowsFor(Trigger::NoMoney), next);
    // ThrowSoft belongs to the same group and goes on where NoMoney stopped: MapWindow had the
    // last turn, so ShopWindow leads now. This trigger has no limit, so both windows are
    // collected.
    for (WindowId next : {WindowId::ShopWindow, WindowId::MapWindow, WindowId::ShopWindow}) {
        auto windows = Get<WindowsQueueAggregator>().CollectWindows(Trigger::ThrowSoft);
        ASSERT_EQ(windows.size(), 2);
        // Passing on just the first window uses up the turn of that one alone, and the other leads
        // next time.
        Get<WindowsQueueAggregator>().UseTurns({windows.data(), 1});
        EXPECT_EQ(windows[0].WindowData.Id(), next);
    }
    EXPECT_EQ(WindowsFor(Trigger::Login), "");
}

TEST_F(QueueOrderTest, AnErrorInOneWindowKeepsNoOtherAway)
{
    // ShopWindow stays out of both lists, since AddIfQueueIsEmpty lets it in only when there is
    // nothing else. In the second list MapWindow is reason enough, although it comes later in the
    // settings.
    EXPECT_EQ(WindowsFor(Trigger::NoDice), "GiftLetterWindow MapWindow ");
    // Without the gift manager GiftLetterWindow drops out, but MapWindow behind it has to arrive
    // all the same.
    context.GetInjector().Unmap(typeId<GameGiftManager>);
    EXPECT_EQ(WindowsFor(Trigger::NoDice), "MapWindow ");
}

namespace {

// Here the windows really open. On the board they come by priority: MapWindow with 3, RateUsWindow
// with 2, then CalendarWindow, which names none.
struct QueueShowTest : QueueTest {
    QueueShowTest()
        : QueueTest(R"({"ThrowSoftWaitTime":1,"Groups":[
            {"Key":"back","Triggers":[{"Trigger":"Board"}],"Windows":[
                {"Window":"MapWindow","Priority":3},
                {"Window":"RateUsWindow","Priority":2,"QueueBreakerTrigger":"Buy"},
                {"Window":"CalendarWindow"}]},
            {"Key":"help","Triggers":[{"Trigger":"NoDice"}],"Windows":[
                {"Window":"MapWindow"},{"Window":"RateUsWindow"},{"Window":"CalendarWindow"}]},
            {"Key":"thrown","Triggers":[{"Trigger":"ThrowHard","Limit":1},{"Trigger":"ThrowSoft"}],"Windows":[
                {"Window":"MapWindow","Priority":1,"QueueBreakerTrigger":"Show"},
                {"Window":"CalendarWindow"}]}]})")
    {}
};

}

TEST_F(QueueShowTest, WindowsFollowEachOtherWhenThePlayerIsBackOnTheBoard)
{
    windows.Open(SmallData<"ShopWindow">());
    // The test fires no trigger here: closing the shop on the board is enough to start the group
    // of the Board trigger.
    windows.Close(WindowId::ShopWindow);
    EXPECT_EQ(Story(), "ShopWindow MapWindow ");
    windows.Close(WindowId::MapWindow);
    EXPECT_EQ(Story(), "RateUsWindow ");
    EXPECT_TRUE(queue.HaveActiveShowingQueue());
    // RateUsWindow names Buy as its breaker. A purchase while it is open ends the queue, so
    // CalendarWindow doesn't follow.
    queue.HandlePurchase();
    windows.Close(WindowId::RateUsWindow);
    EXPECT_EQ(Story(), "");
    EXPECT_FALSE(queue.HaveActiveShowingQueue());

    // In the middle of a turn, closing the same window starts nothing.
    states->SwitchToState(GameState::Turn);
    windows.Open(SmallData<"ShopWindow">());
    windows.Close(WindowId::ShopWindow);
    EXPECT_EQ(Story(), "ShopWindow ");
}

TEST_F(QueueShowTest, WhoGetsDiceOnTheWayNeedsNoMoreHelp)
{
    auto& dices = Get<GameDiceProgressManager>();
    // Taking away just what he has brings the dice to zero, whatever he started with.
    dices.AddDices(-dices.Amount());
    queue.FireQueueTrigger(Trigger::NoDice);
    windows.Close(WindowId::MapWindow);
    EXPECT_EQ(Story(), "MapWindow RateUsWindow ");
    // With new dice the reason for the help is gone. The open window stays, but CalendarWindow
    // doesn't come after it.
    dices.AddDices(10);
    windows.Close(WindowId::RateUsWindow);
    EXPECT_EQ(Story(), "");
}

TEST_F(QueueShowTest, AfterAThrowTheyEndAutoPlayAndWaitForTheGamesOfTheBoard)
{
    SkipGames();
    // QueueTest added its listener earlier, so the name is written first and these notes follow
    // the window they belong to.
    windows.OPEN.Add(&context, [this](WindowId, const AnyWindowData&) {
        story += Get<PlayerModel>().IsAuto() ? "(auto) " : "";
        story += states->Current() == GameState::Idle ? "(idle) " : "";
    });
    Get<GamePlayButtonManager>().Press();
    // Holding the button this long turns auto play on. Without the assertion below, the test could
    // pass without there having been any auto play to end.
    Seconds(1.1);
    ASSERT_TRUE(Get<PlayerModel>().IsAuto());
    Get<GamePlayButtonManager>().Release();
    Seconds(10);
    // MapWindow has no note behind it, so auto play was already off and the state not yet idle
    // when it opened. CalendarWindow came in the idle state.
    EXPECT_THAT(Story(), testing::EndsWith("MapWindow CalendarWindow (idle) "));
    // A single throw in ten seconds means that auto play didn't go on behind the windows.
    EXPECT_EQ(Get<GamePlayManager>().Game().GetLiveState().ThrowsCount, 1);
}

TEST_F(QueueShowTest, WhatWasFoundOnTheBoardArrivesFirst)
{
    // The flying shield is added to the actions before the trigger is fired, so the windows have
    // to wait until it has landed.
    Get<ActionManager>().AddAction<CollectAction>(CollectedItem{.Picture = "icon_shield",
        .Start = lobby->playButton->GetTransform(),
        .End = lobby->gameHud->shields->GetTransform()});
    queue.FireQueueTrigger(Trigger::Board);
    lobby->playButton->button->PRESSED.Invoke();
    EXPECT_EQ(states->Current(), GameState::Idle); // the throw waits until the windows have been shown
    EXPECT_EQ(Story(), "");
    Seconds(3);
    EXPECT_EQ(Story(), "MapWindow ");
}

TEST_F(QueueShowTest, WhatEndsBeforeItsTurnDoesNotCome)
{
    int64_t now = Get<INtpTimer>().GetCurrentUnixTimeInt();
    // The ends are Unix times in seconds. RateUsWindow stays open for ten seconds, by which time
    // MapWindow (now + 5) is over and CalendarWindow (now + 60) is not. So the end has to be
    // checked when a window's turn comes, not just when the list is made.
    Get<ActionManager>().AddAction<ShowWindowsQueueForTriggerAction>(std::vector<WindowInfo>{
        {.WindowData = SmallData<"RateUsWindow">()}, {.WindowData = SmallData<"MapWindow">(), .End = now + 5},
        {.WindowData = SmallData<"CalendarWindow">(), .End = now + 60}});
    Seconds(10);
    windows.Close(WindowId::RateUsWindow);
    EXPECT_EQ(Story(), "RateUsWindow CalendarWindow ");
}

TEST_F(QueueShowTest, TheyWaitOnceForTheEndOfATutorial)
{
    context.Get<TutorialManager>()->Save(TutorialType::Multiplier, 0);
    states->SwitchToState(GameState::Idle);
    queue.FireQueueTrigger(Trigger::ThrowHard);
    // The trigger is fired twice, yet MapWindow is told once and nothing follows when it is
    // closed.
    queue.FireQueueTrigger(Trigger::ThrowHard);
    states->Interlude(InterludeMoment::ThrowHard);
    states->Interlude(InterludeMoment::NoDice); // a second moment begins before the tutorial is over
    EXPECT_EQ(Story(), "");
    EXPECT_TRUE(player.Until([this] { return player.Press("BET"); }));
    player.Steps(1);
    EXPECT_EQ(Story(), "MapWindow ");
    windows.CloseAll();
    EXPECT_EQ(Story(), "");
}

TEST_F(QueueShowTest, NoneFollowsOnceTheLobbyIsLeft)
{
    using Level = SmallData<"ExperienceUpgradePopup">;
    // No group of the settings names this window. It reaches the queue through TryShowInQueue
    // alone.
    Get<ModuleManager>().AddWindow<SmallMediator<"ExperienceUpgradePopup">>();
    queue.FireQueueTrigger(Trigger::Board);
    EXPECT_EQ(Story(), "MapWindow ");
    // Three requests give one opening for now. The first shows at once, though the test hasn't
    // closed MapWindow, and the others wait.
    for (int32_t i = 0; i < 3; ++i)
        queue.TryShowInQueue(Level());
    EXPECT_EQ(Story(), "ExperienceUpgradePopup ");
    // Closing the popup brings the second request, which leaves the third for the check below.
    windows.Close(Level::Id());
    EXPECT_EQ(Story(), "ExperienceUpgradePopup ");

    // One request is still waiting when the lobby is left. Closing everything must not bring it up
    // over the error.
    Get<AppStateManager>().SwitchToState(AppState::ConnectionError);
    windows.CloseAll();
    EXPECT_EQ(Story(), "");
}

namespace {

// ThrowsBetween asks for two throws between one window and the next. Unlike in the other fixtures,
// the groups have no key.
struct QueuePaceTest : QueueTest {
    QueuePaceTest()
        : QueueTest(R"({"ThrowsBetween":2,"Groups":[
            {"Triggers":[{"Trigger":"Board"}],"Windows":[
                {"Window":"MapWindow","Priority":1},{"Window":"CalendarWindow"}]},
            {"Triggers":[{"Trigger":"NoDice"}],"Windows":[{"Window":"RateUsWindow"}]}]})")
    {}
};

}

TEST_F(QueuePaceTest, BetweenTwoWindowsThePlayerThrows)
{
    Get<GamePlayManager>().SetFastGame(true);
    states->SwitchToState(GameState::Idle);
    queue.FireQueueTrigger(Trigger::Board);
    windows.Close(WindowId::MapWindow);
    // Being idle again doesn't count as a throw, so CalendarWindow still waits.
    states->SwitchToState(GameState::Idle);
    EXPECT_EQ(Story(), "MapWindow ");
    // The first throw brings nothing. The second makes up the two that ThrowsBetween asks for, and
    // CalendarWindow opens.
    for (const char* next : {"", "CalendarWindow "}) {
        states->SwitchToState(GameState::Turn);
        Seconds(10);
        EXPECT_EQ(Story(), next);
    }
    windows.Close(WindowId::CalendarWindow);
    states->Interlude(InterludeMoment::NoDice);
    EXPECT_EQ(Story(), "");

    auto& dices = Get<GameDiceProgressManager>();
    dices.AddDices(-dices.Amount());
    // RateUsWindow comes although no throw lies between it and CalendarWindow: without dice he
    // couldn't make one.
    states->SwitchToState(GameState::Turn); // the player wants to throw without dice
    EXPECT_EQ(Story(), "RateUsWindow ");
}

namespace {

// A player who comes back to the same device, whose clock may be wrong.
struct QueueHistoryTest : testing::Test {
    QueueHistoryTest() { Restart(); }

    // Builds a new game over the same folder and clock, so only what was written to the
    // preferences file lives on. Without the reset, the new context would be made while the old
    // one still exists.
    void Restart()
    {
        game.reset();
        game = std::make_unique<GameContext>();
        game->Install<INtpTimer>(clock);
        game->Install(std::make_shared<PlayerPrefsFile>(root.path));
        game->Install<QueueHistory>();
        game->Initialize();
    }

    // Sets the clock to so many minutes after the start.
    QueueHistory& After(double minutes)
    {
        // Minutes count from the start and not from the last call, so a smaller number turns the
        // clock back. The history is looked up each time because a reference kept across Restart
        // would dangle.
        clock->Now = start + TimeSpan::FromMinutes(minutes);
        return *game->Get<QueueHistory>();
    }
    int64_t End(double minutes) { return (start + TimeSpan::FromMinutes(minutes)).ToUnixSeconds(); }

    // The order of these members matters: runtime needs the path of root, and start is read from
    // clock. The game comes last and is thus destroyed first.
    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path}};
    std::shared_ptr<TestTimer> clock = std::make_shared<TestTimer>();
    DateTime start = clock->Now;
    std::unique_ptr<GameContext> game;
};

}

TEST_F(QueueHistoryTest, CooldownsOutliveTheGameButNoWrongClock)
{
    QueueWindowSettings window{.Window = "MapWindow", .Cooldown = 120};
    QueueTriggerSettings trigger{.Cooldown = 60};
    // This one show counts for the trigger's cooldown as well as for the window's own.
    After(0).SaveLastShow("daily", window);
    Restart();
    // Cooldowns are in minutes and include their last one: 60 still blocks at minute 60 and lets
    // go at 61, and 120 does the same at 120 and 121.
    EXPECT_FALSE(After(60).CanShow("daily", trigger));
    EXPECT_TRUE(After(61).CanShow("daily", trigger));
    EXPECT_FALSE(After(120).CanShow("daily", window));
    EXPECT_TRUE(After(121).CanShow("daily", window));
    // The history is kept by group, and "weekly" has shown nothing yet.
    EXPECT_TRUE(After(0).CanShow("weekly", window));
    // The saved show now lies in the future, so it is ignored. Otherwise a clock that once ran
    // ahead would block the window until that time came round.
    EXPECT_TRUE(After(-1).CanShow("daily", trigger));
}

TEST_F(QueueHistoryTest, ALimitLastsAsLongAsTheOffer)
{
    struct Offers : BaseAggregator {
        void Aggregate() override
        {
            // The limit is tied to the end of the offer, which is empty for an offer without one.
            if (ApplyLimit(end))
                AddWindow(SmallData<"ShopWindow">());
        }
        std::optional<int64_t> end;
    };
    QueueGroupSettings group{.Key = "offers"};
    QueueWindowSettings window{.Window = "ShopWindow", .OfferId = "dice", .Limit = 2};
    // Each call creates the aggregator from the injector of the current game, so it also works
    // after a restart. An empty result means that the limit has been reached.
    auto canShow = [&](std::optional<int64_t> end) {
        auto offers = game->GetInjector().Create<Offers>();
        offers->end = end;
        return !offers->Collect(group, {}, window).empty();
    };
    // With a limit of 2 the window may come after no show and after one, but not after two. The
    // restart in each round proves that the count is stored.
    for (bool isLeft : {true, true, false}) {
        EXPECT_EQ(canShow(End(10)), isLeft);
        After(0).SaveLastShow(group.Key, window);
        Restart();
    }
    // An offer without an end isn't held back by the three shows saved so far.
    EXPECT_TRUE(canShow({}));
    EXPECT_FALSE(canShow(End(5))); // another offer in the same window counts, too
    // The count lasts through minute 10, the end of the first offer, and the question about End(5)
    // hasn't shortened it. From minute 11 on a new offer starts from zero.
    After(10);
    EXPECT_FALSE(canShow(End(20)));
    After(11);
    EXPECT_TRUE(canShow(End(20)));
    After(-100); // the clock was ahead
    // What was counted under the wrong clock no longer matters: two shows are free again and the
    // third is refused.
    for (int32_t i = 0; i < 2; ++i) {
        EXPECT_TRUE(canShow(End(-90)));
        After(-100).SaveLastShow(group.Key, window);
    }
    EXPECT_FALSE(canShow(End(-90)));
    After(-89);
    EXPECT_TRUE(canShow(End(-80)));
}
