/*
 * Buys offers while payments, answers or whole games fail, and checks that what was paid for
 * arrives once. The tests on KilledGame use the shop inside the game and compare the dice with its
 * orders. The online tests run against local services: they queue a reply for a payment, hold back
 * the purchase list or the message about a purchase, and then wait for the right window and amount
 * of dice. Whatever the start reads, such as the queue, the settings file or the date, has to be
 * set before Begin.
 */
#include "app/states/AppStateManager.h"
#include "base/Text.h"
#include "clients/profile/NotifyMessages.h"
#include "engine/services/DeviceCard.h"
#include "engine/services/Recorder.h"
#include "features/piggypath/PiggyPathWindow.h"
#include "features/stampclub/StampClubWindow.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferButtons.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/StampsService.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "sdk/udp/UdpService.h"
#include "start/CountDices.h"
#include "start/KilledGame.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowId.h"

#include <random>

using namespace Game;

namespace {

// Only the popup for purchases opens by itself, so no other window gets in the way of the buttons.
constexpr const char* queue = R"({"Groups": [
    {"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "ShopPurchaseResultPopup"}]}]})";

struct PurchasesTest : KilledGame {
    PurchasesTest() : KilledGame({.queue = queue}) {}

    // As the shop remembers it.
    int64_t DicesSold() { return CountDices(GetRunning<SampleShop>().Orders()); }

    void Press(std::string_view button)
    {
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    }
};

// The same with all windows that the game opens by itself.
struct PurchasesAndNewsTest : KilledGame {};

struct OnlinePurchasesTest : OnlineGameTest {
    // The steps after the lobby let the board come to rest before buttons are pressed.
    void Begin()
    {
        StartGame();
        StatesUpTo("lobby");
        player.Steps(200);
    }

    // Buys what has this price. The reply is what the shop answers to the payment's receipt.
    void Pay(const char* price, std::optional<LocalServer::Reply> reply = {})
    {
        Press(price);
        // The receipt goes out only after BUY, so the reply can still be queued while the phone is
        // asking.
        EXPECT_TRUE(player.Until(IsDeviceAsking));
        if (reply) {
            reply->path = "/v1/resolve"; // others may be asked for at the same moment
            services.shop.Server.Answer(*reply);
        }
        Press("BUY");
    }

    void WaitFor(std::string_view text)
    {
        // Compares whole texts: a part of a longer one doesn't count.
        EXPECT_TRUE(player.Until([&] { return std::ranges::count(player.VisibleTexts(), text) > 0; }))
            << text;
    }

    // The chain must be on offer, because its info is taken from GetChain directly. The tests that
    // call this move the clock to a Sunday first.
    void OpenChain()
    {
        Get<WindowsManager>().Open(
            EndlessOfferWindowData{.ChainInfo = *Get<OfferFamilies>().GetChain("endless_chain")});
    }

    int64_t Dices() { return Get<GameDiceProgressManager>().Amount(); }
};

}

TEST_F(PurchasesTest, WhateverWasSoldArrivesOnceWheneverTheGameEnds)
{
    const int64_t before = Dices();
    // The fixed seed gives the same sequence of moments in every run.
    std::minstd_rand chance(1);
    int64_t purchases = 0;
    for (int32_t life = 0; life < 25; ++life) {
        Press("addMoney");
        // Lives 0, 5, 10, 15 and 20 take the free offer, the other 20 pay.
        Press(life % 5 == 0 ? "FREE" : "$2.99");
        if (life % 5 != 0)
            Press("BUY");
        // After 0 to 39 steps the kill may hit the payment, the window or the flying dice.
        player->Steps(int32_t(chance() % 40));
        // The result is ignored, for the button may not be there yet.
        if (chance() % 2)
            player->Press("COLLECT");
        Kill(4 * 3600);
        Rest();
        GetRunning<OwedItems>().PayAll(); // what is still flying
        purchases += DicesSold() > 0;
        ASSERT_EQ(Dices(), before + DicesSold()) << life;
    }
    // Equal sums alone would also pass if nothing were sold, so more than 20 of the 25 lives must
    // end with sold dice on the shop's books.
    EXPECT_GT(purchases, 20);
}

TEST_F(PurchasesTest, ThePhonesQuestionOutlastsALongPause)
{
    const int64_t before = Dices();
    Press("addMoney");
    Press("$2.99");
    player->Until(IsDeviceAsking);
    App::InjectPause(true);
    // Long enough for the game to begin anew when it returns, while the phone's question stays
    // open.
    runtime->Step(300);
    App::InjectPause(false);
    player->Steps(120); // the game has begun anew
    Press("BUY");
    player->Steps(40);
    Kill(0);
    Rest();
    GetRunning<OwedItems>().PayAll();
    // The comparison below would hold for no dice, too.
    EXPECT_GT(DicesSold(), 0);
    EXPECT_EQ(Dices(), before + DicesSold());
}

TEST_F(PurchasesAndNewsTest, WhatIsPaidForComesBeforeThePresentsOfTheDay)
{
    Rest();
    for (const char* button : {"addMoney", "$2.99", "BUY"})
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    Kill(24 * 3600); // before they are handed over
    // Nothing is pressed while waiting, so no window that came first is closed to make room for
    // the popup.
    EXPECT_TRUE(player->Until(
        [] { return GetRunning<WindowsManager>().IsOpened(WindowId::ShopPurchaseResultPopup); }));
}

TEST_F(OnlinePurchasesTest, ALatePaymentBringsDiceWithoutARestart)
{
    ExpectError("[IAP]");
    Begin();
    // Emptied, so that the roll at the end needs the dice just paid for: 0 + 350.
    Get<GameDiceProgressManager>().AddDices(-Dices());
    Press("addMoney");
    Pay("$2.99", LocalServer::Reply{.status = 503});
    WaitFor("Still on its way");
    for (const char* button : {"OK", "close"})
        Press(button);
    EXPECT_EQ(Dices(), 0);

    // Gives the game time to ask again after the 503. That reply is used up, so the shop can now
    // confirm.
    runtime.Step(60);
    Press("COLLECT");
    EXPECT_TRUE(player.Until([&] { return Dices() == 350; }));
    Press("ROLL");
    EXPECT_TRUE(player.Until([&] { return Get<GameStateManager>().Current() == GameState::Turn; }));
}

TEST_F(OnlinePurchasesTest, WhoeverWaitsInTheShopForHisDiceGetsThemThere)
{
    ExpectError("[IAP]");
    // Replaces the fixture's queue before the start reads it. A roll without dice then opens the
    // shop.
    services.configs.WindowQueue =
        R"({"Groups": [{"Triggers": [{"Trigger": "NoDice"}], "Windows": [{"Window": "ShopWindow"}]}]})";
    Begin();
    Get<GameDiceProgressManager>().AddDices(-Dices());
    Press("ROLL");
    Pay("$2.99", LocalServer::Reply{.status = 503});
    Press("OK");
    runtime.Step(60);
    Press("COLLECT");
}

TEST_F(OnlinePurchasesTest, SomethingFreeMayBeGrantedWhileTheGameStarts)
{
    Begin();
    int64_t before = Dices();
    // While the list is refused, the free offer isn't handed over, and so it is left for the next
    // game.
    services.game.Refuse("Purchase/list", 503);
    Press("addMoney");
    Press("FREE");
    player.Steps(60);
    services.game.Allow("Purchase/list");
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    StatesUpTo("lobby");
    // The game now hears of the purchase twice, from its list and from this message, but may pay
    // it only once: 10 dice, not 20.
    services.Push(
        Profile::OfferPurchasedNotifyMessage{.Purchase = Get<ZandorraIapManager>().GetPurchases()[0]});
    player.Steps(600);
    EXPECT_EQ(Dices(), before + 10);
}

TEST_F(OnlinePurchasesTest, AStartWaitsForNoListButWhatIsPaidComesAllTheSame)
{
    services.shop.Grant = {}; // without a message
    Begin();
    int64_t before = Dices();
    Press("addMoney");
    services.game.Refuse("Purchase/list", 503);
    Press("FREE");
    player.Steps(60);
    services.game.Allow("Purchase/list");
    // One silent answer for each list: the start has to reach the lobby without them, and a later
    // request gets through.
    for (const char* list : {"/profile/api/v1/Purchase/list", "/profile/api/v1/Referrals/state"})
        services.game.server.Answer({.fault = LocalServer::Reply::KeepsSilent, .path = list});
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    StatesUpTo("lobby");
    // Shows that the start went on before the list had come.
    EXPECT_TRUE(Get<ZandorraIapManager>().GetPurchases().empty());
    EXPECT_TRUE(player.Until([&] { return Dices() == before + 10; }));
}

TEST_F(OnlinePurchasesTest, AllThatTheLastGameHasLeftComesThoughItsListIsLate)
{
    services.shop.Grant = {}; // without a message
    // Three different amounts, so that a wrong sum hints at what is missing: 13 without the 5, 12
    // without the 6, 11 without the 7.
    for (uint32_t count : {5, 6, 7})
        services.shop.Change([&](SampleShop& shop) {
            shop.Pay(0, {}, {{.id = "Dice", .count = count}}, Json::Of(OfferTaskPayload()));
        });
    services.game.Refuse("Purchase/list", 503); // for longer than the start and the lobby ask at first
    ExpectError("Purchase/list");
    Begin();
    player.Steps(10 * 60);
    int64_t before = Dices();
    services.game.Allow("Purchase/list");
    auto isThere = [&] {
        // Pressed at each check, because the purchases may come in several windows.
        player.Press("COLLECT");
        return Dices() == before + 5 + 6 + 7;
    };
    EXPECT_TRUE(player.Until(isThere, 60));
}

TEST_F(OnlinePurchasesTest, ALatePaymentLeavesTheWindowThatSoldItInPeace)
{
    ExpectError("[IAP]");
    runtime.Step(6 * 24 * 3600); // on Sundays the chain is there
    Begin();
    OpenChain();
    Press("FREE");
    Pay("$0.99", LocalServer::Reply{.status = 503});
    Press("OK");
    int64_t before = Dices();
    runtime.Step(60);
    Press("COLLECT");
    EXPECT_TRUE(player.Until([&] { return Dices() > before; }));
    // The popup belongs to the queue. Only when that has ended does an open window prove that the
    // chain was left alone.
    EXPECT_TRUE(player.Until([&] { return !Get<WindowsQueueManager>().HaveActiveShowingQueue(); }));
    EXPECT_TRUE(Get<WindowsManager>().IsOpened(WindowId::EndlessOfferWindow));
}

TEST_F(OnlinePurchasesTest, ALatePaymentWaitsUntilTheNextOneIsOver)
{
    ExpectError("[IAP]");
    Begin();
    int64_t before = Dices();
    Press("addMoney");
    Pay("$2.99", LocalServer::Reply{.status = 503});
    Press("OK");
    Press("$0.99");
    EXPECT_TRUE(player.Until(IsDeviceAsking));
    // The older payment can be confirmed in this minute, while the phone still asks about the
    // newer one.
    runtime.Step(60);
    player.Steps(60);
    // Checked before each press: first with the phone's question open, then with the message about
    // the cancelled purchase. The popup may come only after OK.
    for (const char* button : {"CANCEL", "OK"}) {
        EXPECT_FALSE(Get<WindowsManager>().IsOpened(WindowId::ShopPurchaseResultPopup)) << button;
        Press(button);
    }
    Press("COLLECT");
    EXPECT_TRUE(player.Until([&] { return Dices() == before + 350; }));
}

// The answer to its order fails when he is paying for something else already.
TEST_F(OnlinePurchasesTest, SomethingFreeThatHasComeDisturbsNoPayment)
{
    ExpectError("[IAP]");
    Begin();
    int64_t before = Dices();
    Press("addMoney");
    // The failure is held back until Release, when the purchase itself has long gone through.
    services.shop.Server.Answer({.status = 500, .fault = LocalServer::Reply::ComesLate, .path = "/v1/order"});
    Press("FREE");
    // An empty result means that no order has been sent yet.
    auto findOrder = [this] {
        for (const LocalServer::Request& request : services.shop.Server.Requests()) {
            if (request.path == "/v1/order")
                return request.body;
        }
        return std::string();
    };
    ASSERT_TRUE(player.Until([&] { return !findOrder().empty(); }));
    auto order = FromJson<OrderRequestData>(findOrder());
    // Books the order with the key and the payload of the game's own request, as if only the
    // answer had failed.
    services.shop.Change([&](SampleShop& shop) { shop.Pay(0, order.offerKey, {}, order.metaData); });
    Press("COLLECT");
    EXPECT_TRUE(player.Until([&] { return Dices() == before + 10; }));
    EXPECT_THAT(player.VisibleTexts(), testing::Not(testing::Contains("FREE")));

    Press("$2.99");
    EXPECT_TRUE(player.Until(IsDeviceAsking));
    // Now the old failure arrives in the middle of the new payment and must not show a popup.
    services.shop.Server.Release();
    player.Steps(60);
    EXPECT_FALSE(Get<WindowsManager>().IsOpened(WindowId::SystemPopup));
    for (const char* button : {"BUY", "COLLECT"})
        Press(button);
    EXPECT_TRUE(player.Until([&] { return Dices() == before + 10 + 350; }));
}

// He looks at it once more while his payment is on its way.
TEST_F(OnlinePurchasesTest, APackThatIsPaidLateIsNotSoldAgain)
{
    ExpectError("[IAP]");
    Begin();
    std::vector<OfferItemInfo> offers = Get<GameOffers>().GetOffers(OfferPlacement::MainScreen);
    auto starter = std::ranges::find(offers, "starter", &OfferItemInfo::Key);
    ASSERT_NE(starter, offers.end());
    auto open = [&] {
        Get<WindowsManager>().Open(OfferStarterSpecialPackPopupData{.Offer = *starter});
        player.Steps(40);
    };
    open();
    Pay("$0.99", LocalServer::Reply{.status = 503});
    Press("OK");
    // Opened with the same offer data as before the payment, so these can't tell the window that
    // the pack is sold.
    open();
    runtime.Step(60);
    Press("COLLECT");
    EXPECT_FALSE(Get<WindowsManager>().IsOpened(WindowId::OfferStarterSpecialPackPopup));
}

TEST_F(OnlinePurchasesTest, WhoHasPaidForNothingIsSentToTheHelp)
{
    ExpectError("[IAP]");
    const LocalServer::Reply refusal{.status = 400, .body = R"({"code":7})"};
    Begin();
    Press("addMoney");
    Pay("$2.99", refusal);
    WaitFor("Payment not confirmed");
    Press("HELP");
    player.Steps(60);
    EXPECT_TRUE(Get<SupportOverlay>().IsOpen());
    Get<SupportOverlay>().Close();

    // The same, but late, and the player ends the game before he has read it.
    Pay("$2.99", LocalServer::Reply{.status = 503});
    Press("OK");
    // The 503 has only put the decision off, and the next attempt meets the refusal.
    services.shop.Server.Answer(refusal);
    runtime.Step(60);
    WaitFor("Payment not confirmed");
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    // Nobody has pressed a button of the message, so the next game has to show it again.
    StatesUpTo("lobby");
    WaitFor("Payment not confirmed");
}

TEST_F(OnlinePurchasesTest, WhatIsPaidComesWithoutThePushConnection)
{
    LocalSettings settings = services.Settings();
    settings.Test.Hub = "http://127.0.0.1:1/"; // where nobody listens
    // Overwrites the file that the fixture wrote, before the start reads it.
    Files::Write(App::SettingsFile(), ToJson(settings));
    Begin();
    int64_t before = Dices();
    Press("addMoney");
    Pay("$2.99");
    EXPECT_TRUE(player.Until([&] { return player.Press("COLLECT"); }, 5)); // before he is told to wait
    EXPECT_TRUE(player.Until([&] { return Dices() == before + 350; }));
}

// The phone's question outlasts the game that has asked it.
TEST_F(OnlinePurchasesTest, ANewGameHearsWhatBecomesOfAnOlderOnesPayment)
{
    // Leaves the phone's question open across a restart, so that the answer reaches a game that
    // didn't ask for it.
    auto ask = [this] {
        Press("addMoney");
        Press("$2.99");
        EXPECT_TRUE(player.Until(IsDeviceAsking));
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        StatesUpTo("lobby");
        player.Steps(200);
    };
    services.shop.Grant = {}; // without a message
    Begin();
    int64_t before = Dices();
    ask();
    Press("BUY");
    EXPECT_TRUE(player.Until([&] { return player.Press("COLLECT"); }, 10));
    EXPECT_TRUE(player.Until([&] { return Dices() == before + 350; }));
    player.Steps(200);

    ExpectError("[IAP]");
    ask();
    // The first payment was confirmed. This one is refused, and the new game has to report that as
    // well.
    services.shop.Server.Answer({.status = 400, .body = R"({"code":7})"});
    Press("BUY");
    WaitFor("Payment not confirmed");
}

TEST_F(OnlinePurchasesTest, WhatAnotherDeviceHasTakenIsShownWhereItWasBought)
{
    ExpectError("Purchase/list");
    Begin();
    int64_t before = Dices();
    Press("addMoney");
    services.game.Refuse("Purchase/list", 503); // which wouldn't list it any longer
    Pay("$2.99");
    Press("COLLECT");
    EXPECT_TRUE(player.Until([&] { return Dices() == before + 350; }));
}

TEST_F(OnlinePurchasesTest, TheNewsOfAnotherPurchaseMayBringOne)
{
    services.shop.Grant = {}; // without a message
    Begin();
    int64_t before = Dices();
    Press("addMoney");
    Pay("$2.99");
    // Pushed earlier, the message might find an order that isn't settled yet, and there would be
    // nothing to fetch.
    EXPECT_TRUE(player.Until([&] {
        List<SampleOrder> orders = services.shop.Orders();
        return !orders.empty() && orders.back().IsCompletedOrApproved();
    }));
    // It names another order and says nothing of the real one, which the game has to look up
    // itself.
    services.Push(
        Profile::OfferPurchasedNotifyMessage{.Purchase = Profile::PurchaseDto{.OrderId = "of last year"}});
    Press("COLLECT");
    EXPECT_TRUE(player.Until([&] { return Dices() == before + 350; }));
}

// The game sends a payload along with each purchase. A service may return it only in a message, or lose it.
TEST_F(OnlinePurchasesTest, AChainGoesOnWithoutTheWordsThatWereSentAlong)
{
    bool isTold = true;
    services.shop.Grant = [&](SampleOrder order) {
        // The exchange leaves the order without its payload, so the shop can't return it later,
        // and the message is its only carrier.
        Json sentAlong = std::exchange(order.metaData, {});
        services.shop.Change([&](SampleShop& shop) { shop.Put(order); });
        Profile::OfferPurchasedNotifyMessage message;
        message.Purchase = Profile::PurchaseDto{.OrderId = order.orderId};
        message.DeveloperPayload = isTold ? sentAlong : Json();
        services.Push(message);
    };
    runtime.Step(6 * 24 * 3600); // on Sundays the chain is there
    Begin();
    OpenChain();
    Press("FREE");
    Pay("$0.99");
    Press("COLLECT");
    isTold = false;
    // The free offer is unlocked, but the payload that comes with it is lost.
    for (const char* button : {"FREE", "COLLECT"})
        Press(button);
    // Gives the game time to deal with the purchase. Without the payload it must still not leave a
    // window that can't be closed.
    player.Steps(10 * 60);
    Press("close");
    EXPECT_TRUE(player.Until([&] { return Get<WindowsManager>().TotalOpened() == 0; }));
}

TEST_F(OnlinePurchasesTest, WhoPlaysForSomebodyElseHearsNothingOfHisPayment)
{
    ExpectError("User has been changed!");
    Begin();
    Press("addMoney");
    Pay("$2.99", LocalServer::Reply{.body = R"({"id":"another","uid":7,"st":2})"});
    player.Steps(300);
    // The shop answered for another user, so this player gets no word about the payment and can go
    // on to close the window.
    EXPECT_THAT(player.VisibleTexts(), testing::Not(testing::Contains("Payment not confirmed")));
    Press("close");
}

TEST_F(OnlinePurchasesTest, PaidOffersComeBackWithThePhonesStore)
{
    ExpectError("it is being updated");
    ExpectError("NotInitializedError");
    // Only the next attempt to open the store fails, so a later one can succeed and bring the
    // prices back.
    Recorder::Next("store.initialize", {ServiceAnswer::Failure, 0, "it is being updated"});
    Begin();
    Get<WindowsManager>().Open(PiggyPathWindowData{.Info = *Get<BattlePassService>().GetInfo("pass")});
    Press("unlock");
    WaitFor("No answer from the store");
    for (const char* button : {"OK", "close", "addMoney"})
        Press(button);
    // As long as the store is closed, the shop doesn't show what costs money.
    EXPECT_THAT(player.VisibleTexts(), testing::Not(testing::Contains("$2.99")));
    runtime.Step(30);
    WaitFor("$2.99");
}

TEST_F(OnlinePurchasesTest, NewOffersHaveTheirButtonsThoughThePhonesStoreIsClosed)
{
    OfferResponseData catalogue = SampleShop::ReadCatalogue();
    services.shop.Restock(catalogue);
    Begin();
    ++catalogue.nonce;
    // The new entry has no price, so its button doesn't depend on the store.
    catalogue.offers.push_back(Json::Parse(
        R"({"key": "present", "pri": 1, "pla": ["MainScreen"], "ent": [{"id": "Dice", "num": 5}]})"));
    services.shop.Restock(catalogue);
    ExpectError("it is being updated");
    // Queued after the start, so that it is the reload that meets the closed store.
    Recorder::Next("store.initialize", {ServiceAnswer::Failure, 0, "it is being updated"});
    Get<UdpService>().EVENT_RECEIVED.Invoke({UdpEventId::OffersReload});
    EXPECT_TRUE(player.Until([this] { return Get<OfferButtons>().Find("offer present") != nullptr; }));
}

TEST_F(OnlinePurchasesTest, APrizeOfALaterVersionHidesNoOther)
{
    std::string catalogue = ToJson(SampleShop::ReadCatalogue());
    // The blank after the 5 keeps longer numbers such as 50 from being replaced.
    for (const char* known : {R"("id": "Income", "amount": 5 )", R"("id": "Dice", "amount": 40 )"})
        catalogue = Replace(catalogue, known, R"("id": "Hologram", "amount": 1)");
    services.shop.Restock(FromJson<OfferResponseData>(catalogue));
    Begin();
    // The chain is withheld as a whole, whereas the path and the stamp card below must open in
    // spite of a prize that the game doesn't know.
    EXPECT_FALSE(Get<OfferFamilies>().GetChain("progress_chain")); // nobody should pay for what isn't shown
    auto& windows = Get<WindowsManager>();
    windows.Open(PiggyPathWindowData{.Info = *Get<BattlePassService>().GetInfo("pass")});
    EXPECT_TRUE(windows.IsOpened(WindowId::PiggyPathWindow));
    Press("close");
    windows.Open(EventStampClubWindowData{.Info = *Get<StampsService>().GetInfo("stamps")});
    EXPECT_TRUE(windows.IsOpened(WindowId::EventStampClubWindow));
}
