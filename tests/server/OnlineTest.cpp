/*
 * Runs the real client against local services that apply the same rules, over one or more starts
 * on the same device. Start throws the game away and builds a new one, while the device's folder
 * and the services live on, so a test can see what survives. Connect then goes through the start
 * sequence, and Finish or Wait drive the clock until requests are answered. Sent lists what the
 * services were asked since it was last called, and errors holds what the player would be told in
 * the current start.
 */
#include "base/Time.h"
#include "engine/Runtime.h"
#include "engine/net/WebThread.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/actions/ActionManager.h"
#include "framework/context/Context.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "sdk/start/KitExtension.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/ConnectServer.h"
#include "server/PlayerState.h"
#include "server/ProfileServer.h"
#include "server/ServerExtension.h"
#include "server/StartConfigs.h"
#include "server/TestKeeper.h"
#include "server/states/GameStorageManager.h"
#include "server/sync/GameSyncManager.h"
#include "services/ConfigsService.h"
#include "services/GameServices.h"
#include "services/RulesConfigs.h"
#include "shared/board/GameManager.h"

#include <gmock/gmock.h>

using namespace Game;
using testing::Each;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

namespace {

// The claims of signed purchases are kept here between starts. The tests use it to plant a claim
// and to see that none was written.
const KitFile claims{.name = "game/claims.data", .password = &KitPasswords::Core};

// Plays with services that compute with the same rules, one start after another on the same device.
struct OnlineTest : testing::Test {
    OnlineTest()
    {
        // The path has to be set before Start, which writes the addresses of the local services to
        // that file.
        App::SettingsFile() = root.path + "/settings.json";
        Start(services.Settings());
    }

    // Stands for closing and opening the game. The old context is destroyed before the settings
    // are written and the new one is built, so that two games never share the files. The keepers
    // are new as well, and the client's states are therefore empty until Connect or the test fills
    // them.
    void Start(const RpcSettings& settings)
    {
        errors.clear();
        game.reset();
        Files::Write(App::SettingsFile(),
            fmt::format(R"({{"Test":{{"Configs":"{}"}},"Rpc":{}}})", configs.Url(), ToJson(settings)));
        game = std::make_unique<Context>();
        game->Install<KitExtension>();
        game->Initialize();
        StartConfigs(*game);
        game->Install(std::make_shared<DevicePrefsFile>(Files::PersistentPath()));
        game->Install(std::make_shared<PlayerPrefsFile>(Files::PersistentPath()));
        game->Install<ServerExtension>();
        game->Install<ActionManager>();
        InstallKeepers<Board::BoardState, Board::DicesState, City::CityState, PlayerState,
            Profile::CardsState, Profile::MissionsState, Profile::CheckPointsState, Profile::CalendarState,
            Profile::ChestState>(*game);
        Get<RpcManager>().SHOW_ERROR.Add(&*game, [this](RpcNetworkState state) { errors.push_back(state); });
    }

    // Its clock doesn't run ahead of the services.
    void Step()
    {
        runtime.Step(0.1f);
        WebThread::WaitForAnswers();
    }

    void Wait(double seconds)
    {
        for (double end = Time::Now() + seconds; Time::Now() < end;)
            Step();
    }

    // Returns whether the start succeeded. The optional tells "not finished yet" from "failed", so
    // the loop ends with either result but would run on if COMPLETE never came.
    bool Connect()
    {
        std::optional<bool> isConnected;
        auto connect = std::make_shared<ConnectServer>();
        connect->COMPLETE.Add(&*game, [&](bool isSuccess) { isConnected = isSuccess; });
        Get<ActionManager>().AddAction(connect);
        while (!isConnected)
            Step();
        return *isConnected;
    }

    template <class T> T Finish(Task<T> task)
    {
        while (!task.IsDone())
            Step();
        return task.Result();
    }

    // What the services were asked since the last time.
    std::vector<std::string> Sent()
    {
        // heard is the number of requests already returned, and Start doesn't reset it. Many tests
        // therefore call Sent once and drop the result, to leave out what came before. Of each
        // path only the part after "/v1/" is kept, such as "Game/upgrade".
        std::vector<std::string> sent;
        auto requests = services.server.Requests();
        for (; heard < requests.size(); ++heard)
            sent.push_back(requests[heard].path.substr(requests[heard].path.find("/v1/") + 4));
        return sent;
    }

    template <class T> T& Get() { return *game->Get<T>(); }
    template <class State> State& StateOf() { return Get<TestKeeper<State>>().state; }

    // Throws as the game does: it computes the throw itself, and then asks the service to do the same.
    bool Throw()
    {
        board.Play(1, Board::PlayStrategyType::Default);
        // The keeper must have the new state before the request is made, because the answer is
        // compared with it.
        StateOf<Board::BoardState>() = board.GetState();
        Board::EventPointsMetricsDto fair{.RootKey = board.GetConfig().EventPoints->EventRootKey};
        return Finish(Get<BoardServer>().Play(
            {.UnlimitedDices = true, .Multiplier = 1, .EventPoints = fair}, {.Multiplier = 1}));
    }
    // Takes over the rules and the state as they are now, so it belongs after Connect or, offline,
    // after the local settings are read. Throw needs it first, and again after a new start.
    void BeginBoard()
    {
        board.Init(RulesConfigs(*game).Board(), StateOf<Board::BoardState>());
        board.PrepareState();
    }

    // The folder comes first because the runtime uses its path. The game is declared after the
    // services, and so is destroyed before them.
    Engine::TemporaryRoot root;
    Engine::Runtime runtime{{.manual = true, .root = root.path}};
    ConfigsService configs;
    GameServices services;
    std::unique_ptr<Context> game;
    Board::GameManager board;
    std::vector<RpcNetworkState> errors;
    size_t heard = 0;
};

}

TEST_F(OnlineTest, ANewDeviceFetchesAllAndTheNextStartOnlyWhatHasChanged)
{
    EXPECT_TRUE(Connect());
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_EQ(RulesConfigs(*game).Board().Cells.size(), 36u);
    EXPECT_EQ(StateOf<Board::DicesState>().Amount, 50);
    EXPECT_EQ(StateOf<PlayerState>().City, 1);
    EXPECT_EQ(StateOf<Profile::MissionsState>().DailyMissions.size(), 3u);

    // The services are the same and the device keeps its files, so this start can compare what it
    // has with what they offer.
    Start(services.Settings());
    Sent();
    EXPECT_TRUE(Connect());
    auto sent = Sent();
    // Six settings are asked for again, yet the board below still has its 36 cells, so the rest
    // comes from the device.
    EXPECT_EQ(std::ranges::count_if(sent, [](auto& path) { return path.starts_with("Settings/"); }), 6);
    EXPECT_EQ(RulesConfigs(*game).Board().Cells.size(), 36u);
}

TEST_F(OnlineTest, WhatThePlayerDoesAgreesWithTheServices)
{
    ASSERT_TRUE(Connect());
    BeginBoard();
    // A single disagreement makes Throw fail, and ASSERT then stops at the number of that throw.
    for (int32_t i = 0; i < 100; ++i)
        ASSERT_TRUE(Throw()) << i;
    // The answers to throws are compared only in part, so the full state is fetched at the end and
    // compared as text.
    EXPECT_TRUE(Finish(Get<BoardServer>().FetchState()));
    EXPECT_EQ(ToJson(StateOf<Board::BoardState>()), ToJson(board.GetState()));

    City::CityManager city;
    city.Init(RulesConfigs(*game).City(1), StateOf<City::CityState>());
    Sent();
    // All four upgrades are made without a step between them. The first is sent alone and the
    // other three wait for it, to go out together as one batch.
    for (const char* house : {"Tarvono_1", "Tarvono_1", "Tarvono_2", "Tarvono_3"}) {
        city.Upgrade(house);
        StateOf<City::CityState>() = city.GetState();
        Get<CityServer>().UpgradeItem(1, house, {}, {}, false);
    }
    std::vector<std::string> sent;
    while (sent.size() < 2) {
        // Steps the runtime directly, without waiting for the answers as Step does.
        runtime.Step(0.1f);
        std::ranges::move(Sent(), std::back_inserter(sent));
    }
    EXPECT_THAT(sent, ElementsAre("Game/upgrade", "Game/upgrade/batch")); // what came during the first

    Profile::CardsManager cards;
    cards.Init(RulesConfigs(*game).Cards(), StateOf<Profile::CardsState>());
    CardPackItemTemplate pack{{}, "season_epic"};
    // The pack is opened here first and by the service afterwards. The cards fetched at the end
    // can be equal only if both have drawn the same ones.
    cards.TryOpenPack(pack, nullptr, DateTime::UtcNow().ToUnixSeconds());
    StateOf<Profile::CardsState>() = cards.GetState();
    Get<ProfileServer>().CheatAddInventory({{pack, 1}});
    Get<ProfileServer>().OpenPack("default", "season_epic", {});
    EXPECT_TRUE(Finish(Get<ProfileServer>().FetchTutorialState()));
    EXPECT_TRUE(Finish(Get<ProfileServer>().FetchCards()));
    EXPECT_EQ(ToJson(StateOf<Profile::CardsState>()), ToJson(cards.GetState()));
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(OnlineTest, TheGameGoesOnWhenTheServicesRefuseAGift)
{
    ASSERT_TRUE(Connect());
    EXPECT_TRUE(Finish(Get<ProfileServer>().CollectGift("welcome", "default")));
    // The second time the gift is refused. The caller learns of it, but it doesn't count as an
    // error that ends the game.
    EXPECT_FALSE(Finish(Get<ProfileServer>().CollectGift("welcome", "default")));
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(OnlineTest, AClaimWaitsForItsOwnerUntilTheServiceHasDecided)
{
    // Starts as the given player and counts the claims sent while connecting. The account is set
    // before Connect, and Sent is emptied in between so that only this start counts.
    auto countClaims = [this](int64_t userId) {
        Start(services.Settings());
        Get<RpcManager>().SetOverrideAccount(userId, "token");
        Sent();
        EXPECT_TRUE(Connect());
        auto sent = Sent();
        return std::ranges::count(sent, "Purchase/take/signed");
    };
    // Two ways for player 5 to leave a claim behind: by a purchase in the running game, or by a
    // file that names no owner and goes to the first player who connects.
    const std::function<void()> beginnings[] = {
        [this] { Get<ProfileServer>().CompletePurchaseSigned("ticket", {}, {}); },
        [this] { // an earlier version didn't note whose it is
            Get<KitFiles>().Write(claims, List<Profile::PurchaseSignedRequest>{{.OfferJwt = "ticket"}});
            Start(services.Settings());
            Get<RpcManager>().SetOverrideAccount(5, "token");
            EXPECT_TRUE(Connect());
        }};
    for (const auto& begin : beginnings) {
        // Nothing may be left from the round before, or the counts below would be wrong.
        EXPECT_EQ(countClaims(5), 0);
        // A 500 decides nothing, so the claim has to be kept. Player 6 must not send it, while
        // player 5 sends it again, possibly several times.
        services.Refuse("Purchase/take/signed", 500);
        begin();
        Wait(1);
        EXPECT_EQ(countClaims(6), 0);
        EXPECT_GT(countClaims(5), 0);
        // A 409 is a decision, though a negative one: the claim is sent once more and then
        // forgotten.
        services.Refuse("Purchase/take/signed", 409);
        EXPECT_EQ(countClaims(5), 1);
        EXPECT_EQ(countClaims(5), 0);
    }
}

TEST_F(OnlineTest, AClaimThatNobodyDecidesOnHardlyDelaysAStartWhichGoesOnWithItLater)
{
    ASSERT_TRUE(Connect());
    services.Refuse("Purchase/take/signed", 500);
    // Each claim is worth 5 dice, so the sum at the end tells how many of them were granted.
    for (const char* ticket : {"first", "second"})
        Get<ProfileServer>().CompletePurchaseSigned(ticket, {}, {{DiceItem(), 5}});
    Wait(1);
    Start(services.Settings());
    Sent();
    ASSERT_TRUE(Connect());
    auto sent = Sent();
    // The start gives up after the first claim instead of trying the second four times as well.
    EXPECT_EQ(std::ranges::count(sent, "Purchase/take/signed"), 4); // one claim, with its repetitions

    services.Allow("Purchase/take/signed");
    // The next request gets this answer whatever it asks for, so one claim succeeds although the
    // services know neither ticket.
    services.server.Answer({.body = "{}"});
    int64_t dice = 0;
    Get<ProfileServer>().CLAIMED_LATE.Add(
        &*game, [&](const ItemDefinitionList& items) { dice += items[0].Amount; });
    Wait(60);
    EXPECT_EQ(dice, 5); // the service doesn't know the second one
    sent = Sent();
    // One request for each claim: the granted one and the one that the service turned down.
    EXPECT_EQ(std::ranges::count(sent, "Purchase/take/signed"), 2);
}

TEST_F(OnlineTest, AStartClaimsWhatWasPaidBeforeItTellsOnWhatThatWasSpent)
{
    // The array is both the filter for the requests and the order expected of them.
    constexpr const char* operations[] = {"Purchase/take/signed", "Thimble/play"};
    ASSERT_TRUE(Connect());
    for (const char* operation : operations)
        services.Refuse(operation, 500);
    Get<ProfileServer>().CompletePurchaseSigned("ticket", {}, {});
    Get<ProfileServer>().PlayThimble("cups", 1, RpcPayload());
    Wait(10);
    for (const char* operation : operations)
        services.Allow(operation);
    // Both operations were left undone above and are allowed again by now, so this start sends
    // each of them once, the purchase first.
    Start(services.Settings());
    Sent();
    ASSERT_TRUE(Connect());
    std::vector<std::string> sent = Sent();
    std::erase_if(sent, [&](const std::string& path) { return std::ranges::count(operations, path) == 0; });
    EXPECT_THAT(sent, ElementsAreArray(operations));
}

TEST_F(OnlineTest, WhatNobodyHeardOfIsToldWhenThePlayerComesBack)
{
    // Starts as the given player and reads the first calendar day as the services have just sent
    // it.
    auto isGiftTaken = [this](int64_t userId) {
        Start(services.Settings());
        Get<RpcManager>().SetOverrideAccount(userId, "token");
        EXPECT_TRUE(Connect());
        return StateOf<Profile::CalendarState>().ProgressItems.at(0).RewardTaken;
    };
    EXPECT_FALSE(isGiftTaken(5));
    services.Refuse("Calendar/daily/reward", 0);
    // The game is closed without waiting for this, so the operation has to survive on the device.
    Get<ProfileServer>().CalendarCompleteDaily();
    EXPECT_FALSE(isGiftTaken(5));
    services.Allow("Calendar/daily/reward");
    // Player 6 must neither send the gift of player 5 nor see it as taken. It is told only when
    // player 5 is back, and then already shows in the state that this start fetches.
    EXPECT_FALSE(isGiftTaken(6));
    EXPECT_TRUE(isGiftTaken(5));
}

TEST_F(OnlineTest, AfterAWrongAnswerANewStartTakesWhatTheServicesHave)
{
    ASSERT_TRUE(Connect());
    BeginBoard();
    // This takes the place of the service's answer to the first throw. The number of throws
    // agrees, 1 and 1, but not the cell.
    services.server.Answer({.body = R"({"GameState":{"Cell":35,"ThrowsCount":1}})"});
    Throw();
    Throw();
    EXPECT_THAT(errors, ElementsAre(RpcNetworkState::SyncError));
    // After the error the client keeps its own two throws instead of taking over cell 35.
    EXPECT_EQ(ToJson(StateOf<Board::BoardState>()), ToJson(board.GetState()));

    Start(services.Settings());
    ASSERT_TRUE(Connect());
    // The service never saw a throw, as the first was answered in its place and the second wasn't
    // sent. Its 0 replaces the client's 2.
    EXPECT_EQ(StateOf<Board::BoardState>().ThrowsCount, 0);
}

TEST_F(OnlineTest, ACutConnectionIsReportedOnceAndANewStartGoesOn)
{
    ASSERT_TRUE(Connect());
    BeginBoard();
    services.LoseAnswer("Game/dice/roll");
    EXPECT_TRUE(Throw()); // the second attempt gets the answer, and the dice are not thrown again
    EXPECT_THAT(errors, IsEmpty());

    // Enough hang-ups to use up the repeated attempts of one request, so that the first throw
    // fails for good.
    for (int i = 0; i < 4; ++i)
        services.server.Answer({.fault = LocalServer::Reply::HangsUp});
    EXPECT_FALSE(Throw());
    EXPECT_FALSE(Throw());
    EXPECT_THAT(errors, ElementsAre(RpcNetworkState::NetworkNotReachable));

    Start(services.Settings());
    ASSERT_TRUE(Connect());
    // The local board has gone on by the two throws that failed, so it has to begin again from the
    // fetched state for the next throw to agree.
    BeginBoard();
    EXPECT_TRUE(Throw());
}

TEST_F(OnlineTest, AServiceThatRefusesOrTalksNonsenseEndsTheStart)
{
    services.server.Answer({.status = 403});
    EXPECT_FALSE(Connect());
    EXPECT_THAT(errors, ElementsAre(RpcNetworkState::ServerNotReachable));
    // Start also clears errors, so the second expectation sees only the error from the unreadable
    // answer.
    Start(services.Settings());
    services.server.Answer({.body = "<html>"});
    EXPECT_FALSE(Connect());
    EXPECT_THAT(errors, ElementsAre(RpcNetworkState::ServerNotReachable));
}

TEST_F(OnlineTest, OfflineTheSameGameSendsNothingAndKeepsItsProgress)
{
    for (int32_t start = 0; start < 2; ++start) {
        // Empty settings leave the game without services, so the local settings and the saved
        // state are read by hand instead of by Connect.
        Start({});
        Get<GameSettingsManager>().ReadLocal();
        auto& storage = Get<GameStorageManager>();
        StateOf<Board::BoardState>() = *storage.Read<Board::BoardState>(StateFile::Game);
        BeginBoard();
        // The throw is computed and kept locally, although the request to the service fails.
        EXPECT_FALSE(Throw());
        EXPECT_FALSE(Finish(Get<ProfileServer>().CompletePurchaseSigned("ticket", {}, {})));
        // The second pass reads this file back as StateFile::Game. It begins with one throw and
        // ends with the two that are expected below.
        Get<KitFiles>().Write({.name = "game/game-state.data"}, board.GetState());
    }
    // A purchase that can't be sent offline leaves no claim for a later start either.
    EXPECT_FALSE(Get<KitFiles>().ReadText(claims));
    EXPECT_EQ(board.GetState().ThrowsCount, 2);
    // Sent hasn't been called before in this test, so this covers every request since the services
    // began.
    EXPECT_THAT(Sent(), IsEmpty());
    EXPECT_THAT(errors, IsEmpty());
}
