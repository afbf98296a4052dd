/*
 * Plays whole online games against a local race service and checks that points are shown, steps
 * paid and results presented as they should be, even when answers fail, the game restarts or time
 * jumps. Begin prepares the services before the game starts, then Enter listens to the events of
 * the running game, and Restart goes through Enter again for the next one. The handlers fill
 * earned, shown and finished, which the tests compare with what the services and the screen say.
 * Time moves mostly through Step, which PlayUntil repeats until a condition holds.
 */
#include "app/audio/AudioHelper.h"
#include "app/settings/LocalizationManager.h"
#include "app/states/AppStateManager.h"
#include "base/Time.h"
#include "features/tournament/RewardTournamentWindow.h"
#include "features/tournament/TournamentWindow.h"
#include "features/tournament/TourneyPointsProcessor.h"
#include "features/tournament/TourneysManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/LobbyView.h"
#include "game/queue/WindowsQueueManager.h"
#include "sdk/time/INtpTimer.h"
#include "sdk/tourneys/TourneysService.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowsManager.h"

using namespace Game;

namespace {

// A finger that throws the dice and takes whatever comes between.
struct RaceTest : OnlineGameTest {
    void Begin(int32_t seconds = 60)
    {
        // Both settings have to be in place before StartGame. ThrowsBetween is the five throws
        // that other windows wait for, which the tests about results rely on.
        services.configs.WindowQueue =
            R"({"ThrowsBetween": 5, "Groups": [{"Triggers": [{"Trigger": "Board"}],
                "Windows": [{"Window": "TournamentWindow"}]}]})";
        services.race.SetLength(seconds);
        StartGame();
        Enter();
    }
    void Enter()
    {
        // The handlers can be added only once the lobby is reached, and they are bound to the
        // context of the current game. A new game therefore needs another call, or its events
        // wouldn't be counted.
        StatesUpTo("lobby");
        Get<TourneysService>().POINTS_RECEIVED.Add(
            &Get<IContext>(), [this](const TourneysItem& race, const TourneysSupplyPoints& points) {
                earned[race.Id] += points.Sum();
            });
        Get<TourneyPointsProcessor>().SHOWN.Add(
            &Get<IContext>(), [this](const TourneyPointsProcessor::Points& points) {
                EXPECT_GT(points.Amount, 0);
                shown[points.TourneyId] += points.Amount;
            });
        Get<TourneysManager>().ON_FINISH_POSITION.Add(
            &Get<IContext>(), [this](const TourneyFinishPositionInfo& result) {
                ++finished[result.Tourney.Item.Id];
                hasWon = !result.Prize.empty();
            });
    }
    void Restart()
    {
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        Enter();
    }

    // One step is 0.04 seconds, so 25 of them make a second of the game and a loop of 200 lasts 8
    // seconds.
    void Step()
    {
        // The race's service uses the game's clock.
        services.race.SetTime(Get<INtpTimer>().GetTime().dateTime);
        runtime.Step(0.04f);
    }
    bool IsAtRest()
    {
        return Get<GameStateManager>().Current() == GameState::Idle &&
               Get<WindowsManager>().TotalOpened() == 0;
    }
    // The condition is checked before each step, so one that already holds costs no time. The
    // limit of 20'000 steps is 800 seconds of the game. Reaching it fails the test but leaves only
    // this method, and the caller goes on. Without throws it still closes windows, but the board
    // stays as it is.
    void PlayUntil(const std::function<bool()>& condition, bool throws = true)
    {
        for (int32_t i = 0; !condition(); ++i) {
            ASSERT_LT(i, 20'000);
            bool hasWindow = Get<WindowsManager>().TotalOpened() > 0;
            // A window gets a touch on every eighth step only, about three times a second, which
            // leaves it time to react. The tap is for windows that have neither button, and its
            // place changes with i.
            if (hasWindow && i % 8 == 0 && !player.Press("COLLECT") && !player.Press("CONTINUE"))
                player.TapAbout(i);
            else if (throws && IsAtRest())
                player.Press("ROLL");
            Step();
        }
    }
    // When nothing is on its way any more.
    void Rest()
    {
        int32_t quiet = 0;
        // Any unrest sets the count back to zero. It takes 61 restful checks in a row, about 2.4
        // seconds, because a window may still follow shortly after the board has become idle.
        PlayUntil([&] { return (quiet = IsAtRest() ? quiet + 1 : 0) > 60; }, false);
    }

    // Waits for rest first, so that rewards still on their way are counted. Two equal texts before
    // and after a restart mean that nothing was lost or paid twice.
    std::string Possessions()
    {
        Rest();
        return fmt::format("{} money, {} dice", Get<InventoryManager>().GetItemAmount(MoneyItem()),
            Get<GameDiceProgressManager>().Amount());
    }
    // Returns the race whose points are flying at the moment, or an empty text.
    String Flying()
    {
        for (const auto& [race, points] : earned) {
            if (Get<TourneyPointsProcessor>().IsFlying(race))
                return race;
        }
        return {};
    }

    int32_t CountPaidSteps()
    {
        return Get<TourneysService>().FindRewardState("race_0")->CheckPointsRewardsTaken.Count();
    }
    int64_t CountRequests(std::string_view path)
    {
        return std::ranges::count(services.race.Server.Requests(), path, &LocalServer::Request::path);
    }

    // They belong to the test and not to the game, so they go on counting across restarts. Reading
    // with [] adds an entry of zero, which matters wherever size() or empty() is asked later.
    std::map<String, int64_t> earned, shown, finished; // by race
    std::map<AudioTrigger, int32_t> heard;
    bool hasWon = false; // in the last one that ended
};

}

TEST_F(RaceTest, EachPointIsShownAndEachRewardPaidOnceThoughAnswersAreLost)
{
    Begin();
    services.race.Disturb();
    ExpectError("[TOURNEYS]");
    PlayUntil([&] {
        for (const TourneysItem& race : Get<TourneysService>().GetTourneys()) {
            // The sums can differ while points are still expected on the screen, so they are
            // compared only when none are, and only for a race that still runs.
            bool isRunning = Get<TourneysManager>().GetState(race) == TourneyState::Active;
            if (isRunning && !Get<TourneyPointsProcessor>().IsExpecting(race.Id))
                EXPECT_EQ(shown[race.Id], earned[race.Id]) << race.Id;
        }
        return finished.size() == 3;
    });
    for (const auto& [race, count] : finished)
        EXPECT_EQ(count, 1) << race;
    std::string before = Possessions();
    // The service may have heard claims whose answers were lost. If one of them were paid again at
    // the next start, the possessions would differ.
    Restart();
    EXPECT_EQ(Possessions(), before);
}

TEST_F(RaceTest, WhoeverLeavesAtAnyMomentFindsHisPointsAndRewards)
{
    Begin();
    auto& tourneys = Get<TourneysService>(); // the service outlives the restart below
    PlayUntil([&] { return !Flying().empty(); });
    String race = Flying();
    auto visual = Get<TourneysManager>().GetVisualInfo(race);
    EXPECT_EQ(visual->GetPositionRewards(Get<GameItemsManager>(), 1).size(), 1); // for the winner alone
    int64_t reached = tourneys.FindRewardState(race)->MaxUserPoints;
    // The restart interrupts the flight. The points must still be known to the service afterwards,
    // and no step may be left due once the game has come to rest.
    Restart();
    Rest();
    EXPECT_EQ(tourneys.FindRewardState(race)->MaxUserPoints, reached);
    EXPECT_THAT(tourneys.GetDueCheckPoints(*tourneys.FindTourney(race)), testing::IsEmpty());

    PlayUntil([&] { return Get<WindowsManager>().IsOpened(TournamentWindowData::Id()); }, false); // the end
    for (int32_t i = 0; i < 20; ++i)
        Step();
    // A step counts as collected from exactly its own number of points on. With steps at 10, 20
    // and 50 and 20 points reached, the window has to say "2 of 3".
    int64_t collected = std::ranges::count_if(
        visual->Terms.Steps, [=](const TourneysStep& step) { return step.Points <= reached; });
    EXPECT_THAT(player.VisibleTexts(),
        testing::IsSupersetOf({std::string(Get<LocalizationManager>().Get(visual->CustomData.Title)),
            std::string(hasWon ? "Collect your prize!" : "Results"),
            fmt::format("{} of {}", collected, visual->Terms.Steps.size())}));
    // The first restart comes after the results were seen, the second shows that another start
    // changes nothing. The race must have finished once in all these games together.
    Restart();
    std::string before = Possessions();
    Restart();
    EXPECT_EQ(Possessions(), before);
    EXPECT_EQ(finished[race], 1);
}

TEST_F(RaceTest, PointsWaitForThePlayerAndLeadFromStepToStepWhileThereIsOne)
{
    // An hour is long enough that the race can't end during the test and bring windows of its own.
    Begin(3600);
    PlayUntil([&] { return Get<TourneyPointsProcessor>().FindButton("race_0") && IsAtRest(); }, false);
    AudioHelper::OnTriggerPlay.Add(&Get<IContext>(), [&](AudioTrigger sound, double) { ++heard[sound]; });
    // Returns when the game has been told of the points, not when they are shown. The sum is taken
    // before the first step, so points from earlier calls don't end the wait.
    auto earn = [&](int32_t laps) {
        services.race.AddPoints({{Shared::GameActionType::PassLap, laps}}, 1);
        PlayUntil([&, sum = earned["race_0"]] { return earned["race_0"] > sum; }, false);
    };
    auto land = [&] { PlayUntil([&] { return shown["race_0"] == earned["race_0"] && IsAtRest(); }, false); };

    // Works only before the first call of land, whose shown["race_0"] adds an entry and would make
    // shown look filled.
    auto isHeldBack = [&] {
        for (int32_t i = 0; i < 200; ++i)
            Step();
        return shown.empty();
    };
    auto& points = Get<TourneyPointsProcessor>();
    Ref<HudItemView> button = points.FindButton("race_0");
    points.SetButton("race_0", nullptr); // a new player hasn't seen it yet
    earn(1);
    EXPECT_TRUE(isHeldBack());
    // The button is known again, but the player looks at the city. The points have to wait for the
    // board as well.
    Get<LobbyView>().SwitchToCity();
    points.SetButton("race_0", button);
    EXPECT_TRUE(isHeldBack());
    Get<LobbyView>().SwitchToBoard();
    land();
    EXPECT_EQ(heard[AudioTrigger::BoardStarAdded], 1);
    EXPECT_EQ(heard[AudioTrigger::CalendarCheckpointComplete], 0);

    earn(40);
    land();
    // The counts include the first landing, so these 40 laps have added four stars.
    EXPECT_EQ(heard[AudioTrigger::BoardStarAdded], 5);
    EXPECT_EQ(heard[AudioTrigger::TournamentProgressBarAppear], 2);
    earn(1); // no step is left
    land();
    EXPECT_EQ(heard[AudioTrigger::TournamentProgressBarAppear], 2);
}

// Its step is reached while earlier points are still flying.
TEST_F(RaceTest, APrizeDoesntWaitForTheEndOfAutomaticThrows)
{
    Begin(3600);
    // The experience is given before the restart, so the game that follows starts with it.
    Get<ProfileServer>().CheatAddExperience(5000); // which allows them
    Step();
    Restart();
    auto& points = Get<TourneyPointsProcessor>();
    PlayUntil([&] { return points.FindButton("race_0") && IsAtRest(); }, false);
    auto& button = Get<GamePlayButtonManager>();
    button.Press(); // and holds it
    // The second points must come while the first are in the air, because that is the case in
    // which the prize could be kept waiting.
    PlayUntil([&] { return points.IsFlying("race_0"); }, false); // for the heist
    services.race.AddPoints({{Shared::GameActionType::PassLap, 1}}, 1);
    PlayUntil([&] { return Get<WindowsManager>().IsOpened(RewardTournamentWindowData::Id()); }, false);
    EXPECT_EQ(button.CurrentState(), PlayButtonState::Auto);
}

TEST_F(RaceTest, APrizeThatTheServiceCantPayIsClaimedEverMoreRarely)
{
    constexpr const char* claim = "/v1/pvp/ladder/reward/position";
    Begin(3600);
    PlayUntil([&] { return Get<TourneyPointsProcessor>().FindButton("race_0") && IsAtRest(); }, false);
    ExpectError("[TOURNEYS]");
    // More failures than the test can use up, so no claim succeeds by chance.
    for (int32_t i = 0; i < 500; ++i)
        services.race.Server.Answer({.status = 500, .path = claim});
    // Jumps past the end of the race. The service's clock follows with the first Step below.
    runtime.Step(3600);
    // Each round takes 1.04 seconds, about 624 in all. A claim every second would make some 600
    // requests, far above the 30 allowed, while more than three show that the game hasn't given
    // up.
    for (int32_t second = 0; second < 600; ++second) {
        Step();
        runtime.Step(1);
    }
    EXPECT_GT(CountRequests(claim), 3);
    EXPECT_LT(CountRequests(claim), 30);
}

TEST_F(RaceTest, APrizeIsPaidThoughNoAttemptToClaimItIsAnswered)
{
    constexpr const char* claim = "/v1/pvp/ladder/reward/checkpoint";
    Begin(3600);
    PlayUntil([&] { return Get<TourneyPointsProcessor>().FindButton("race_0") && IsAtRest(); }, false);
    ExpectError("[TOURNEYS]");
    services.race.Server.Disturb(100); // it hears the claim, but its answers get lost
    services.race.AddPoints({{Shared::GameActionType::PassLap, 4}}, 1);
    // Waits for three attempts, so that the service has heard the same claim repeatedly before one
    // is answered. The four laps reach two steps, and both have to be paid in the end.
    PlayUntil([&] { return CountRequests(claim) == 3; }, false);
    services.race.Server.Disturb(0);
    PlayUntil([&] { return CountPaidSteps() == 2; }, false);
    std::string before = Possessions();
    Restart();
    EXPECT_EQ(Possessions(), before);
}

TEST_F(RaceTest, AStepIsPaidThoughItsPointsAreToldAfterTheEnd)
{
    Begin(30);
    PlayUntil([&] { return Get<TourneyPointsProcessor>().FindButton("race_0") && IsAtRest(); }, false);
    // Cuts the way by which the service tells the game of new points. The race then ends without
    // the game knowing of them, until the message is pushed by hand below.
    services.race.PUSHED.Clear();
    services.race.AddPoints({{Shared::GameActionType::PassLap, 4}}, 1);
    PlayUntil([&] { return finished.contains("race_0"); }, false);
    Rest();
    services.push.Push({{.Scope = "tourneys",
        .Type = "SupplyPoints",
        .Payload = Json::Parse(R"({"tournamentId":"race_0","pointsSummary":{"maxTotalPoints":80}})")}});
    for (int32_t i = 0; i < 200; ++i)
        Step();
    EXPECT_EQ(CountPaidSteps(), 2);
}

// The game that he has left is about to begin anew. It mustn't claim what only the next one can show.
TEST_F(RaceTest, WhoeverComesBackLongAfterTheEndSeesTheResults)
{
    Begin(600);
    PlayUntil([&] { return Get<TourneyPointsProcessor>().FindButton("race_0") && IsAtRest(); }, false);
    App::InjectPause(true);
    // 700 seconds pass during the pause, more than the 600 of the race. The service's clock is set
    // before the game resumes, so both agree that the race is over.
    runtime.Step(700);
    services.race.SetTime(Get<INtpTimer>().GetTime().dateTime);
    App::InjectPause(false);
    // No restart is asked for here. The game has to begin anew by itself, and Enter waits for its
    // lobby.
    Enter();
    PlayUntil([&] { return Get<WindowsManager>().IsOpened(TournamentWindowData::Id()); }, false);
}

TEST_F(RaceTest, WhoeverSeesItEndSeesTheResults)
{
    Begin(30);
    for (int32_t race = 0; race < 2; ++race) {
        // Without throws, the window must come by itself. In the second round only one throw lies
        // between the two results, which is less than the five in the configuration.
        PlayUntil([&] { return Get<WindowsManager>().IsOpened(TournamentWindowData::Id()); }, false);
        Rest();
        EXPECT_TRUE(Get<WindowsQueueManager>().HasSeenNews()); // so nothing else comes before the next throw
        player.Press("ROLL"); // once, though other windows wait for five throws
        Rest();
    }
}

TEST_F(RaceTest, WhoeverThrowsOnSeesAllResultsAtHisNextRest)
{
    Begin(30);
    // Throws go on past the end of two races, so both results are pending or shown when the rest
    // begins.
    PlayUntil([&] { return finished.size() == 2; });
    Rest();
    EXPECT_TRUE(Get<TourneysManager>().GetResults().empty());
}

TEST_F(RaceTest, WhoeverHasWonNothingGoesOnAtOnce)
{
    Begin(30);
    PlayUntil([&] { return Get<TourneyPointsProcessor>().FindButton("race_0") && IsAtRest(); }, false);
    Get<WindowsManager>().Open(
        TournamentWindowData{.Tourney = *Get<TourneysManager>().GetVisualInfo("race_0")});
    // Steps by hand, because PlayUntil would press buttons and close the window that has to be
    // open when the race ends. 2000 steps are 80 seconds, enough for a race of 30.
    for (int32_t i = 0; i < 2000 && !finished.contains("race_0"); ++i)
        Step();
    Step();
    EXPECT_FALSE(hasWon);
    player.Press("CONTINUE");
    EXPECT_TRUE(IsAtRest()); // a locked button can be pressed, too
}

TEST_F(RaceTest, ResultsThatHaveWaitedInVainComeInTheNextGame)
{
    Begin();
    PlayUntil([&] { return finished.contains("race_0"); });
    Restart();
    PlayUntil([&] { return Get<WindowsManager>().IsOpened(TournamentWindowData::Id()); }, false);
    Restart();
    Rest();
    // Once in the game where the race ended and once in the next, which showed the window. A third
    // would mean that the last game brought them again.
    EXPECT_EQ(finished["race_0"], 2); // he has seen them
}

TEST_F(RaceTest, BeginsLateWhereTheServiceFailsAtTheStart)
{
    ExpectError("[TOURNEYS]");
    // The failures are lined up before Begin, since the game asks for the settings while it
    // starts. The button must then appear without a restart.
    for (int32_t i = 0; i < 12; ++i)
        services.race.Server.Answer({.status = 500, .path = "/v1/Settings"});
    Begin(3600);
    PlayUntil([&] { return Get<TourneyPointsProcessor>().FindButton("race_0") != nullptr; }, false);
}

TEST_F(RaceTest, ASilentServiceHoldsTheBoardForSomeSecondsOnly)
{
    constexpr const char* claim = "/v1/pvp/ladder/reward/checkpoint";
    services.race.Server.Answer({.fault = LocalServer::Reply::KeepsSilent, .path = claim});
    Begin(600);
    // Throws until the first claim is sent, which is the one that gets no answer. From there on
    // the board must come to rest in under 10 seconds.
    PlayUntil([&] { return CountRequests(claim) > 0; });
    double start = Time::RealSinceStart();
    PlayUntil([this] { return IsAtRest(); }, false);
    EXPECT_LT(Time::RealSinceStart() - start, 10);
    Get<TourneyPointsProcessor>().SHOWN.Clear(); // the points land as the game ends, when this test is gone
}
