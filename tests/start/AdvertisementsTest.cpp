/*
 * Plays advertisements through a running game and checks what they pay, when they appear and how
 * the game and the services settle the reward. A test prepares the sample services through
 * settings, a restocked catalogue or an answer queued in Recorder, presses buttons by their
 * captions, then compares balances, opened windows and recorded calls. An answer has to be queued
 * before the press that leads to its call. Money has two sides, the amount the game holds and the
 * one the server knows, and several tests end by waiting until both are equal.
 */
#include "ExpectError.h"
#include "app/states/AppStateManager.h"
#include "engine/services/Recorder.h"
#include "features/analytics/BackOffice.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/board/scene/BoardView.h"
#include "game/city/GameCityManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/shop/AdsManager.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/OfferFamilies.h"
#include "server/BoardServer.h"
#include "shared/board/Stars.h"
#include "shared/board/TurnOutputs.h"
#include "start/OnlineGameTest.h"
#include "start/PlayUntilAttack.h"
#include "ui/windows/WindowId.h"

using namespace Game;
using ZandorraSDK::SampleOrder;
using ZandorraSDK::SampleShop;

namespace {

struct AdvertisementsTest : OnlineGameTest {
    // What the game reads while it starts, such as the window queue or the offers, has to be set
    // before this is called.
    void Begin()
    {
        StartGame();
        StatesUpTo("lobby");
        player.Steps(200);
    }

    // Changes the offers with this key in a newly read catalogue and restocks the shop with the
    // result. A key that matches nothing changes no offer and reports no error.
    void Change(std::string_view key, void (*change)(OfferData& offer))
    {
        OfferResponseData catalogue = SampleShop::ReadCatalogue();
        for (Json& entry : catalogue.offers) {
            auto offer = entry.As<OfferData>();
            if (offer.key == key)
                change(offer);
            // The offer is a typed copy, so a change reaches the catalogue only by being written
            // back here.
            entry = Json::Of(offer);
        }
        services.shop.Restock(catalogue);
    }

    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    int64_t Dices() { return Get<GameDiceProgressManager>().Amount(); }
    bool IsOpened(WindowId window) { return Get<WindowsManager>().IsOpened(window); }

    // The server may lag behind the game, so this polls, reading both amounts anew at each
    // attempt. It compares money alone; dice are not looked at.
    void ExpectTheServicesAgree()
    {
        EXPECT_TRUE(player.Until([&] {
            return Get<InventoryManager>().GetServerItemAmount(MoneyItem()) == Money();
        })) << Get<InventoryManager>().GetServerItemAmount(MoneyItem())
            << " and " << Money();
    }

    // Counts by the name of the operation, whatever its arguments. The result is a running total
    // and not the number since the last check, which is why a test can expect 1 and later 2.
    size_t CountCalls(std::string_view operation)
    {
        return size_t(std::ranges::count(Recorder::Calls(), operation, &ServiceCall::operation));
    }

    // Collects the rewards that come meanwhile.
    void BeBackAtTheBoard()
    {
        EXPECT_TRUE(player.Until(
            [&] {
                // Either button may be absent at a given moment, so the results of the presses are
                // ignored.
                for (const char* button : {"CONTINUE", "COLLECT"})
                    player.Press(button);
                // Both conditions are needed, as a window can still be open when the board itself
                // is idle.
                return Get<GameStateManager>().Current() == GameState::Idle &&
                       Get<WindowsManager>().TotalOpened() == 0;
            },
            60));
    }
};

}

TEST_F(AdvertisementsTest, EachPaysOnceWhateverHasGoneWrongBefore)
{
    ExpectError("[IAP]");
    Begin();
    int64_t before = Money();
    Press("addMoney");
    // The mishaps run one after another in the same session, and each prepares its trouble just
    // before the next press. The wrapper type lets the one that captures the fixture stand beside
    // those that capture nothing.
    const std::function<void()> mishaps[] = {
        [] { Recorder::Next("ads.rewarded.reward", {ServiceAnswer::Failure}); }, // it has ended too early
        [] { Recorder::Next("ads.rewarded.show", {ServiceAnswer::Failure}); },
        [] { Recorder::Next("ads.rewarded.show", {ServiceAnswer::Silence}); },
        // The shop refuses the order.
        [this] { services.shop.Server.Answer({.status = 400, .body = R"({"code":1})"}); },
        [] {
            // Three failed loads are queued along with the failed reward, so that the next mishap,
            // which prepares nothing itself, finds no advertisement ready.
            Recorder::Next("ads.rewarded.reward", {ServiceAnswer::Failure});
            for (int32_t i = 0; i < 3; ++i)
                Recorder::Next("ads.rewarded.load", {ServiceAnswer::Failure});
        },
        [] {}, // since none could be loaded, none is there
    };
    for (const auto& happen : mishaps) {
        happen();
        Press("📺 WATCH");
        // The press is itself the condition: it is tried until the message is there, and then
        // dismisses it.
        EXPECT_TRUE(player.Until([&] { return player.Press("OK"); }, 20));
        // Gives a wrongly granted reward time to show up before the balance is compared.
        player.Steps(60);
        EXPECT_EQ(Money(), before);
    }
    player.Steps(600); // until one can be loaded again
    Press("📺 WATCH");
    Press("COLLECT");
    player.Steps(120);
    // After six failures and one success exactly one payment is expected, so a late reward for an
    // earlier attempt would show here too.
    EXPECT_EQ(Money(), before + 10'000);
    ExpectTheServicesAgree();
    EXPECT_FALSE(player.Press("📺 WATCH")); // it is over for now
}

// The reward can be spent while the server still refuses the claim for it, and the two sides must
// meet again once the claim is let through.
TEST_F(AdvertisementsTest, HeCanBuildWithWhatTheServicesHaventHeardOfYet)
{
    constexpr const char* claim = "Purchase/take/signed";
    ExpectError("response code: 503");
    Begin();
    // The search stops at the first item that could be upgraded, so one call builds one level at
    // most and returns false when nothing can be built.
    auto build = [&city = Get<GameCityManager>()] {
        return std::ranges::any_of(city.GetCityItemsInfoList(),
            [&](const CityItemInfo& item) { return city.TryUpgradeCityItem(item.Key); });
    };
    // Leaves too little money for a further upgrade. The one that succeeds below can therefore be
    // paid for only with the reward.
    while (build()) { // for all that he has
    }
    int64_t before = Money();
    services.game.Refuse(claim, 503);
    Press("addMoney");
    Press("📺 WATCH");
    Press("COLLECT");
    EXPECT_TRUE(player.Until([&] { return Money() == before + 10'000; }));
    player.Steps(300);
    // This spends money whose claim the server is still refusing. Without it the rest would prove
    // nothing, hence the assertion that ends the test.
    ASSERT_TRUE(build());
    player.Steps(300);
    services.game.Allow(claim);
    EXPECT_TRUE(player.Until([this] { return !Get<RpcManager>().IsAhead(); }));
    // The game has caught up without being thrown out of the lobby.
    EXPECT_EQ(Get<AppStateManager>().Current(), AppState::Lobby);
    ExpectTheServicesAgree();
}

TEST_F(AdvertisementsTest, TheServicesMayGrantWhatTheGameIsAboutToClaim)
{
    Begin();
    int64_t before = Money();
    Press("addMoney");
    Press("📺 WATCH");
    // The order is looked up next, so the test waits for the advertisement to be on screen; by
    // then there has to be one in the list.
    EXPECT_TRUE(player.Until([&] { return CountCalls("ads.rewarded.show") == 1; }));
    services.shop.Change([](SampleShop& shop) {
        // Works on a copy of the latest order and puts it back before GRANTED is invoked, so
        // whoever looks the order up on hearing of it finds the changed one. COLLECT comes
        // afterwards, and the reward must still be paid once.
        SampleOrder order = *shop.OrderRefs.back();
        order.token = {};
        shop.Put(order);
        shop.GRANTED.Invoke(order);
    });
    Press("COLLECT");
    player.Steps(120);
    EXPECT_EQ(Money(), before + 10'000);
    ExpectTheServicesAgree();
}

TEST_F(AdvertisementsTest, TheServicesMayTakeTheirTimeToGrantOne)
{
    Begin();
    int32_t told = 0;
    // Adds 1 for a FreePurchaseEvent and 0 for other events, so the grant that comes late must
    // still be told exactly once.
    Get<BackOffice>().SENT.Add(&Get<IContext>(),
        [&](const Poly<AnalyticsEvent>& event) { told += event.As<FreePurchaseEvent>() != nullptr; });
    int64_t before = Dices();
    Press("addMoney");
    services.shop.Server.Answer({200, R"({"id":"seen"})"}); // without a token
    Press("📺 WATCH");
    EXPECT_TRUE(player.Until([&] { return CountCalls("ads.rewarded.show") == 1; }));
    // The order stays without a token for this long, and the wait must not end in an error popup.
    player.Steps(6 * 60);
    EXPECT_FALSE(IsOpened(WindowId::SystemPopup));
    services.shop.Change([](SampleShop& shop) {
        SampleOrder order;
        // The same id as in the answer above, which ties this grant to the order that the game is
        // waiting for.
        order.orderId = "seen";
        order.status = ZandorraSDK::PurchaseHistoryStatus::Completed;
        order.entities = {{.id = "Dice", .count = 5}};
        shop.Put(order);
        shop.GRANTED.Invoke(order);
    });
    Press("COLLECT");
    player.Steps(120);
    EXPECT_EQ(Dices(), before + 5);
    EXPECT_EQ(told, 1);
}

TEST_F(AdvertisementsTest, TheyPayAllAroundTheBoard)
{
    services.configs.WindowQueue =
        R"({"Groups": [{"Triggers": [{"Trigger": "NoDice"}], "Windows": [{"Window": "AdAidWindow"}]}]})";
    // Adds dice to what the offer already pays, so that its button has two amounts to show, 10K
    // and 7.
    Change("ad_icon", [](OfferData& offer) { offer.entities.push_back({.id = "Dice", .count = 7}); });
    Begin();
    // Icon types and placements go into one set, so neither their order nor repetitions matter at
    // the end.
    std::set<std::string> shown;
    Get<BackOffice>().SENT.Add(&Get<IContext>(), [&](const Poly<AnalyticsEvent>& event) {
        if (const auto* icon = event.As<OfferIconShowEvent>())
            shown.insert(icon->IconType);
        if (const auto* ad = event.As<AdShowEvent>())
            shown.insert(ad->AdsPlacement);
    });
    auto levels = [&] {
        int32_t sum = 0;
        for (const CityItemInfo& item : Get<GameCityManager>().GetCityItemsInfoList())
            sum += item.Level;
        return sum;
    };
    Press("BUILD");
    Press("2K");
    // Read after the upgrade for 2K. The second level, which makes the sum 2, comes from the
    // advertisement and must leave this amount as it is.
    int64_t money = Money();
    Press("watch");
    EXPECT_TRUE(player.Until([&] { return levels() == 2; }));
    EXPECT_EQ(Money(), money);
    Press("BOARD");
    BeBackAtTheBoard();
    // None comes by itself, because the player has just watched one there.
    EXPECT_EQ(CountCalls("ads.fullscreen.show"), 0);

    money = Money();
    int64_t dices = Dices();
    auto tells = [this](const char* words) { return std::ranges::count(player.VisibleTexts(), words) > 0; };
    EXPECT_TRUE(player.Until([&] { return tells("10K") && tells("7"); })); // all that the button brings
    Press("10K");
    Press("COLLECT");
    player.Steps(120);
    EXPECT_EQ(Money(), money + 10'000);
    // The expected value is raised inside the check. From here on dices includes the 7, and the 3
    // from the mascot are counted on top of that.
    EXPECT_EQ(Dices(), dices += 7);

    BoardView& board = Get<BoardView>();
    EXPECT_TRUE(player.Until([&] { return board.mascot->IsUp(); }));
    player.Steps(240);
    // The mascot is an object in the scene and not a button with a caption, so its position is
    // turned into a screen point with the board's camera. It is read right before the tap, after
    // the mascot has had time to move.
    player.Tap(
        board.camera->Object()->Get<Camera>()->WorldToScreen(board.mascot->GetTransform()->Position()));
    Press("COLLECT");
    player.Steps(120);
    EXPECT_EQ(Dices(), dices + 3);
    EXPECT_TRUE(player.Until([&] { return !board.mascot->Object()->IsActive(); }));

    // With the balance at zero, the 10 expected below come from the advertisement alone. The
    // trigger is fired by hand, as no roll takes place here.
    Get<GameDiceProgressManager>().AddDices(-Dices());
    Get<WindowsQueueManager>().FireQueueTrigger(QueueTriggerType::NoDice);
    player.Steps(60);
    Press("📺 WATCH");
    Press("COLLECT");
    player.Steps(120);
    EXPECT_EQ(Dices(), 10);
    Get<GameDiceProgressManager>().AddDices(-Dices());
    player.Steps(60);
    ExpectTheServicesAgree();
    // Asks for a superset, because other icons and placements may be shown on the way.
    EXPECT_THAT(shown, testing::IsSupersetOf({"AdsCityUpgrade", "BoardRewardIcon", "BoardReward",
                           "BoardRewardPopup", "AdsCityUpgrade:everybody", "BoardReward:everybody"}));
}

TEST_F(AdvertisementsTest, OneForAShortageMayDependOnIt)
{
    services.configs.WindowQueue =
        R"({"Groups": [{"Triggers": [{"Trigger": "NoDice"}], "Windows": [
            {"Window": "OfferNoDiceNoMoneyWindow", "OfferPlacement": "noDice"}]}]})";
    // The offer now carries a condition on the multiplier. The check is that WATCH can still be
    // pressed after a roll without dice.
    Change("ad_no_dice", [](OfferData& offer) { offer.filters["multiplier"] = Json::Of(1); });
    Begin();
    Get<GameDiceProgressManager>().AddDices(-Dices());
    Press("ROLL");
    Press("📺 WATCH");
}

TEST_F(AdvertisementsTest, OneDoublesWhatHeHasRobbed)
{
    Begin();
    Press("BUILD");
    Press("2K");
    Press("BOARD");
    BeBackAtTheBoard();
    PlayUntilAttack(runtime);
    Press("aims");
    player.Steps(100);
    player.Tap({300, 300});
    int64_t money = 0;
    EXPECT_TRUE(player.Until([&] {
        // Read before each attempt to press, so that on success it holds the balance from just
        // before the advertisement.
        money = Money();
        return player.Press("watch");
    }));
    EXPECT_TRUE(player.Until([&] { return !IsOpened(WindowId::RewardPopup); }));
    // The loot is not known in advance, so the test asks only for more than before.
    EXPECT_GT(Money(), money);
    BeBackAtTheBoard();
    ExpectTheServicesAgree();
}

TEST_F(AdvertisementsTest, OneBringsASecondSpinOfTheWheel)
{
    Begin();
    Board::StarsCollectOutput stars;
    // Eight equal sectors, so the outcome does not depend on which one is won. The first spin
    // makes 50 + 40 = 90 dice.
    for (int32_t i = 0; i < 8; ++i)
        stars.RewardsAll.push_back({i, {{DiceItem(), 40}}});
    stars.Items = stars.RewardsAll[0].Rewards;
    Get<GameStateManager>().RunBeside<GameBoardAction>(
        Board::OutputList(stars, Board::ItemsOutput(stars.Items)));
    Board::RollDiceResponse answer;
    // The signature is an arbitrary text that must travel from the answer to a roll into the
    // metadata of the shop order, where it is looked for below.
    answer.FortuneWheelAdsPlacement = SignedPayload<AdsPlacement>{.Signature = "for the wheel"};
    Get<BoardServer>().ROLLED.Invoke(answer);
    Press("SPIN");
    EXPECT_TRUE(player.Until([&] { return player.Press("📺 WATCH"); }, 20));
    EXPECT_EQ(Dices(), 90);
    Press("SPIN");
    EXPECT_TRUE(player.Until([&] { return !IsOpened(WindowId::WheelOfFortuneWindow); }, 20));
    EXPECT_EQ(CountCalls("ads.rewarded.show"), 1);
    EXPECT_THAT(ToJson(services.shop.Orders().back().metaData), testing::HasSubstr("for the wheel"));
    EXPECT_FALSE(Get<GamePlayManager>().WheelPlacement()) << "another wheel could offer it again";
    BeBackAtTheBoard();
    ExpectTheServicesAgree();
}

TEST_F(AdvertisementsTest, AChainMovesOnOnceForEach)
{
    Begin();
    int64_t before = Money();
    Get<WindowsManager>().Open(EndlessOfferWindowData{.ChainInfo = *Get<OfferFamilies>().GetChain("cinema")});
    Press("FREE");
    Recorder::Next("ads.rewarded.reward", {ServiceAnswer::Failure}); // it has ended too early
    Press("📺 WATCH");
    EXPECT_TRUE(player.Until([&] { return player.Press("OK"); }, 20));
    player.Steps(60);
    // Still the 4000 from the first free step: the failed advertisement has neither paid nor moved
    // the chain. The next one and the last free step bring the other 10'000.
    EXPECT_EQ(Money(), before + 4000);
    Press("📺 WATCH");
    Press("FREE"); // open now
    player.Steps(120);
    EXPECT_EQ(Money(), before + 14'000);
    EXPECT_EQ(Get<OfferFamilies>().GetChain("cinema")->Current(), nullptr);
    ExpectTheServicesAgree();
}

TEST_F(AdvertisementsTest, OneIsReadyBeforeAChainComesToIt)
{
    OfferResponseData catalogue = SampleShop::ReadCatalogue();
    for (Json& entry : catalogue.offers) {
        auto offer = entry.As<OfferData>();
        // Matches a prefix and alters two kinds of offer in one pass, which Change, with its
        // single exact key, does not do.
        if (offer.key.starts_with("progress_"))
            offer.productKey = FromJson<ProductKey>(R"({"key": "ad", "id": "ad", "flg": 16})");
        else if (offer.key == "ad_shop")
            offer.placements = {}; // else that would be the first
        entry = Json::Of(offer);
    }
    services.shop.Restock(catalogue);
    StartGame();
    // Stops halfway through the start to attach the listener, since the error it waits for may
    // come before the lobby is reached.
    StatesUpTo("zandorra");
    String first;
    Get<AdsManager>().AD_ERROR.Add(&Get<AdsManager>(), [&](const AdsErrorData& error) {
        if (error.Type == "ForceInit")
            first = error.OfferKey;
    });
    StatesUpTo("lobby");
    player.Steps(200);
    EXPECT_THAT(std::string(first), testing::StartsWith("progress_"));
}

// One is due each time that the player comes back from the city.
TEST_F(AdvertisementsTest, TheBoardGoesOnThoughNoneComes)
{
    Begin();
    Press("BUILD");
    Press("2K");
    // This advertisement is called for but gives no answer, and the board has to become idle
    // regardless. It does not delay the next one either: the second return shows another, and only
    // the third, following one that was answered, shows none.
    Recorder::Next("ads.fullscreen.show", {ServiceAnswer::Silence});
    Press("BOARD");
    BeBackAtTheBoard();
    EXPECT_EQ(CountCalls("ads.fullscreen.show"), 1);
    Press("BUILD");
    Press("BOARD");
    BeBackAtTheBoard();
    EXPECT_EQ(CountCalls("ads.fullscreen.show"), 2);
    Press("BUILD");
    Press("BOARD");
    BeBackAtTheBoard();
    EXPECT_EQ(CountCalls("ads.fullscreen.show"), 2); // so soon after the last one
}

TEST_F(AdvertisementsTest, NoneCoversWhatFollowsAThrow)
{
    services.configs.WindowQueue =
        R"({"Groups": [{"Triggers": [{"Trigger": "NoDice"}], "Windows": [{"Window": "ShopWindow"}]}]})";
    Begin();
    Get<GameDiceProgressManager>().AddDices(-Dices());
    Press("ROLL");
    auto hasSeenOne = [this] { return CountCalls("ads.fullscreen.show") == 1; };
    // Expects the wait to run out: with the shop window open no advertisement may start. Once it
    // is closed, one has to come within the same span.
    EXPECT_FALSE(player.Until(hasSeenOne, 130));
    Press("close");
    EXPECT_TRUE(player.Until(hasSeenOne, 130)); // for whoever does nothing on the board
}

TEST_F(AdvertisementsTest, NewSettingsCountAtOnce)
{
    Begin();
    // Set after the start on purpose, so that the new values can reach the game only through the
    // fetch below.
    services.configs.AnswerWith("config", "ads",
        R"({"UnlockExperience":1,"InterstitialExternalCooldown":60,
            "RewardedAdUnitsAndroid":[{"GroupKey":"all","AdUnits":["new"]}]})");
    Get<RemoteConfigsService>().FetchConfigs({});
    EXPECT_TRUE(player.Until([] {
        // Compares the whole call with its arguments, unlike CountCalls, because the new unit and
        // the new cooldown are what matters.
        return std::ranges::count(Recorder::Calls(), ServiceCall{"ads.rewarded.load", {"new"}}) > 0;
    }));
    EXPECT_EQ(std::ranges::count(Recorder::Calls(), ServiceCall{"ads.cooldown", {"60"}}), 1);
}
