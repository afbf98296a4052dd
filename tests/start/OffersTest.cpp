/*
 * Plays through offers that consist of several parts, namely chains, errands, passes and stamp
 * cards, and checks that whatever they give arrives exactly once. The offline tests kill the game
 * or let days pass and compare the player's money and dice with the orders that the sample shop
 * remembers. The online ones do the same against local services whose answers can be lost, delayed
 * or refused. Prizes arrive in two stages, a claim and then a COLLECT, and may still be flying
 * after that, so the tests let the game run on or pay out what is owed before they count.
 */
#include "app/states/AppStateManager.h"
#include "base/Text.h"
#include "features/cards/GameCardsManager.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/OfferButtons.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "start/CountDices.h"
#include "start/KilledGame.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowId.h"

#include <random>

using namespace Game;
using testing::Contains, testing::IsSupersetOf;

namespace {

// Offers that come by themselves.
constexpr const char* queue = R"({"Groups": [{"Triggers": [{"Trigger": "NoMoney"}], "Windows": [
    {"Window": "OfferTaskPopup", "OfferPlacement": "MainScreen", "Priority": 2},
    {"Window": "EndlessOfferWindow", "OfferId": "progress_chain", "Priority": 1}]}]})";

// The queue reacts only to a lack of money, so at a start no window from it stands in the way of
// the buttons.
struct OffersTest : KilledGame {
    OffersTest() : KilledGame({.queue = queue}) {}

    // The chain begins on a Sunday and ends on the same day.
    void WaitForSunday() { Kill(6 * 24 * 3600); }

    // Waits until the button can be pressed, since it may belong to a window that is still
    // opening. The few steps afterwards let the press take effect before the next check.
    void Press(std::string_view button)
    {
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
        player->Steps(5);
    }
    void PressTimer(std::string_view beginning)
    {
        // The rest of the caption changes as time runs, so the button is found by its beginning
        // and then pressed by its full text. The list has to outlive the press, as the text
        // belongs to it.
        std::vector<std::string> texts = player->VisibleTexts();
        auto timer =
            std::ranges::find_if(texts, [&](const std::string& text) { return text.starts_with(beginning); });
        ASSERT_NE(timer, texts.end()) << beginning;
        Press(*timer);
    }
    void OpenChain(const char* key)
    {
        // The chain must be on sale at this moment, because what GetChain() finds is used without
        // a check. For the endless chain this means a Sunday.
        GetRunning<WindowsManager>().Open(
            EndlessOfferWindowData{.ChainInfo = *GetRunning<OfferFamilies>().GetChain(key)});
        player->Steps(30);
    }
    void Visit(int32_t shops)
    {
        // Counts the visits directly instead of walking round the board, so no throw changes the
        // player's money or dice meanwhile.
        GetRunning<GameMissionsProcessor>().Count(GameActionType::CellBusiness, shops);
        player->Steps(5);
    }

    // As the shop remembers it.
    int64_t DicesSold() { return CountDices(GetRunning<SampleShop>().Orders()); }
};

using OnlineOffersTest = OnlineGameTest;

// The buttons show the time that is left. With these words they begin.
constexpr const char* errand = "29m";
constexpr const char* balloons = "1d";

}

TEST_F(OffersTest, EachOfferOfAChainOpensTheNext)
{
    WaitForSunday();
    int64_t money = Money(), dices = Dices();
    OpenChain("endless_chain");
    EXPECT_THAT(player->VisibleTexts(), IsSupersetOf({"Lucky chain", "🔒 $0.99"}));
    // The locked offer can be pressed but only explains itself. The same price without the lock
    // appears once the free offer before it is taken.
    Press("🔒 $0.99");
    EXPECT_THAT(player->VisibleTexts(), Contains("First take the one before it."));
    Press("FREE");
    Press("$0.99"); // open now
    EXPECT_EQ(Money(), money + 6000);

    // A cancelled payment must neither give the dice nor move the chain on: the count stays as it
    // was, and the same offer can be pressed again.
    Press("CANCEL");
    Press("OK");
    EXPECT_EQ(Dices(), dices);
    Press("$0.99");
    EXPECT_THAT(player->VisibleTexts(), Contains("🎲\u00A060"));
    Press("BUY");
    Press("COLLECT");
    Press("FREE");
    player->Steps(60); // they fly up to the window's counter
    EXPECT_EQ(Dices(), dices + 60);
}

TEST_F(OffersTest, PointsOfAChainBringPrizes)
{
    int64_t money = Money();
    Press("▲"); // there are more buttons than can be seen
    player->Steps(40);
    PressTimer(balloons);
    Press("FREE");
    EXPECT_TRUE(player->Until(
        [&] { return testing::Matches(Contains("1 / 2"))(player->VisibleTexts()); }, 4)); // a point has flown
    Press("FREE");
    Press("COLLECT"); // the first prize
    player->Steps(120);
    EXPECT_THAT(player->VisibleTexts(), IsSupersetOf({"0 / 3", "$0.99"}));
    // The two free offers bring 4000 and 8000, and their two points reach the first prize of
    // 10'000. The points then start again at 0 of the 3 that the next prize needs.
    EXPECT_EQ(Money(), money + 4000 + 8000 + 10'000);
}

TEST_F(OffersTest, AFreeOfferMayArriveWhenItsChainIsOver)
{
    String window;
    auto& windows = GetRunning<WindowsManager>();
    // Remembers the id of the opened chain window, which the late purchase has to carry in its
    // payload. Other windows open during the purchases too, and their data has another type, so
    // they are passed over.
    windows.OPEN.Add(&windows, [&](WindowId id, const AnyWindowData& data) {
        if (id == EndlessOfferWindowData::Id())
            window = data->OpenId;
    });
    OpenChain("progress_chain");
    for (const char* button :
        {"FREE", "FREE", "COLLECT", "$0.99", "BUY", "COLLECT", "$1.99", "BUY", "COLLECT"}) {
        Press(button);
        player->Steps(120);
    }
    EXPECT_TRUE(player->Until([&] { return windows.IsOpened(RewardWindowData::Id()); }));

    int64_t dices = Dices();
    IapPayload payload;
    payload.IsFree = true;
    payload.OpenId = window;
    // The chain is sold out by now and its last reward is on show. A free purchase that still
    // names that chain's window must be paid all the same, here with 7 dice.
    GetRunning<ZandorraIapManager>().ProcessPurchase({.OrderId = "late",
        .Items = {{DiceItem(), 7}},
        .Metadata = Json::Of(Map<String, Json>{{"IapPayload", Json::Of(payload)}})});
    EXPECT_EQ(Dices(), dices + 7);
}

TEST_F(OffersTest, AnErrandPaysWhenItIsDone)
{
    int64_t money = Money();
    Visit(3);
    PressTimer(errand);
    EXPECT_THAT(player->VisibleTexts(), IsSupersetOf({"Stop at 5 shops", "3 / 5"}));
    Press("🔒 Free prize when done");
    EXPECT_THAT(player->VisibleTexts(), Contains("First run the errand, then it's yours."));
    Press("close");
    Visit(2);
    Press("OPEN");
    EXPECT_TRUE(player->Until([this] { return player->Press("close"); })); // which claims it, too
    // This is a single try without waiting. Closing the window has claimed the prize, and until it
    // comes the player mustn't be able to go on to something else.
    EXPECT_FALSE(player->Press("BUILD"));                                  // before the prize is there
    Press("COLLECT");
    player->Steps(120);
    EXPECT_THAT(player->VisibleTexts(), Contains("Go round the board 2 times"));
    EXPECT_EQ(Money(), money + 4000);
}

TEST_F(OffersTest, WhatThePlayerHasReachedOutlastsTheGame)
{
    int64_t money = Money();
    // Three visits in one life and two in the next make the five that the errand needs, so the
    // prize is due only if the first three were stored. The second kill comes when it is earned
    // but not yet claimed.
    Visit(3);
    Kill();
    Visit(2);
    Kill();
    Press("OPEN");
    Press("COLLECT"); // claims it
    Press("COLLECT");
    player->Steps(120);
    EXPECT_EQ(Money(), money + 4000);
}

// The game ends before its window claims them.
TEST_F(OffersTest, PrizesOfAChainComeThoughItIsSoldOutAndOver)
{
    for (ZandorraSDK::SampleLogic& logic : GetRunning<SampleShop>().Data.Logics) {
        if (logic.logic.key != "progress_chain")
            continue;
        // The state is read out as a copy, so the changes count only once it is written back. An
        // empty offer key stands for a chain that is sold out, and 2 + 3 points are just enough
        // for both prizes, 10'000 in money and 50 dice.
        auto state = logic.state.As<OfferProgressChainState>();
        state.position = 4;
        state.offerKey = "";
        state.balance = 2 + 3;
        logic.state = Json::Of(state);
    }
    Visit(1); // gives the shop a reason to store the state
    int64_t money = Money(), dices = Dices();
    // Three days later the chain is over as well, so the prizes have to come at the start without
    // its window.
    Kill(3 * 24 * 3600);
    Press("COLLECT");
    Press("COLLECT");
    Rest();
    player->Steps(120); // the dice fly
    EXPECT_EQ(Money(), money + 10'000);
    EXPECT_EQ(Dices(), dices + 50);
}

TEST_F(OffersTest, PassesAndStampCardsHaveButtons)
{
    GetRunning<GameMissionsProcessor>().Count(GameActionType::PassLap, 40); // three prizes
    player->Steps(5);
    EXPECT_THAT(player->VisibleTexts(), Contains("3"));
    PressTimer("1d");
    EXPECT_TRUE(GetRunning<WindowsManager>().IsOpened(WindowId::EventStampClubWindow));
}

TEST_F(OffersTest, TheQueueShowsWhatTheDesignersHaveNamed)
{
    GetRunning<WindowsQueueManager>().FireQueueTrigger(QueueTriggerType::NoMoney);
    // The errand has priority 2 and the chain 1, so the larger number comes first. The chain
    // appears only when the errand's window is closed.
    for (const char* title : {"A little errand", "Balloon street"}) {
        player->Steps(60);
        EXPECT_THAT(player->VisibleTexts(), Contains(title));
        Press("close");
    }
}

TEST_F(OffersTest, WhateverAChainHasSoldArrivesOnceWheneverTheGameEnds)
{
    WaitForSunday();
    const int64_t before = Dices();
    // A fixed seed makes the moments look random but repeats them in each run, so a failure in a
    // certain life can be seen again.
    std::minstd_rand chance(1);
    for (int32_t life = 0; life < 20; ++life) {
        OpenChain("endless_chain");
        // Depending on how far the chain has come, its open offer is free or has one of two
        // prices. Only the paid ones ask for a confirmation.
        if (!player->Press("FREE")) {
            player->Press("$0.99") || player->Press("$1.99");
            Press("BUY");
        }
        player->Steps(int32_t(chance() % 60));
        // In about half of the lives the reward is collected before the kill, in the others it is
        // left for the next start. Both ways must give the same sum.
        if (chance() % 2)
            player->Press("COLLECT");
        Kill();
        Rest();
        GetRunning<OwedItems>().PayAll(); // what is still flying
        ASSERT_EQ(Dices(), before + DicesSold()) << life;
    }
    // Without this the test would also pass if nothing had been sold at all.
    EXPECT_GT(DicesSold(), 300);
}

TEST(EndlessOfferInfoTest, ShowsTheNextOffersOfAChain)
{
    // Writes the row as text: "-" marks an offer that is taken, "!" the one that is open, and a
    // later one has no mark. The signs are picked by the number of the state, so they depend on
    // the order of its values. The offers themselves are empty, as only their positions matter.
    auto getRow = [](int32_t count, int32_t position, int32_t bought, List<int32_t> endless,
                      bool isSold = false) {
        auto state = std::make_shared<EndlessChainState>();
        state->offersKeys = List<String>::OfSize(size_t(count));
        state->position = position;
        state->count = bought;
        state->endless = endless;
        state->done = isSold;
        EndlessOfferInfo chain(EndlessChainInfo{
            "chain", state, std::make_shared<EndlessChain>(), std::vector<Offer>(size_t(count))});
        std::string row;
        for (const EndlessOfferItem& item : chain.Row) {
            constexpr const char* signs[] = {"-", "!", ""};
            row += fmt::format(" {}{}", signs[size_t(item.State)], item.Position);
        }
        return row;
    };
    // The row has room for six and begins with the open offer, so 2 to 7 are shown and the two
    // that were taken are not.
    EXPECT_EQ(getRow(9, 2, 2, {}), " !2 3 4 5 6 7");
    // The last offer is in view, so one that was taken fills the row.
    EXPECT_EQ(getRow(9, 4, 4, {}), " -3 !4 5 6 7 8");
    EXPECT_EQ(getRow(4, 2, 2, {}), " -0 -1 !2 3");
    EXPECT_EQ(getRow(4, 4, 4, {}), " -0 -1 -2 -3");
    EXPECT_EQ(getRow(4, 2, 2, {}, true), " -0 -1 -2 3"); // offer 2 is sold, but the chain hasn't moved on yet
    // Behind offer 4, the last of five, the row goes on with 1 and not with 0, because the endless
    // part doesn't include the first offer.
    EXPECT_EQ(getRow(5, 2, 2, {1, 3}), " !2 3 4 1 2 3");
    // After the first round only the endless part is left.
    EXPECT_EQ(getRow(5, 2, 6, {1, 3}), " !2 1 2 1 2 1");
}

// Answers of the shop get lost, and the game begins anew now and then.
TEST_F(OnlineOffersTest, WhateverAChainHasSoldArrivesOnceThroughABadNetwork)
{
    services.configs.WindowQueue = R"({"Groups": [
        {"Triggers": [{"Trigger": "Login"}], "Windows": [{"Window": "ShopPurchaseResultPopup"}]}]})";
    // Presses whatever button is there until no window is left. A purchase may need several
    // windows, and one that was interrupted can bring its own, so the order isn't fixed. The limit
    // ends the test if a window keeps coming back.
    auto rest = [this] {
        player.Steps(300);
        for (int32_t i = 0; Get<WindowsManager>().TotalOpened() > 0; ++i) {
            ASSERT_LT(i, 100);
            for (const char* button : {"BUY", "COLLECT", "OK", "close"})
                player.Press(button);
            player.Steps(60);
        }
        Get<OwedItems>().PayAll(); // what is still flying
    };
    ExpectError("[IAP]");
    runtime.Step(6 * 24 * 3600);   // on Sundays the chain is there
    services.shop.GoodAnswers = 2; // loses the third answer, which describes the chains
    services.shop.NextFault = LocalServer::Reply::HangsUp;
    StartGame();
    StatesUpTo("lobby");
    rest();
    runtime.Step(31); // half a minute later the game asks for them again
    rest();
    auto dices = [this] { return Get<GameDiceProgressManager>().Amount(); };
    // Counted only after the start has settled, so that dice from the login aren't taken for sold
    // ones.
    const int64_t before = dices();
    for (int32_t i = 0; i < 16; ++i) {
        auto chain = Get<OfferFamilies>().GetChain("endless_chain");
        ASSERT_TRUE(chain);
        Get<WindowsManager>().Open(EndlessOfferWindowData{.ChainInfo = *chain});
        player.Steps(40);
        // Moves the lost answer from the first after the press to the fourth, so that over the
        // rounds different requests of a purchase are hit.
        services.shop.GoodAnswers = i % 4;
        services.shop.NextFault = LocalServer::Reply::HangsUp;
        player.Press("FREE") || player.Press("$0.99") || player.Press("$1.99");
        rest();
        // Starts the game anew in rounds 4, 9 and 14, so leftovers of a broken purchase have to
        // survive a restart too.
        if (i % 5 == 4) {
            services.shop.NextFault = LocalServer::Reply::None; // a start would have to be repeated
            Get<AppStateManager>().SwitchToState(AppState::Restart);
            StatesUpTo("lobby");
            rest();
        }
    }
    // The orders are those of the services, so a purchase counts as sold even if the game has
    // never got the answer to it. The player must have its dice nevertheless, and just once.
    int64_t sold = CountDices(services.shop.Orders());
    EXPECT_GT(sold, 200);
    EXPECT_EQ(dices(), before + sold);
}

TEST_F(OnlineOffersTest, TheServicesPayForAnErrand)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    int64_t money = Get<InventoryManager>().GetItemAmount(MoneyItem());
    services.shop.Report(int32_t(GameActionType::CellBusiness), 5);
    for (const char* button : {"OPEN", "close", "COLLECT"})
        Press(button);
    // The game's own amount and the one it knows from the services have to agree. If both are
    // right, the prize was neither added on the device alone nor paid twice.
    EXPECT_TRUE(player.Until([&] {
        auto& inventory = Get<InventoryManager>();
        return inventory.GetItemAmount(MoneyItem()) == money + 4000 &&
               inventory.GetServerItemAmount(MoneyItem()) == money + 4000;
    }));
}

TEST_F(OnlineOffersTest, WhatIsTakenForNowHidesUntilItIsBack)
{
    services.configs.WindowQueue = R"({"Groups": [{"Triggers": [{"Trigger": "Login"}], "Windows": [
        {"Window": "OfferStarterSpecialPackPopup", "OfferId": "present"}]}]})";
    OfferResponseData catalogue = SampleShop::ReadCatalogue();
    catalogue.offers.push_back(Json::Parse(R"({"key": "present", "pri": 1, "pla": ["MainScreen"],
        "thr": 3600, "thrn": 1, "ent": [{"id": "Dice", "num": 5}], "add": {"Title": "CALENDAR_TITLE"}})"));
    services.shop.Restock(catalogue);
    auto begin = [this] {
        StatesUpTo("lobby");
        player.Steps(200);
        return Get<WindowsManager>().IsOpened(WindowId::OfferStarterSpecialPackPopup);
    };
    // The button is looked up only after begin() has reached the lobby; && and || keep this order.
    auto hasButton = [this] { return Get<OfferButtons>().Find("offer present") != nullptr; };
    StartGame();
    EXPECT_TRUE(begin() && hasButton());
    Press("FREE");
    Press("COLLECT");
    player.Steps(200);
    EXPECT_FALSE(hasButton());
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_FALSE(begin() || hasButton());
    // After the 3600 s that the offer stays away, a new start is still needed, since its window
    // comes with the login.
    runtime.Step(3600);
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    EXPECT_TRUE(begin() && hasButton());
}

TEST_F(OnlineOffersTest, WhatAChainHasGivenStaysTickedThoughItsOrderIsAnsweredLate)
{
    runtime.Step(6 * 24 * 3600); // on Sundays the chain is there
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    auto open = [this] {
        Get<WindowsManager>().Open(
            EndlessOfferWindowData{.ChainInfo = *Get<OfferFamilies>().GetChain("endless_chain")});
        player.Steps(40);
    };
    open();
    services.shop.NextFault = LocalServer::Reply::ComesLate;
    Press("FREE");
    Press("close"); // when he has got it
    open();
    // The answer to the order is still held back here, so the game itself must remember that the
    // offer was taken. After the release the chain has to go on to the next price.
    EXPECT_THAT(player.VisibleTexts(), testing::Not(Contains("FREE")));
    services.shop.Server.Release();
    Press("$0.99");
}

// The game claims it at its start, and the window for late purchases may be faster.
TEST_F(OnlineOffersTest, APrizeThatWasLeftIsPaidOnceThoughThePurchasesAreListedLate)
{
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    services.shop.Grant = {}; // without a message
    services.shop.Change([](SampleShop& shop) {
        auto& logics = shop.Data.Logics;
        auto chain = std::ranges::find(
            logics, "progress_chain", [](const ZandorraSDK::SampleLogic& logic) { return logic.logic.key; });
        auto state = chain->state.As<OfferProgressChainState>();
        state.balance = 2;
        chain->state = Json::Of(state);
        ++shop.Data.LogicChanges;
    });
    // The balance was changed behind the game's back, so it has to fetch the state before it can
    // know of the prize that is due.
    EXPECT_TRUE(Finish(Get<OfferProgressChainService>().UpdateState()));
    services.game.Refuse("Purchase/list", 503);
    ExpectError("Purchase/list");
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    StatesUpTo("lobby");
    auto money = [this] { return Get<InventoryManager>().GetItemAmount(MoneyItem()); };
    int64_t before = money();
    // Waits until the claim has reached the shop while the list of purchases is still refused.
    // Only then is the list allowed, so the same prize can come in two ways.
    EXPECT_TRUE(player.Until([this] { return !services.shop.Orders().empty(); }));
    EXPECT_TRUE(player.Until([this] { return Get<WindowsQueueManager>().MayDisturb(Peace::Pause); }));
    services.game.Allow("Purchase/list");
    Press("COLLECT");
    player.Steps(15 * 60); // the claim waits for 10 s
    // A second payment would show as another reward window or as 20'000 instead of 10'000.
    EXPECT_EQ(Get<WindowsManager>().TotalOpened(), 0);
    EXPECT_EQ(money(), before + 10'000);
}

// They refuse to open what they haven't given.
TEST_F(OnlineOffersTest, APackIsThePlayersOnceTheServicesKnowOfIt)
{
    ExpectError("Purchase/list");
    std::string catalogue = ToJson(SampleShop::ReadCatalogue());
    catalogue = Replace(catalogue, R"("task_income_2", "ent": [{ "id": "Income", "num": 2 }])",
        R"("task_income_2", "ent": [{ "id": "CardPack__season_common", "num": 1 }])");
    services.shop.Restock(FromJson<OfferResponseData>(catalogue));
    StartGame();
    StatesUpTo("lobby");
    player.Steps(200);
    services.shop.Report(int32_t(GameActionType::CellBusiness), 5);
    services.game.Refuse("Purchase/list", 404);
    Press("OPEN");
    Press("close");
    // The shop has given the pack, but the services can't list it yet. The game must hold the
    // reward back until they do, so the press has to fail for the whole wait.
    EXPECT_FALSE(player.Until([this] { return player.Press("COLLECT"); }, 10));
    services.game.Allow("Purchase/list");
    Press("COLLECT");
    auto countCards = [this] { return Get<GameCardsManager>().GetState()->Cards.Count(); };
    EXPECT_TRUE(player.Until([&] { return countCards() > 0; }));
    int32_t cards = countCards();
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    StatesUpTo("lobby");
    player.Steps(200);
    // After a restart the same purchase mustn't be opened again: the number of cards stays, and no
    // purchase is left waiting.
    EXPECT_EQ(countCards(), cards);
    EXPECT_TRUE(Get<ZandorraIapManager>().GetPurchases().empty());
}
