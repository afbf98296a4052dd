/*
 * Runs a path with a paid part and a stamp card through games that are cut off at random moments,
 * and compares the player's dice with what the shop has sold. Each test runs three times: without
 * services, with services that sell, and with services that also credit prizes themselves. Town
 * holds the services, so they outlive the kills. Play opens a window, presses its buttons and
 * kills the game, and Settle then brings the next one back to a board without windows.
 */
#include "ExpectError.h"
#include "app/states/AppStateManager.h"
#include "features/piggypath/PiggyPathWindow.h"
#include "features/stampclub/StampClubWindow.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/shop/ShopWindow.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/StampsService.h"
#include "services/LocalServices.h"
#include "shared/ItemText.h"
#include "start/CountDices.h"
#include "start/KilledGame.h"

#include <random>

using namespace Game;

namespace {

constexpr const char* queue = R"({"Groups": [
    {"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "ShopPurchaseResultPopup"}]},
    {"Triggers": [{"Trigger": "Board"}], "Windows": [{"Window": "Undefined",
        "CustomAction": "PiggyPathWindowReward", "OfferPlacement": "MainScreen"}]}]})";

enum class Services { None, MakePurchases, CreditPrizes };

// The shop and the game's services, which outlive the game.
struct Town {
    explicit Town(Services kind)
    {
        if (kind == Services::None)
            return;
        services.emplace().configs.WindowQueue = queue;
        // The old Grant is copied into sell before it is replaced, so orders with an IapPayload
        // are still handled as before. Only those without one are credited here.
        if (kind == Services::CreditPrizes)
            services->shop.Grant = [this, sell = services->shop.Grant](const SampleOrder& order) {
                order.metaData["IapPayload"].IsNull() ? Credit(order) : sell(order);
            };
    }

    void Credit(SampleOrder prize)
    {
        List<Json> items;
        for (const Entity& entity : prize.entities)
            items.push_back(Json::Of(ItemText{.Id = entity.id, .Amount = entity.count}));
        prize.token = "credited"; // marks the prize as credited, so that the game doesn't claim it again
        services->shop.Change([&](SampleShop& shop) { shop.Put(prize); });
        services->game.Give(items, prize.metaData);
    }

    std::optional<LocalServices> services;
};

// The order of the bases matters: Town makes the services before KilledGame receives their
// settings, and they are destroyed the other way round, the game first.
struct PathAndStampsTest : testing::WithParamInterface<Services>, Town, KilledGame {
    PathAndStampsTest()
        : Town(GetParam()),
          KilledGame({.queue = queue, .services = services ? ToJson(services->Settings()) : ""})
    {
        Settle();
    }

    // With services the shop's side counts the laps, without them the game's own mission counter.
    void GoRound(int32_t laps)
    {
        if (services)
            services->shop.Report(int32_t(GameActionType::PassLap), laps);
        else
            GetRunning<GameMissionsProcessor>().Count(GameActionType::PassLap, laps);
        player->Steps(60);
    }

    BattlePassInfo Pass() { return *GetRunning<BattlePassService>().GetInfo("pass"); }
    StampsInfo Card() { return *GetRunning<StampsService>().GetInfo("stamps"); }

    // The network loses an answer, and some time later the game is killed.
    template <class Window> void Play(Window window, std::initializer_list<std::string_view> buttons)
    {
        if (services) {
            // Lets 0 to 3 answers through before one is lost, so that the journeys can break at
            // different requests.
            services->shop.GoodAnswers = int32_t(_chance() % 4);
            services->shop.NextFault = LocalServer::Reply::HangsUp;
        }
        GetRunning<WindowsManager>().Open(std::move(window));
        // The results are ignored, because a button may be gone when an earlier life got as far as
        // the purchase.
        for (std::string_view button : buttons)
            player->Until([&] { return player->Press(button); }, 2);
        player->Steps(int32_t(_chance() % 150));
        if (services)
            services->shop.NextFault = LocalServer::Reply::None; // a start would have to be repeated
        Kill();
        Settle();
    }

    // Takes whatever was left, and comes back to the board.
    void Settle()
    {
        auto isThere = [] {
            return GetRunning<AppStateManager>().Current().Any(AppState::Lobby, AppState::OfflineGame);
        };
        EXPECT_TRUE(hurried->Until(isThere, 60));
        hurried->Steps(30);
        auto& windows = GetRunning<WindowsManager>();
        // Each round tries whatever may close a window. ASSERT_LT leaves only this method, so
        // after 100 rounds PayAll is not reached.
        for (int32_t i = 0; windows.TotalOpened() > 0; ++i) {
            ASSERT_LT(i, 100);
            for (const char* button : {"COLLECT", "CONTINUE", "OK"})
                hurried->Press(button);
            hurried->Tap({360, 700});
            windows.SendEscapeClick();
            hurried->Steps(6);
        }
        GetRunning<OwedItems>().PayAll(); // what is still flying
    }

    // As the shop remembers it.
    int64_t DicesSold()
    {
        return CountDices(services ? services->shop.Orders() : GetRunning<SampleShop>().Orders());
    }

private:
    static inline uint32_t _journeys = 0; // each repetition is another one
    // The seed is 1 for the first test object, 2 for the next and so on: the journeys differ, yet
    // a whole run can be repeated exactly.
    std::minstd_rand _chance{++_journeys};
};
std::string NameOf(const testing::TestParamInfo<Services>& test)
{
    // In the order of the enum, whose value is the index.
    constexpr const char* names[] = {"Offline", "Online", "OnlineWithCreditedPrizes"};
    return names[size_t(test.param)];
}
INSTANTIATE_TEST_SUITE_P(, PathAndStampsTest,
    testing::Values(Services::None, Services::MakePurchases, Services::CreditPrizes), NameOf);

}

TEST_P(PathAndStampsTest, PayOnceWheneverTheGameEnds)
{
    if (services)
        ExpectError("[IAP]"); // the lost answers
    const int64_t before = Dices();
    GoRound(85); // four prizes
    // Pass() is read afresh for each try. A purchase may have succeeded although its answer was
    // lost, and then nothing more is bought.
    for (int32_t i = 0; Pass().State->chains[0].locked; ++i) {
        ASSERT_LT(i, 10);
        Play(PiggyPathWindowData{.Info = Pass()}, {"UNLOCK $4.99", "BUY"});
    }
    for (int32_t i = 0; Pass().State->chains[0].claimed.Count() < 4; ++i) {
        ASSERT_LT(i, 10);
        // The first prize is collected by a touch of its stone.
        Play(PiggyPathWindowData{.Info = Pass()}, {i == 0 ? "60" : "COLLECT ALL"});
    }
    for (int32_t i = 0; Card().State->step < 2; ++i) {
        ASSERT_LT(i, 20);
        Play(EventStampClubWindowData{.Info = Card()}, {"GET BALLS", "$0.99", "BUY"});
        Play(EventStampClubWindowData{.Info = Card()}, {});
    }
    // At least 210 dice must have been sold, since the comparison below would also hold if there
    // were none.
    EXPECT_GE(DicesSold(), 90 + 40 + 80);
    EXPECT_EQ(Dices(), before + DicesSold());
    EXPECT_TRUE(GetRunning<ZandorraIapManager>().GetPurchases().empty());
}

TEST_P(PathAndStampsTest, WhatWasEarnedCanBeTakenAfterTheEnd)
{
    auto press = [this](std::initializer_list<std::string_view> buttons) {
        for (std::string_view button : buttons)
            EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    };
    GoRound(20);
    GetRunning<WindowsManager>().Open(PiggyPathWindowData{.Info = Pass()});
    press({"UNLOCK $4.99", "BUY", "COLLECT"}); // which brings a ball, too
    Settle();
    GetRunning<WindowsManager>().Open(ShopWindowData{});
    player->Steps(60);
    press({"$0.99", "BUY", "COLLECT"});
    Kill(4 * 24 * 3600);
    Settle();

    int64_t before = Dices();
    GetRunning<WindowsManager>().Open(EventStampClubWindowData{.Info = Card()});
    press({"COLLECT"});
    player->Steps(200);
    EXPECT_EQ(Dices(), before + 40);
    Kill(4 * 24 * 3600);
    Settle();

    // Read again after Settle, so that only the 30 dice of this prize count and not the 40 before.
    before = Dices();
    // Starts the Board group of the queue at once, whose custom action offers what is left of the
    // path.
    GetRunning<WindowsQueueManager>().FireQueueTrigger(QueueTriggerType::Board);
    press({"COLLECT ALL", "COLLECT"});
    player->Steps(200);
    EXPECT_EQ(GetRunning<WindowsManager>().TotalOpened(), 0);
    EXPECT_EQ(Dices(), before + 30);
}
