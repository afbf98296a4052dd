/*
 * Plays the game and checks which analytics events it sends, what they carry and whether they
 * arrive. The fixture listens to BackOffice from partway through the start and keeps the kinds of
 * events by name, with repetitions, so that a test can ask both whether and how often something
 * was told. Tests that need the contents add a listener of their own. Settings and queued service
 * answers that concern the start have to be in place before Start is called.
 */
#include "ExpectError.h"
#include "app/states/AppStateManager.h"
#include "engine/services/Recorder.h"
#include "features/analytics/BackOffice.h"
#include "features/cards/GameCardsManager.h"
#include "features/friends/GameFriendsManager.h"
#include "features/piggypath/PiggyPathWindow.h"
#include "features/thimbles/GameThimblesManager.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/settings/RateUsWindow.h"
#include "game/shop/AdsManager.h"
#include "sdk/analytics/AnalyticsManager.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "start/OnlineGameTest.h"
#include "start/PlayUntilAttack.h"
#include "start/RestOnBoard.h"
#include "ui/windows/WindowsManager.h"

using namespace Game;

namespace {

struct AnalyticsTest : OnlineGameTest {
    void Start()
    {
        StartGame();
        // The listener is attached before the lobby is reached, so that events from the later part
        // of the start are recorded too.
        StatesUpTo("zandorra");
        Get<BackOffice>().SENT.Add(&Get<IContext>(), [this](const Poly<AnalyticsEvent>& event) {
            std::string_view kind = event.KindName(); // "DiceRollEvent"
            // Cuts off the last five letters, so DiceRollEvent is kept as DiceRoll. A kind whose
            // name has the ending twice keeps one of them, as CheckpointsEvent in the list below.
            sent.insert(std::string(kind.substr(0, kind.size() - 5)));
        });
        StatesUpTo("lobby");
        player.Steps(200);
    }

    // Waits in the city until a hand points at what the player can pay for.
    void HesitateInCity()
    {
        Press("BUILD");
        player.Steps(300);
        Press("BOARD");
    }

    void Rest() { RestOnBoard(hurried); }

    // Presses the offer that shows this time left, and turns the pages until it is found.
    void OpenOffer(std::string_view time)
    {
        // Looks at the page in view before turning it, and gives up with a failure when the arrow
        // can no longer be pressed. The time is compared as a prefix, so 1d also finds a text that
        // goes on with hours; a text that cannot be pressed is passed over.
        do {
            player.Steps(40);
            for (const std::string& text : player.VisibleTexts()) {
                if (text.starts_with(time) && player.Press(text))
                    return player.Steps(40);
            }
        } while (player.Press("▲"));
        ADD_FAILURE() << time;
    }

    std::multiset<std::string> sent;
};

}

// A tour through the features, so that every kind in the list below is sent at least once and
// reaches the analytics service. A step that looks pointless may be the one source of some event.
TEST_F(AnalyticsTest, WhateverThePlayerDoesArrives)
{
    // Queued before the start, so that the first load of a fullscreen advertisement fails and the
    // error has something to report.
    Recorder::Next("ads.fullscreen.load", {ServiceAnswer::Failure});
    Start();
    HesitateInCity();
    Rest();
    PressInSettings("Sounds");
    Rest();
    Press("addMoney");
    for (const char* button : {"FREE", "COLLECT", "$0.99", "BUY", "COLLECT"})
        Press(button);
    player.Steps(200);
    for (const char* button : {"📺 WATCH", "COLLECT"})
        Press(button);
    Rest();
    for (const char* button : {"menu", "GIFTS"})
        Press(button);
    Rest();

    Give(MoneyItem(), 1'000'000);
    auto& city = Get<GameCityManager>();
    // Ends only when the city is completed, so the money given above has to be enough for that.
    while (!city.IsCompleted()) {
        for (const CityItemInfo& item : city.GetCityItemsInfoList())
            city.TryUpgradeCityItem(item.Key);
    }
    Rest();
    Press("BET");

    Press("▲"); // there are more buttons than can be seen
    OpenOffer("1d");
    Press("FREE");
    Rest();

    // The play happens in the condition itself, which is repeated until a result has floors.
    while (Get<GameThimblesManager>().Play("cups")->Floors.empty()) {
    }
    Rest();

    Get<WindowsManager>().Open(RateUsWindowData{});
    player.Steps(30);
    for (const char* button : {"stars", "NO"})
        Press(button);
    Rest();
    Finish(Get<GameFriendsManager>().Unfriend(1011));
    PlayerInfo renamed = Get<PlayerInfoManager>().GetMyPlayerInfo();
    renamed.Name = "Bob";
    Finish(Get<PlayerInfoManager>().ChangeMyPlayerInfo(renamed));
    // These two come from the platform and not from a button, so they are injected.
    App::InjectLowMemory();
    App::TRACKING_ANSWERED.Invoke(3);

    Give(BoosterItemTemplate{{}, "double_points"});
    auto& cards = Get<GameCardsManager>();
    const Item pack = CardPackItemTemplate{.PackRootKey = "season_legendary"};
    // Which cards a pack holds is left to chance, so packs are opened until the collection is
    // complete, with a limit that keeps bad luck from running forever.
    for (int32_t i = 0; i < 200 && !sent.contains("CardCollectionCompleted"); ++i) {
        Give(pack);
        cards.OpenPack(pack);
        player.Steps(20);
        SkipCelebrations();
    }
    // With the collection complete, further cards are repeats, and these bring the stars that the
    // safe costs.
    for (int32_t i = 0; i < 4; ++i) {
        Give(pack);
        cards.OpenPack(pack);
    }
    cards.OpenSafe("Small");

    PlayUntilAttack(runtime);
    Press("change");
    player.Steps(60);

    const std::set<std::string> wanted{"AdCache", "AdClick", "AdCompleted", "AdError",
        "AdInterstitialCompleted", "AdInterstitialError", "AdInterstitialShow", "AdShow", "AdStatus",
        "AttackDetails", "AttStatusResult", "BoardMinigameResult", "BoosterDetails", "Calendar",
        "CardCollectionCompleted", "CardPackMovement", "CardReceived", "CardSetCompleted",
        "CardStarsMovement", "ChallengeTasks", "CheckpointsEvent", "ClickPurchase", "DailyTasks", "DiceRoll",
        "DiceStats", "EndlessProgress", "FreePurchase", "FriendsStatus", "GameState", "HeistedPlayer",
        "IncomeMovement", "MemoryUsage", "MultChanged", "OfferIconShow", "OfferShow", "OfferTask",
        "PiggyPass", "PopupShow", "ProductMovement", "Purchase", "PushStatus", "RateUs", "SessionStart",
        "SettingsChanged", "Situational", "SpyEjected", "TarvoniUpgrade", "ThimblesCheckpoint",
        "ThimblesPlay", "Tournament", "Tutorial", "UserprofileChanged"};
    // Rolls on until nothing is lacking, at most 100 times. Both containers are sorted, which the
    // comparison needs.
    for (int32_t i = 0; i < 100 && !std::ranges::includes(sent, wanted); ++i) { // the dice decide
        Rest();
        // The button may not be there at this moment, so the result is ignored and the next round
        // tries again.
        player.Press("ROLL");
    }
    // Equality works in both directions: a kind that is sent but not listed fails as well, so a
    // new event met on this tour has to be added to the list.
    EXPECT_EQ(std::set<std::string>(sent.begin(), sent.end()), wanted);
    // SENT shows only what the game has handed over. This waits for the batches that the service
    // has received, where additional events are allowed.
    EXPECT_TRUE(player.Until([&] {
        std::set<std::string> arrived;
        for (const auto& batch : services.analytics.Batches()) {
            for (const auto& event : batch.e)
                arrived.insert(event.eventName);
        }
        return std::ranges::includes(arrived, wanted);
    }));
}

// The events alone must explain each change of money and dice.
TEST_F(AnalyticsTest, WhatThePlayerGetsAndSpendsAddsUp)
{
    Start();
    Give(MoneyItem(), 100'000);
    player.Steps(30);
    // Taken after the gift, and the listener is attached later still, so the gift is part of the
    // opening balance and not a movement.
    std::map<std::string, int64_t> balances{
        {"money", Get<InventoryManager>().GetItemAmount(MoneyItem())}, {"dice", 50}};
    std::set<std::string> reasons;
    Get<BackOffice>().SENT.Add(&Get<IContext>(), [&](const Poly<AnalyticsEvent>& event) {
        const auto* move = event.As<ProductMovementEvent>();
        auto balance = balances.find(move ? std::string(move->ProductType) : "");
        // Leaves before the event is used, since move is null for other kinds of events. Products
        // other than money and dice are passed over too.
        if (balance == balances.end())
            return;
        // Keeps a ledger from the events alone. From 50 dice, a movement of 1 that is not received
        // gives 49, and the event must name the same balance. A change that was not told would
        // show at the next movement.
        balance->second += move->Action == "received" ? move->ProductAmount : -move->ProductAmount;
        EXPECT_EQ(move->ProductBalance, balance->second)
            << move->ProductType << ": " << move->TriggerSourceId;
        reasons.insert(move->TriggerSourceId);
    });
    while (reasons.count("PlayerLevelUp") == 0) {
        // Fetched anew in each round, because an upgrade changes the list. The first unfinished
        // item is taken, and the assertion ends the loop if it cannot be paid for.
        auto items = Get<GameCityManager>().GetCityItemsInfoList();
        auto cheapest = std::ranges::find_if_not(items, &CityItemInfo::IsFinished);
        ASSERT_TRUE(Get<GameCityManager>().TryUpgradeCityItem(cheapest->Key));
        Rest();
    }
    PlayUntilAttack(runtime);
    EXPECT_TRUE(player.Until([&] { return reasons.count("Attack") == 1; }));
}

TEST_F(AnalyticsTest, AnAdvertisementIsToldWithWhatItsNetworkKnows)
{
    Start();
    std::vector<std::string> told;
    Get<BackOffice>().SENT.Add(&Get<IContext>(), [&](const Poly<AnalyticsEvent>& event) {
        if (const auto* show = event.As<AdShowEvent>())
            told.push_back(show->AdsPlacement + " " + show->AdReviewCreativeId);
    });
    Press("addMoney");
    Press("📺 WATCH");
    EXPECT_TRUE(player.Until([&] { return !told.empty(); }));
    EXPECT_THAT(told, testing::ElementsAre("shop:everybody review"));
}

TEST_F(AnalyticsTest, BlockedAdvertisementsAreToldOnce)
{
    Start();
    std::vector<bool> told;
    Get<BackOffice>().SENT.Add(&Get<IContext>(), [&](const Poly<AnalyticsEvent>& event) {
        if (const auto* error = event.As<AdInterstitialErrorEvent>())
            told.push_back(error->AdBlockDetected);
    });
    // Four failures, two reports: the first tells false and the second true, while the third and
    // fourth repeat values that have already been told.
    for (bool isBlocked : {false, true, true, false}) {
        Ads::IsBlocked() = isBlocked;
        Get<AdsManager>().INTERSTITIAL_ERROR.Invoke({.Type = "FailedToLoad"});
    }
    EXPECT_THAT(told, testing::ElementsAre(false, true));
}

TEST_F(AnalyticsTest, EachClaimOnThePiggyPathIsToldWithItsCheckpoint)
{
    Start();
    std::vector<PiggyPassEvent> claims;
    Get<BackOffice>().SENT.Add(&Get<IContext>(), [&](const Poly<AnalyticsEvent>& event) {
        const auto* pass = event.As<PiggyPassEvent>();
        // The same event is used for other statuses of the path, so only claims are kept.
        if (pass && pass->Status == BattlePassStatus::ClaimCheckpoint)
            claims.push_back(*pass);
    });
    services.shop.Report(int32_t(GameActionType::PassLap), 85);
    player.Steps(60);
    Get<WindowsManager>().Open(PiggyPathWindowData{.Info = *Get<BattlePassService>().GetInfo("pass")});
    for (const char* button : {"UNLOCK $4.99", "BUY"})
        Press(button);
    Rest();
    // The information is asked for again, because buying the path has changed it since the first
    // window.
    Get<WindowsManager>().Open(PiggyPathWindowData{.Info = *Get<BattlePassService>().GetInfo("pass")});
    Press("COLLECT ALL");
    EXPECT_TRUE(player.Until([&] { return !claims.empty(); }));
    // One press collects several checkpoints at once but makes a single event, which names the
    // fourth checkpoint and the balance of points.
    EXPECT_EQ(claims.size(), 1);
    EXPECT_EQ(claims.at(0).CompletedCheckpoints, 4);
    EXPECT_EQ(claims.at(0).PointsBalance, 800);
    EXPECT_FALSE(claims.at(0).InternalTransactionId.empty());
    Rest();
    EXPECT_EQ(sent.count("Purchase"), 1) << "only the path itself was bought";
}

TEST_F(AnalyticsTest, WhoeverComesBackAfterAWhileBeginsAnotherSession)
{
    Start();
    EXPECT_EQ(sent.count("SessionStart"), 1);
    // The limit lies between the two pauses: 20 seconds continue the session, 60 begin the second
    // one.
    for (float seconds : {20.f, 60.f}) {
        App::InjectPause(true);
        // The whole absence passes in one step while the game is paused.
        runtime.Step(seconds);
        App::InjectPause(false);
        player.Steps(20);
        EXPECT_EQ(sent.count("SessionStart"), seconds < 30 ? 1 : 2);
    }
}

TEST_F(AnalyticsTest, DesignersCanSwitchSomeOfThemOff)
{
    services.configs.Analytics = R"({"DisabledEvents":["DiceRoll","GameState"],"MaxErrorsPerSession":2})";
    Start();
    Press("ROLL");
    ExpectError("broken");
    // Five errors against a limit of two: analytics gets 2 ClientError events, while the crash
    // service still hears of all 5.
    for (int32_t i = 0; i < 5; ++i)
        Log::Error(LogChannel::Game, "broken {}", i);
    player.Steps(5);
    EXPECT_EQ(sent.count("DiceRoll"), 0);
    EXPECT_EQ(sent.count("BoardMinigameResult"), 1);
    EXPECT_EQ(sent.count("GameState"), 6); // one for each step of the start, even if they are switched off
    EXPECT_EQ(sent.count("ClientError"), 2);
    EXPECT_EQ(std::ranges::count(Recorder::Calls(), "crash.error", &ServiceCall::operation), 5);
}

TEST_F(AnalyticsTest, ARefusedReportOfAnErrorIsNotReported)
{
    Start();
    // Blocking makes the sending of the report fail, which logs an error of its own. If that one
    // were reported too, it would fail again and produce the next.
    Get<ZandorraSDK::AnalyticsManager>().SetEventsBlocked(true);
    ExpectError("broken");
    ExpectError("events blocked");
    std::string reason;
    Get<BackOffice>().SENT.Add(&Get<IContext>(), [&](const Poly<AnalyticsEvent>& event) {
        if (const auto* error = event.As<ClientErrorEvent>())
            reason = error->Reason;
    });
    Log::Error(LogChannel::Game, "broken");
    player.Steps(20);
    // The second error is expected in the log but must not become a second event; the reason below
    // shows that the one sent is the original.
    EXPECT_EQ(sent.count("ClientError"), 1);
    EXPECT_EQ(reason, "broken");
}

TEST_F(AnalyticsTest, OutsideServicesHearOfMoneyAndMilestones)
{
    services.configs.ExternalAnalytics =
        R"({"TestPurchaseEnabled":true,"ProductAnalyticsEnabled":true,"FirebasePExp":[2]})";
    // The answer has to be queued before the start, when attribution is asked. Its ad group must
    // come out again below as the install ad set.
    Recorder::Next("attribution.start", {.text = R"({"network":"web","adGroup":"board games"})"});
    Start();
    auto count = [](const char* operation, std::vector<std::string> arguments) {
        // Compares operation and arguments together, so a call with another value does not count.
        return std::ranges::count(Recorder::Calls(), ServiceCall{operation, arguments});
    };
    Press("addMoney");
    for (const char* button : {"FREE", "COLLECT", "$2.99", "BUY", "COLLECT"})
        Press(button);
    EXPECT_TRUE(player.Until([&] {
        // The price of $2.99 is passed on as 299 cents.
        return count("productAnalytics.log", {"ReportInAppPurchase", "offer=dice_350", "cents=299"}) == 1;
    }));
    EXPECT_EQ(std::ranges::count(Recorder::Calls(), "attribution.track", &ServiceCall::operation), 1);
    Rest();
    HesitateInCity();
    Rest();
    EXPECT_GE(count("productAnalytics.log", {"ReportOnboardingMilestone", "value=GoUpgrade_started"}), 1);
    EXPECT_EQ(count("productAnalytics.log", {"ReportInstallAdSet", "value=board games"}), 1);

    Give(MoneyItem(), 100'000);
    // Of these three upgrades two bring experience, which reaches the 2 named in FirebasePExp.
    for (const char* key : {"Tarvono_1", "Tarvono_2", "Tarvono_3"}) // the first brings no experience
        EXPECT_TRUE(Get<GameCityManager>().TryUpgradeCityItem(key));
    player.Steps(60);
    // The milestone has been reached before the restart, so a second start with the same
    // experience must not log it again.
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_EQ(StatesUpTo("lobby"), anew);
    EXPECT_EQ(count("analytics.log", {"pexp_2"}), 1);
}
