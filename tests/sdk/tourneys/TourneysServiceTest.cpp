/*
 * Runs the tourneys service against a local race server that shares the test's clock. Requests go
 * to that server, its news come back through the push service and the notify service, and the
 * prizes it pays are summed up in paid. A test that needs a joined race calls Begin first, then
 * causes something on the server, queues an answer for it or invokes a message itself, and steps
 * until the service has noticed. The tests of records and settings at the end of some sections
 * need no server and read JSON or build the values by hand.
 */
#include "sdk/tourneys/TourneysService.h"

#include "sdk/gameservices/GameServicesTest.h"
#include "sdk/gameservices/signals/SignalBusService.h"
#include "sdk/notify/NotifyConfirmationService.h"
#include "sdk/notify/NotifyService.h"
#include "sdk/updates/UpdateManager.h"
#include "services/PushService.h"
#include "services/RaceService.h"

using namespace ZandorraSDK;
using Game::RaceService;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct TourneysServiceTest : GameServicesTest {
    TourneysServiceTest()
    {
        settings.Test.Tourneys = race.Url();
        settings.Test.Hub = push.HubUrl();
        settings.Test.Notify = push.Url();
        // News are handed on to the push service, and payments are added up, so a prize that is
        // paid twice shows in paid.
        race.PUSHED.Add(&race, [this](const NotifyMessage& message) { push.Push({message}); });
        race.PAID.Add(&race, [this](const List<Json>& items, const Json&) {
            for (const Json& item : items)
                paid += item["Amount"].As<int64_t>();
        });
        // Both clocks must agree, or the server and the game would see a race in different phases.
        race.SetTime(timer->Now);
        management.Init();
    }
    // The members go after this body, and the base class with the context goes after them. So the
    // context is ended here, before race and push.
    ~TourneysServiceTest() override { context.Dispose(); } // while the servers are there

    void Pass(int32_t seconds)
    {
        timer->Now = timer->Now + TimeSpan(0, 0, seconds);
        // Set before the steps, so the server has the new time when the service asks.
        race.SetTime(timer->Now);
        runtime.Step(5); // in which it looks at the time
    }

    // The id must be known, because the result is used unchecked.
    const TourneysItem& Tourney(const char* id = "race_0") { return *tourneys.FindTourney(id); }
    // -1 means that no state is known, which isn't the same as 0 points.
    int64_t Points(const char* id = "race_0")
    {
        const TourneysRewardState* state = tourneys.FindRewardState(id);
        return state ? state->MaxUserPoints : -1;
    }
    // A failed ASSERT ends this helper but not the test that called it.
    void Begin()
    {
        ASSERT_TRUE(Finish(tourneys.Init()).Success);
        ASSERT_TRUE(Finish(tourneys.Join("race_0")).Success);
    }
    // A lap is worth 20 points in race_0, so 4 laps make 80.
    void Earn(int32_t laps) { race.AddPoints({{Shared::GameActionType::PassLap, laps}}, 1); }

    // The service tells of new settings and answers with them.
    void Learn(const char* scope, const char* settings)
    {
        Tracked listener;
        bool hasLearnt = false;
        tourneys.SETTINGS_CHANGED.Add(&listener, [&] { hasLearnt = true; });
        // The answer is queued before the news, since the news makes the service ask for its
        // settings. The tiny steps let hardly any time pass while it waits.
        race.Server.Answer({200, settings});
        Tell("Settings", fmt::format(R"({{"settings":[{{"scope":"{}"}}]}})", scope).c_str());
        StepUntil([&] { return hasLearnt; }, 0.001f);
    }

    // As the service would push it.
    void Tell(const char* type, const char* payload)
    {
        // Goes around the push service: the message is given straight to those who listen to the
        // container.
        Get<NotifyService>()
            .GetContainer(NotifyServiceType::Tourneys)
            .MESSAGES_RECEIVED.Invoke({{.Type = type, .Payload = Json::Parse(payload)}});
    }

    // The race service is built with the ladders, so they come first. Its function returns player
    // 5 for whatever it is given.
    LadderService ladders;
    PushService push;
    RaceService race{ladders, [](const std::string&) { return 5; }};
    int64_t paid = 0;
    NotifyConfirmationService& confirmations = Install<NotifyConfirmationService>();
    NotifyService& notify = Install<NotifyService>();
    TourneysService& tourneys = Install<TourneysService>();
};

}

TEST_F(TourneysServiceTest, LeadsAPlayerThroughARace)
{
    Begin();
    EXPECT_FALSE(tourneys.CanJoin(Tourney()));
    EXPECT_EQ(tourneys.GetTimeLeft(Tourney()).TotalSeconds(), 600);
    Earn(4);
    StepUntil([&] { return Points() == 80; }, 0.001f);
    // The steps lie at 20 and 80 points, as the keys of the claim below show, so 80 points reach
    // both.
    EXPECT_THAT(tourneys.GetDueCheckPoints(Tourney()), ElementsAre(0, 1));
    // Step 7 isn't due. It is left out and doesn't spoil the claim of the other two.
    auto claim = Finish(tourneys.ClaimCheckPoints("race_0", {0, 1, 7}, R"({"Id":1})"));
    EXPECT_EQ(ToJson(*claim.Data),
        R"({"items":{"20":[{"Id":"Income","Amount":1}],"80":[{"Id":"Dice","Amount":2}]}})");
    EXPECT_THAT(tourneys.GetDueCheckPoints(Tourney()), IsEmpty());

    std::vector<std::string> changes;
    tourneys.STATE_CHANGED.Add(&tourneys, [&](const TourneysItem& tourney, TourneyState state) {
        changes.push_back(tourney.Id + " " + NameOf(state));
    });
    // The prize for the first place goes through three answers here: too early while the race
    // runs, then free to take, then taken.
    auto prize = [&] { return tourneys.CanTakePositionReward("race_0", 1); };
    EXPECT_EQ(prize(), TourneysRewardStatus::NotAllowedDueToState);
    // Exactly the 600 seconds that were left, so race_0 finishes and race_1 begins at the same
    // moment.
    Pass(600);
    EXPECT_THAT(changes, ElementsAre("race_0 Finished", "race_1 Active"));
    EXPECT_EQ(prize(), TourneysRewardStatus::CanBeTaken);
    EXPECT_TRUE(Finish(tourneys.ClaimPositionReward("race_0", R"({"Id":2})")).Success);
    EXPECT_EQ(prize(), TourneysRewardStatus::AlreadyTaken);
    EXPECT_TRUE(tourneys.FindRewardState("race_0")->IsPositionRewardTaken);
    EXPECT_EQ(tourneys.GetTargetTourney("races", TourneyState::Active)->Id, "race_1");

    EXPECT_TRUE(Finish(tourneys.ForceReinit()).Success); // as if the game had been started anew
    // The points, the claimed steps and the prize must all be as before, now that the service has
    // loaded them again.
    EXPECT_EQ(Points(), 80);
    EXPECT_THAT(tourneys.GetDueCheckPoints(Tourney()), IsEmpty());
    EXPECT_TRUE(tourneys.FindRewardState("race_0")->IsPositionRewardTaken);
}

TEST_F(TourneysServiceTest, ARaceMayEndEarlyAndThisClockBeLate)
{
    Begin();
    // A copy whose end lies 3 seconds ahead of this clock. The news that it has finished doesn't
    // end the race at once: the state follows the clock, which passes the new end with the 5
    // seconds below.
    TourneysItem race = Tourney();
    race.FinishStartsAt = timer->Now.ToUnixMilliseconds() + 3000;
    Tell("TournamentFinished", ToJson(race).c_str());
    EXPECT_EQ(tourneys.GetState(Tourney()), TourneyState::Active);
    bool hasEnded = false;
    tourneys.STATE_CHANGED.Add(&tourneys, [&](const auto&, TourneyState state) {
        hasEnded |= state == TourneyState::Finished;
    });
    Pass(5);
    EXPECT_TRUE(hasEnded);
}

TEST_F(TourneysServiceTest, AStartThatFailsEndsAndCanBeRepeated)
{
    // 304 says that nothing has changed, so a start that holds nothing yet gets no data from it.
    const LocalServer::Reply unchanged{304}, list{200, R"({"tournaments":[]})"},
        refusal{400, R"({"code":1})"};
    // The answers are used up in the order in which the start asks: four times for settings, then
    // for the lists. One more request in the start would shift them all, and the cases would no
    // longer hit what their remarks say.
    const std::vector<LocalServer::Reply> cases[] = {
        {refusal},                                                   // the settings are refused
        {unchanged, unchanged, unchanged, unchanged, unchanged},     // there is no list of races
        {unchanged, unchanged, unchanged, unchanged, list, refusal}, // the list of past races is refused
        {unchanged, unchanged, unchanged, unchanged, list, list, refusal},
    };
    for (const auto& replies : cases) {
        for (const auto& reply : replies)
            race.Server.Answer(reply);
        EXPECT_FALSE(Finish(tourneys.Init()).Success);
        // The prepared answers are used up, so this try gets those of the race server.
        EXPECT_TRUE(Finish(tourneys.Init()).Success);
        race.Server.Answer(refusal);
        // Leaves the service without a finished start, so the next case begins from nothing again.
        EXPECT_FALSE(Finish(tourneys.ForceReinit()).Success);
    }
}

TEST_F(TourneysServiceTest, RacesGoOnWhileNobodyKnowsWhatThePlayerHasReached)
{
    Begin();
    Earn(4);
    StepUntil([&] { return Points() == 80; }, 0.001f);
    ASSERT_TRUE(Finish(tourneys.ClaimCheckPoints("race_0", {0}, R"({"Id":1})")).Success);
    // Bound to a path, so it spoils this one request, whenever it comes. The start must succeed
    // all the same, with the points unknown.
    race.Server.Answer({.status = 400, .body = R"({"code":1})", .path = "/v1/pvp/ladder/achievements"});
    EXPECT_TRUE(Finish(tourneys.ForceReinit()).Success);
    EXPECT_TRUE(tourneys.FindInfo("race_0"));
    EXPECT_EQ(Points(), -1);

    Tracked listener;
    bool hasNews = false;
    tourneys.LIST_CHANGED.Add(&listener, [&] { hasNews = true; });
    // A minute later the service asks again by itself. Step 0 was claimed before, so with 80
    // points just step 1 is due.
    runtime.Step(60);
    StepUntil([&] { return hasNews; }, 0.001f);
    EXPECT_THAT(tourneys.GetDueCheckPoints(Tourney()), ElementsAre(1));
}

TEST_F(TourneysServiceTest, KnowsTheLeaguesAboveAndBelowThePlayer)
{
    Begin();
    // Three leagues, numbered 0 to 2. The answers below put the player in number 1, silver.
    Learn("gs.pvp.league.basic", R"({"tourneys":[{"configKey":"cup","rules":{"leagues":[
        {"index":0,"name":"bronze"},{"index":1,"name":"silver"},{"index":2,"name":"gold"}]}}]})");
    Tell("TournamentAnnounced", R"({"tournamentId":"cup","tournamentKey":"cup","tournamentType":2})");
    EXPECT_FALSE(tourneys.FindLeague(Tourney("cup"))); // he hasn't joined

    // Each answer is bound to its path, so it doesn't matter in which order the service asks.
    const std::pair<const char*, const char*> answers[] = {
        {"Tournament/user/status", R"({"tournamentUserStatuses":[{"tournamentId":"cup","userState":2}]})"},
        {"Tournament/league/basic/info", R"({"tournamentInfos":[]})"},
        {"pvp/league/basic/achievements", R"({"achievements":[{"tournamentId":"cup","league":1}]})"}};
    for (auto [path, body] : answers)
        race.Server.Answer({.body = body, .path = std::string("/v1/") + path});
    Get<SignalBusService>().USER_CLAN_CHANGED.Invoke("clan"); // it asks again what he has joined
    StepUntil([&] { return tourneys.FindRewardState("cup") != nullptr; }, 0.001f);
    // Offset 0 is the player's own league. Counted from 1, the offsets -2 and 2 lead to -1 and 3,
    // where there is none.
    auto name = [&](int32_t offset) {
        auto league = tourneys.FindLeague(Tourney("cup"), offset);
        return league ? std::string(league->Name) : "none";
    };
    EXPECT_THAT((std::vector{name(-2), name(-1), name(0), name(1), name(2)}),
        ElementsAre("none", "bronze", "silver", "gold", "none"));
}

TEST_F(TourneysServiceTest, AStepThatWasPaidBeforeCostsNoOther)
{
    Begin();
    Earn(4);
    StepUntil([&] { return Points() == 80; }, 0.001f);
    race.Server.Answer({400, R"({"code":5})"}); // the server says that one of the prizes was claimed before
    EXPECT_FALSE(Finish(tourneys.ClaimCheckPoints("race_0", {0, 1}, R"({"Id":1})")).Success);
    // The refusal doesn't say which step it means, so both count as claimed for now. A minute
    // later the service looks again, and because the race server has paid neither, there is
    // something due again.
    EXPECT_THAT(tourneys.GetDueCheckPoints(Tourney()), IsEmpty());
    runtime.Step(61);
    StepUntil([&] { return !tourneys.GetDueCheckPoints(Tourney()).empty(); }, 0.001f);
}

TEST_F(TourneysServiceTest, RepeatsAClaimWhoseAnswerWasLostAndIsPaidOnce)
{
    Begin();
    Earn(4);
    StepUntil([&] { return Points() == 80; }, 0.001f);
    // The server does its work and then hangs up. The service repeats the claim by itself, and the
    // 2 dice of step 1 must be paid once, which makes 2 and not 4.
    race.Server.Answer({.fault = LocalServer::Reply::HangsUp});
    auto answer = Finish(tourneys.ClaimCheckPoints("race_0", {1}, R"({"Id":1})"));
    EXPECT_TRUE(answer.Success);
    EXPECT_EQ(paid, 2);

    race.Server.Answer({}); // nothing
    EXPECT_FALSE(Finish(tourneys.ClaimCheckPoints("race_0", {0}, R"({"Id":2})")).Success);
    // For the prize of a place, code 5 means that it was taken before. The claim fails, but the
    // state is marked as taken, so the prize isn't offered again.
    race.Server.Answer({400, R"({"code":5})"});
    EXPECT_EQ(
        Finish(tourneys.ClaimPositionReward("race_0", "{}")).Error(), TourneysError::TournamentRewardTaken);
    EXPECT_TRUE(tourneys.FindRewardState("race_0")->IsPositionRewardTaken);
    EXPECT_THAT(analytics->Events.back(), HasSubstr(R"("TourneyId":"race_0","TourneyKey":"harbour",)"
                                                    R"("TourneyType":"Ladder","TourneyOpponentType":"PVP")"));
}

TEST_F(TourneysServiceTest, KeepsCriticalMessagesUntilItHasStarted)
{
    Begin();
    int32_t heard = 0;
    tourneys.POINTS_RECEIVED.Add(&tourneys, [&](const auto&, const auto&) { ++heard; });
    // Not awaited yet, so what arrives next falls into the middle of the start.
    auto start = tourneys.ForceReinit();
    Earn(1);
    // The payload is a bare number where the points of a race belong, so this message can't be
    // read.
    push.Push({{.Id = "odd",
        .Scope = "tourneys",
        .Type = "SupplyPoints",
        .Payload = Json::Of(5),
        .Critical = true}});
    Finish(start);
    // The news of the lap was kept during the start and is delivered once after it.
    StepUntil([&] { return heard == 1; }, 0.001f);
    EXPECT_EQ(Points(), 20);
    // A request to the push service that names the message is its confirmation.
    auto isConfirmed = [&] { // also the one that nobody can read
        for (const LocalServer::Request& request : push.Server.Requests()) {
            if (request.body.find("odd") != std::string::npos)
                return true;
        }
        return false;
    };
    StepUntil(isConfirmed, 0.01f);

    // The type in small letters is understood as well. 3 points are less than the 20 that are
    // known, so the 20 stay.
    Tell("supplypoints", R"({"tournamentId":"race_0","points":{"1000":{"value":3}},)"
                         R"("pointsSummary":{"totalPoints":3,"maxTotalPoints":3}})");
    EXPECT_EQ(heard, 2); // a message with older points is passed on, but doesn't change the points
    EXPECT_EQ(Points(), 20);
}

// These fields are missing in the answers of the local service.
TEST(TourneysRecordsTest, SayWhatIsPlayedAndWhatRaisesThePoints)
{
    // The names in the JSON differ from those of the fields: tournamentGame fills Game, and
    // tournamentSegments fills GameSegments.
    auto tourney = FromJson<TourneysItem>(R"({"tournamentGame":{"gameId":"dice","type":2},
        "tournamentSegments":[{"segmentKey":"new","tournamentGame":{"gameId":"cards"}}]})");
    EXPECT_EQ(tourney.Game.GameId, "dice");
    EXPECT_EQ(tourney.GameSegments[0].Game.GameId, "cards");
    auto user = FromJson<TourneysUserInfo>(R"({"tournamentStage":2})");
    EXPECT_EQ(user.TourneyState, TourneyState::Finished);
    // A null must not spoil the rest of the record, and a value that wasn't sent stays empty
    // instead of becoming 0, as ValueAdd shows.
    auto points = FromJson<TourneysSupplyPoints>(R"({"party":null,"userBuff":{"valueMult":1.5}})");
    EXPECT_EQ(points.UserBuff.ValueMult, 1.5);
    EXPECT_FALSE(points.UserBuff.ValueAdd);
    EXPECT_EQ(FromJson<TourneysSettings>(R"({"gameKey":"dice","gameType":null})").GameKey, "dice");
}

TEST_F(TourneysServiceTest, ASegmentHasItsOwnStepsAndStays)
{
    // The settings are put in by hand under the scopes in which a ladder looks. The first holds
    // the tourney and its segment, whose keys name the entries to take from the other three.
    TourneysModuleSettings terms;
    terms.Tourneys["gs.pvp.ladder.v2"] = FromJson<TourneysScope<TourneysSettings>>(R"({"tourneys":[{
        "configKey":"cup","checkPointTargetKey":"all","checkPointRewardKey":"all","positionRewardKey":"all",
        "rules":{"minimumPointsThreshold":5,"actionPoints":[{"key":1000,"factor":2}]},
        "segments":[{"segmentKey":"rich","checkPointTargetKey":"rich","positionRewardKey":"",
            "rules":{"actionPoints":[]}}]}]})")
                                             .Entries;
    terms.CheckPointTargets["gs.pvp.ladder.checkpoint.target.v2"] =
        FromJson<TourneysScope<TourneysCheckPointTargets>>(R"({"targets":[
            {"configKey":"all","checkPointTargets":[{"id":1,"points":10}]},
            {"configKey":"rich","checkPointTargets":[{"id":2,"points":30}]}]})")
            .Entries;
    terms.CheckPointRewards["gs.pvp.ladder.checkpoint.reward.v2"] =
        FromJson<TourneysScope<TourneysCheckPointRewards>>(R"({"rewards":[
            {"configKey":"all","checkPointRewards":[{"id":2,"items":["x"]}]}]})")
            .Entries;
    terms.PositionRewards["gs.pvp.ladder.position.reward.v2"] =
        FromJson<TourneysScope<TourneysPositionRewards>>(R"({"rewards":[
            {"configKey":"all","positionRewards":[{"from":1,"to":3}]}]})")
            .Entries;

    TourneysItem cup{.Key = "cup"};
    auto rich = terms.GetTerms(cup, "rich", {}), others = terms.GetTerms(cup, "", {});
    // The segment names targets of its own, so its step lies at 30 points and not at 10. The item
    // comes from the rewards of the whole tourney, where it is found by the step's id 2.
    EXPECT_EQ(rich->Steps[0].Points, 30);
    EXPECT_EQ(rich->Steps[0].Items.Count(), 1);
    EXPECT_EQ(rich->PositionRewards.Count(), 1);
    // The empty list in the segment's rules replaces that of the tourney. The threshold, which the
    // segment doesn't name, is inherited as 5.
    EXPECT_TRUE(rich->Rules.ActionPoints.empty());
    EXPECT_EQ(rich->Rules.MinPointsThreshold, 5);
    EXPECT_EQ(others->Steps[0].Points, 10);
    EXPECT_EQ(others->Rules.ActionPoints.Count(), 1);
    // The settings belong to ladders, so a grid finds none under the same key. A type that nobody
    // knows must give none either.
    EXPECT_FALSE(terms.GetTerms({.Key = "cup", .Type = TourneyType::Grid}, "", {}));
    EXPECT_FALSE(terms.GetTerms({.Key = "cup", .Type = TourneyType(7)}, "", {}));
}

TEST_F(TourneysServiceTest, TellsFirstWhatIsMissingMost)
{
    Begin();
    // The checks go from the tourney to its phase and then to the points, and the first that fails
    // gives the error.
    auto refusal = [&](const char* id) { return Finish(tourneys.GetCheckPoints(id)).Error(); };
    EXPECT_EQ(refusal("none"), TourneysError::TournamentNotFound);
    EXPECT_EQ(refusal("race_1"), TourneysError::NotAllowedDueToStage); // upcoming, so nothing is reached yet
    EXPECT_EQ(refusal("race_0"), TourneysError::NotEnoughPoints);
    // A claim that names no step gets the same error as one for an unknown tourney.
    EXPECT_EQ(
        Finish(tourneys.ClaimCheckPoints("race_0", {}, "{}")).Error(), TourneysError::TournamentNotFound);
}

TEST_F(TourneysServiceTest, ListsWhatItCantPlay)
{
    Begin();
    // Type 1 is a grid. The service takes in its news, but joining it, claiming its prize and
    // choosing it as a target all fail.
    Tell("TournamentAnnounced", R"({"tournamentId":"grid","tournamentType":1,"rootKey":"grids"})");
    // Settings of an unknown scope must be passed over without harm to the rest.
    Tell("Settings", R"({"settings":[{"scope":"gs.pvp.nobody.knows"}]})");
    EXPECT_EQ(Finish(tourneys.Join("grid")).Refusal, int32_t(TourneysError::TournamentNotFound));
    EXPECT_FALSE(Finish(tourneys.ClaimPositionReward("grid", "{}")).Success);
    EXPECT_EQ(tourneys.GetTargetTourney("grids", TourneyState::Expired), nullptr);
    Tell("TournamentDeleted", R"({"tournamentId":"grid"})");
    EXPECT_EQ(tourneys.FindTourney("grid"), nullptr);
}

TEST_F(TourneysServiceTest, AClansStepNeedsEnoughMembers)
{
    Begin();
    Learn("gs.cvc.ladder.v2", R"({"tourneys":[{"configKey":"clans","checkPointTargetKey":"all",
        "segments":[{"segmentKey":"everybody"}]}]})");
    // Steps at 10, 20 and 30 points. The first asks for 2 members and the second for 5, while the
    // third has no such condition.
    Learn("gs.cvc.ladder.checkpoint.target.v2", R"({"targets":[{"configKey":"all","contributionType":1,
        "checkPointTargets":[{"id":1,"points":10,"criteria":{"minMembers":2}},
            {"id":2,"points":20,"criteria":{"minMembers":5}},{"id":3,"points":30}]}]})");
    // The times lie far ahead, so the tourney is still running when the steps are asked for.
    Tell("TournamentAnnounced", R"({"tournamentId":"war","tournamentKey":"clans","opponentType":1,
        "finishStartsAt":9000000000000,"endedStartsAt":9000000000000,"expiresAt":9000000000000})");
    Tell("SupplyPoints", R"({"tournamentId":"war","pointsSummary":{"userTotalPoints":25}})");

    // The numbers of members are matched to the steps by points: 4 have reached 10, and 3 have
    // reached 20.
    race.Server.Answer({200, R"({"checkPointsInfos":[{"checkPoint":10,"usersCount":4},
        {"checkPoint":20,"usersCount":3}]})"});
    auto answer = Finish(tourneys.GetCheckPoints("war"));
    std::vector<std::string> steps;
    for (const auto& step : answer.Data->CheckpointsResult)
        steps.push_back(
            fmt::format("{} {}/{}", NameOf(step.Status), step.ActualMembers, step.RequiredMembers));
    // The clan has 25 points. That is enough for the first step with 4 of 2 members, and for the
    // second too, but there 3 of 5 are too few. The third needs 30 points.
    EXPECT_THAT(steps, ElementsAre("CanBeTaken 4/2", "NotEnoughMembers 3/5", "NotEnoughPoints 0/0"));

    // Announced again without times, it is no longer running, and the phase is checked before
    // points and members.
    Tell("TournamentAnnounced", R"({"tournamentId":"war","tournamentKey":"clans","opponentType":1})");
    EXPECT_EQ(Finish(tourneys.GetCheckPoints("war")).Error(), TourneysError::NotAllowedDueToStage);
}

TEST_F(TourneysServiceTest, AsksForTheOutcomeOfASeriesOnce)
{
    Begin();
    size_t asked = race.Server.Requests().size();
    // The missing summary of the unknown series must be remembered too, or the second round would
    // send another request.
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(Finish(tourneys.GetUserSummary({"races", "unknown"})).Data->Summaries.Count(), 1);
    EXPECT_EQ(race.Server.Requests().size(), asked + 1);
    Pass(600);             // another one has finished
    auto asksAgain = [&] { // the summary is out of date when the service has noticed the end
        Finish(tourneys.GetUserSummary({"races"}));
        return race.Server.Requests().back().path.find("summary") != std::string::npos;
    };
    // A request whose path ends with finish shows that the service has noticed the end of the
    // race. After that, asking for the summary has to reach the server again.
    StepUntil([&] { return race.Server.Requests().back().path.ends_with("finish"); }, 0.001f);
    StepUntil(asksAgain, 0.001f);
}

TEST_F(TourneysServiceTest, APlayerMayEnterBeforeItBegins)
{
    Begin();
    // race_0 is running already and race_1 is still to come, so the second can be entered ahead
    // and the first can't.
    EXPECT_FALSE(tourneys.CanPrejoin(Tourney()));
    ASSERT_TRUE(tourneys.CanPrejoin(Tourney("race_1")));
    EXPECT_TRUE(Finish(tourneys.Prejoin("race_1", "guests")).Success);
    // The chosen segment is known at once, though the race hasn't begun. Entering a second time
    // isn't possible.
    EXPECT_EQ(tourneys.GetTargetSegmentKey(Tourney("race_1")), "guests");
    EXPECT_FALSE(tourneys.CanPrejoin(Tourney("race_1")));
    EXPECT_EQ(Finish(tourneys.Prejoin("none")).Refusal, int32_t(TourneysError::TournamentNotFound));
}

TEST(TourneysItemTest, ATimeThatEqualsABoundaryBelongsToTheLaterState)
{
    TourneysItem tourney{.ActiveStartsAt = 10, .FinishStartsAt = 20, .EndedStartsAt = 30, .ExpiresAt = 40};
    // A time, the state at that time and the end of that state. A boundary is the first moment of
    // the later state: at 9 the tourney is upcoming, at 10 active. At 39 it has ended but not yet
    // expired, which happens at 40. Nothing follows Expired, so its end is 0.
    const std::tuple<int64_t, TourneyState, int64_t> cases[] = {{9, TourneyState::Upcoming, 10},
        {10, TourneyState::Active, 20}, {20, TourneyState::Finished, 30}, {39, TourneyState::Ended, 40},
        {40, TourneyState::Expired, 0}};
    for (auto [time, state, end] : cases) {
        EXPECT_EQ(tourney.StateAt(time), state) << time;
        EXPECT_EQ(tourney.EndOf(state), end) << time;
    }
}
