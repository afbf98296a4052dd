/*
 * Checks when a state sent by a service counts as a contradiction of the client's own state, and
 * which differences are tolerated. The fixture puts the client's side into TestKeepers, feeds the
 * service's side in either as a fake web answer or straight into Check, and collects each reported
 * error as text in reasons. Tests that go through BoardServer, CityServer or ProfileServer also
 * cover request order, refusals and requests left from an earlier start. The others call Check
 * through Compare and go through the rules state by state.
 */
#include "server/sync/GameSyncManager.h"

#include "sdk/start/KitExtension.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/PlayerState.h"
#include "server/ProfileServer.h"
#include "server/ServerTest.h"
#include "server/TestKeeper.h"

using namespace Game;
using testing::ElementsAre;

namespace {

// Every answer is the same.
struct GameSyncManagerTest : ServerTest {
    // The keepers are installed before Initialize and hold the client's states, so a test changes
    // the client's side by writing to StateOf.
    GameSyncManagerTest()
    {
        context.Install<KitExtension>();
        context.Install<BoardServer>();
        context.Install<CityServer>();
        context.Install<ProfileServer>();
        context.Install<GameSyncManager>();
        InstallKeepers<Board::BoardState, City::CityState, PlayerState, Profile::CardsState,
            Profile::MissionsState, Profile::CheckPointsState, Profile::CalendarState, Profile::ChestState>(
            context);
        context.Initialize();
        // An error becomes its type name and its reason with a space between, for example "Board
        // ThrowsCount: 2 3". The expected strings below rely on this form.
        Get<GameSyncManager>().ERROR.Add(&context, [this](const GameSyncErrorData& error) {
            reasons.push_back(fmt::format("{} {}", NameOf(error.Type), error.Reason));
        });
        rpc->Connect({}, "token");
    }

    template <class T> T& Get() { return *context.Get<T>(); }
    template <class State> State& StateOf() { return Get<TestKeeper<State>>().state; }

    void AnswerWith(std::string text)
    {
        answer = [text](const WebQuery&) { return WebAnswer::Of(200, text); };
    }

    // Why the state that a service sends can't be right.
    template <class State> std::string Compare(GameSyncErrorType type, std::string client, std::string server)
    {
        // Errors of an earlier comparison would otherwise be taken for this one, as only
        // reasons[0] is returned.
        reasons.clear();
        StateOf<State>() = FromJson<State>(client);
        bool isRight = Get<GameSyncManager>().Check(type, FromJson<Nested<State>>(server));
        // Check has to tell the same in both ways: it returns false exactly when it has raised
        // ERROR.
        EXPECT_EQ(isRight, reasons.empty());
        return isRight ? "" : reasons[0];
    }

    // Runs a whole upgrade request and returns the first reason reported, or an empty string. It
    // connects anew each time, because a wrong answer in the previous call closes the road and no
    // later answer would be compared. The task isn't awaited, so the three steps have to be enough
    // for the answer to arrive.
    std::string UpgradeCity(int32_t city, std::string answer)
    {
        reasons.clear();
        rpc->Connect({}, "token");
        AnswerWith(answer);
        Get<CityServer>().UpgradeItem(city, "house", {}, {}, false);
        Step(3);
        return reasons.empty() ? "" : reasons[0];
    }

    std::vector<std::string> reasons;
};

}

TEST_F(GameSyncManagerTest, AWrongAnswerIsReportedOnceAndClosesTheRoad)
{
    // The states differ in Cell alone, 4 here and 5 in the answer, while ThrowsCount is 1 in both.
    StateOf<Board::BoardState>() = {.Cell = 4, .ThrowsCount = 1};
    Get<BoardServer>().ROLLED.Add(&context, [](const auto&) { ADD_FAILURE(); });
    AnswerWith(R"({"GameState":{"Cell":5,"ThrowsCount":1}})");
    // The request itself succeeds, as its answer came with status 200. The contradiction shows up
    // only in reasons and errors, and ROLLED must stay silent.
    EXPECT_TRUE(Finish(Get<BoardServer>().Play({}, {})));
    EXPECT_THAT(reasons, ElementsAre("Board step: 1, hash: 5 6"));
    EXPECT_THAT(errors, ElementsAre(RpcNetworkState::SyncError));
    // The wrong answer doesn't overwrite what the client has.
    EXPECT_EQ(StateOf<Board::BoardState>().Cell, 4);
    // After the error further requests fail at once in the eyes of the caller, but the player
    // isn't told a second time.
    EXPECT_FALSE(Finish(Get<BoardServer>().Play({}, {})));
    EXPECT_EQ(errors.size(), 1);
}

TEST_F(GameSyncManagerTest, OnlyTheNewestAnswerForAStateCounts)
{
    StateOf<Profile::MissionsState>().WeeklyScore = 30;
    // The current query is already counted in requests, so the answers carry 15, 30 and 45 in
    // turn.
    answer = [this](const WebQuery&) {
        return WebAnswer::Of(
            200, fmt::format(R"({{"MissionsState":{{"WeeklyScore":{}}}}})", 15 * requests.size()));
    };
    // Both requests are made before either is finished. The first answer says 15 against the
    // client's 30, which is no error because a newer request for the same state is under way; the
    // second says 30 and agrees.
    auto daily = Get<ProfileServer>().MissionsCompleteDaily(0);
    auto weekly = Get<ProfileServer>().MissionsCompleteWeekly("first");
    EXPECT_TRUE(Finish(daily) && Finish(weekly));
    EXPECT_TRUE(reasons.empty());

    // Now nothing newer is pending, so the third answer, 45 against 30, is compared and reported.
    Finish(Get<ProfileServer>().MissionsCompleteDaily(1));
    EXPECT_THAT(reasons, ElementsAre("Missions WeeklyScore: 45 30"));
}

TEST_F(GameSyncManagerTest, WhatAServiceHasRefusedIsMissingInItsLaterAnswers)
{
    StateOf<Profile::MissionsState>().WeeklyScore = 30;
    answer = [this](const WebQuery&) {
        // The first request is refused with 400 and the later ones get 15, which is less than the
        // client's 30. The client has counted something that the service turned down, so the gap
        // is expected.
        return WebAnswer::Of(requests.size() == 1 ? 400 : 200, R"({"MissionsState":{"WeeklyScore":15}})");
    };
    EXPECT_FALSE(Finish(Get<ProfileServer>().MissionsCompleteDaily(0)));
    EXPECT_TRUE(Finish(Get<ProfileServer>().MissionsCompleteWeekly("first")));
    EXPECT_TRUE(reasons.empty() && errors.empty());
}

TEST_F(GameSyncManagerTest, AServiceMayStillDoWhatTheLastGameHasLeft)
{
    StateOf<Profile::MissionsState>().WeeklyScore = 30;
    // A 504 leaves open whether the service has done the work, unlike the 400 in the test before.
    answer = [](const WebQuery&) { return WebAnswer::Of(504); };
    EXPECT_FALSE(Finish(Get<ProfileServer>().CollectReward({"letter"}, {})));
    rpc->Queue().SendOld({}); // as the next start does
    Step(5);
    // The service is ahead with 45 against 30. That is accepted, since the request left over may
    // have added to its score.
    AnswerWith(R"({"MissionsState":{"WeeklyScore":45}})");
    EXPECT_TRUE(Finish(Get<ProfileServer>().MissionsCompleteDaily(0)));
    EXPECT_TRUE(reasons.empty() && errors.empty());
}

TEST_F(GameSyncManagerTest, ToleratesWhatTheServiceMayNotKnowYet)
{
    using namespace Shared::Profile;
    using enum GameSyncErrorType;
    using Board::BoardState;

    EXPECT_EQ(Compare<BoardState>(Board, R"({"ThrowsCount":3})", R"({"ThrowsCount":2})"),
        "Board ThrowsCount: 2 3"); // the number of throws must agree, but lap and cell only in their sum
    EXPECT_EQ(Compare<BoardState>(Board, R"({"Circle":2,"Cell":3})", R"({"Circle":3,"Cell":2})"), "");
    // A service that sends no state at all contradicts nothing.
    EXPECT_EQ(Compare<BoardState>(Board, R"({"Cell":3})", "null"), "");

    // The doubled braces become single ones when fmt fills in the key and the progress.
    std::string mission = R"({{"DailyMissions":[{{"MissionKey":"{}","ProgressCounter":{}}}]}})";
    // The client has mission "a" at 5 each time, and only the service's side varies. The service
    // may lag behind, as with 4, but may not be ahead or name a mission that the client lacks.
    auto missions = [&](std::string key, int32_t progress) {
        return Compare<MissionsState>(Missions, fmt::format(fmt::runtime(mission), "a", 5),
            fmt::format(fmt::runtime(mission), key, progress));
    };
    EXPECT_EQ(missions("a", 4), "");
    EXPECT_EQ(missions("a", 6), "Missions ProgressCounter: a: 6 5");
    EXPECT_EQ(missions("b", 5), "Missions Can't find client mission: b");

    auto cards = [&](std::string client, std::string server) {
        return Compare<CardsState>(
            Cards, fmt::format(R"({{"Cards":[{}]}})", client), fmt::format(R"({{"Cards":[{}]}})", server));
    };
    // Different counts of a card that both sides have are tolerated, 3 against 2, but not a card
    // that the service has and the client has none of, 1 against 0.
    EXPECT_EQ(cards(R"({"CardKey":"a","Count":2})", R"({"CardKey":"a","Count":3})"), "");
    EXPECT_EQ(cards(R"({"CardKey":"a"})", R"({"CardKey":"a","Count":1})"), "Cards Card count: a: 1 0");
    EXPECT_EQ(cards(R"({"CardKey":"a","Count":2})", ""), "Cards Cards: 0 1");
    // The flag stays set for the card comparison after the next one too, so a completed round
    // doesn't excuse a wrong random state.
    Get<TestKeeper<CardsState>>().isCompleted = true;
    EXPECT_EQ(cards(R"({"CardKey":"a","Count":2})", ""), ""); // the service has begun the next round
    // The hash adds Seed and Iteration in 32 bits: 2147483647 + 1 wraps round to -2147483648,
    // against 5 + 0 from the service.
    EXPECT_EQ(Compare<CardsState>(
                  Cards, R"({"Random":{"Seed":2147483647,"Iteration":1}})", R"({"Random":{"Seed":5}})"),
        "Cards Hash: 5 -2147483648");

    // Here the direction is the reverse of the missions: the service may be ahead, 6 against 5,
    // but not behind.
    EXPECT_EQ(
        Compare<CheckPointsState>(Milestone, R"({"ProgressCounter":5})", R"({"ProgressCounter":6})"), "");
    EXPECT_EQ(Compare<CheckPointsState>(Milestone, R"({"ProgressCounter":5})", R"({"ProgressCounter":4})"),
        "Milestone ProgressCounter: 4 5");
    // The client still has 5 from the comparison above. The same 4 that was wrong in an answer is
    // accepted when it comes as a message.
    EXPECT_TRUE(Get<GameSyncManager>().Check(
        Milestone, Nested(CheckPointsState{.ProgressCounter = 4}), StateSource::Message));

    std::string day = R"({{"ProgressItems":[{{"CalendarDayKey":"a","RewardTaken":{}}}]}})";
    EXPECT_EQ(Compare<CalendarState>(
                  Calendar, fmt::format(fmt::runtime(day), true), fmt::format(fmt::runtime(day), false)),
        "Calendar RewardTaken: a: False True");
    // The same day occurs twice, once taken and once not. Looking up just the first entry with the
    // key would set false against true and report a list that equals itself.
    std::string twice =
        R"({"ProgressItems":[{"CalendarDayKey":"a","RewardTaken":true},{"CalendarDayKey":"a"}]})";
    EXPECT_EQ(Compare<CalendarState>(Calendar, twice, twice), "");
    EXPECT_EQ(Compare<ChestState>(Chest, R"({"Random":{"Seed":5}})", R"({"Random":{"Seed":6}})"),
        "Chest Hash: 6 5");
}

TEST_F(GameSyncManagerTest, NothingIsComparedBeforeTheGameBegins)
{
    // The client's score is 0 and the service's is 5, which would count as an error once the game
    // has begun.
    Get<TestKeeper<Profile::MissionsState>>().hasBegun = false;
    EXPECT_EQ(Compare<Profile::MissionsState>(GameSyncErrorType::Missions, "{}", R"({"WeeklyScore":5})"), "");
}

TEST_F(GameSyncManagerTest, TheCityMayBeAheadOfItsService)
{
    StateOf<PlayerState>().City = 2;
    StateOf<City::CityState>().Items = {{.Key = "house", .MaxUpgradedLevel = 3}};
    // The house is at level 3 on the client. Level 2 from the service is merely late, while 4
    // further down is more than the client ever did.
    EXPECT_EQ(UpgradeCity(2, R"({"CityIndex":2,"CityItems":[{"MaxUpgradedLevel":2}]})"), "");
    // The answer is about city 1 while the player is in city 2, so even level 9 isn't compared.
    EXPECT_EQ(UpgradeCity(1, R"({"CityIndex":1,"CityItems":[{"MaxUpgradedLevel":9}]})"), "");
    EXPECT_EQ(UpgradeCity(2, R"({"CityIndex":2,"CityItems":[{"MaxUpgradedLevel":4}]})"),
        "City Upgrade counts: 4 3");
    // The service is in city 3 already, which is right only when the client has completed city 2,
    // as the flag says afterwards.
    EXPECT_EQ(UpgradeCity(2, R"({"CityIndex":3})"), "City Index: 3 2");
    Get<TestKeeper<City::CityState>>().isCompleted = true;
    EXPECT_EQ(UpgradeCity(2, R"({"CityIndex":3})"), "");
}

TEST_F(GameSyncManagerTest, TheCalendarMayHaveBegunItsNextRound)
{
    // The client has no points and no checkpoints taken, as at the start of a round, so the 140
    // points of the service may belong to the round before.
    StateOf<Profile::CalendarState>() = {.TargetKey = "default"};
    AnswerWith(
        R"({"CalendarState":{"TargetKey":"default","TargetScore":140,"CheckPointsTaken":["a","b","c"]}})");
    Finish(Get<ProfileServer>().CalendarCompleteCheckpoint("c"));
    EXPECT_TRUE(reasons.empty());
    // With one checkpoint taken the client is in the middle of a round, and the same answer
    // becomes an error.
    StateOf<Profile::CalendarState>().CheckPointsTaken = {"a"};
    Finish(Get<ProfileServer>().CalendarCompleteCheckpoint("c"));
    EXPECT_THAT(reasons, ElementsAre("Calendar TargetScore: 140 0"));
}

TEST_F(GameSyncManagerTest, NothingIsComparedAcrossMidnight)
{
    using namespace Shared::Profile;
    using enum GameSyncErrorType;
    const std::string days[] = {"2024-01-01T00:00:00Z", "2024-01-08T00:00:00Z"};
    for (bool isSame : {false, true}) {
        // With isSame both sides get days[0]. Otherwise the client is in the period that begins a
        // week later, and the service still in the old one.
        const std::string &before = days[0], &after = days[!isSame];
        std::string task = R"({{"DailyPeriodStartedAt":"{}","WeeklyScore":{}}})",
                    gift = R"({{"ProgressItems":[{{"PeriodStartsAt":"{}"}}],"TargetScore":{}}})",
                    fair = R"({{"StartedAt":{},"ProgressCounter":{}}})";
        auto write = [](const std::string& text, const auto&... values) {
            return fmt::format(fmt::runtime(text), values...);
        };
        // The scores differ in both passes, 70 against 0, so only the start of the period decides
        // whether that is reported.
        EXPECT_EQ(Compare<MissionsState>(Missions, write(task, after, 0), write(task, before, 70)),
            isSame ? "Missions WeeklyScore: 70 0" : "");
        EXPECT_EQ(Compare<CalendarState>(Calendar, write(gift, after, 0), write(gift, before, 70)),
            isSame ? "Calendar TargetScore: 70 0" : "");
        // StartedAt plays the part of the period here: 6 against 5 skips the comparison, while 5
        // against 5 reports 7 against 9.
        EXPECT_EQ(Compare<CheckPointsState>(Milestone, write(fair, isSame ? 5 : 6, 9), write(fair, 5, 7)),
            isSame ? "Milestone ProgressCounter: 7 9" : "");
    }
}
