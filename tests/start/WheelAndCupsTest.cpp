/*
 * Plays the cups and the prize wheel, and checks that tokens, money and dice come out right when
 * the game is killed, restarted, run past the end of an event or refused by the service. The
 * offline tests use KilledGame, where Kill() ends the game and may move the clock, and managers
 * are fetched anew afterwards. The online tests compare the game's own amounts with those of the
 * service. OpenCups() and Touch() drive the interface, and Count() puts what the player owns into
 * one text that can be compared across a restart.
 */
#include "app/states/AppStateManager.h"
#include "clients/profile/NotifyMessages.h"
#include "features/thimbles/GameThimblesManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/items/GameItemsManager.h"
#include "game/items/OwedItems.h"
#include "game/rewards/RewardsTooltip.h"
#include "game/shop/ZandorraIapManager.h"
#include "game/wheel/WheelView.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"
#include "shared/board/Stars.h"
#include "shared/board/TurnOutputs.h"
#include "start/KilledGame.h"
#include "start/OnlineGameTest.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowId.h"

using namespace Game;

namespace {

const Item token = EventResourceItemTemplate{.ResourceKey = "thimble-token"};

// The tap goes to the place on the screen, not to the button directly, so something lying on top
// can take it. The ASSERT leaves just this function: the caller goes on after a failure.
void Touch(TestDriver& player, UILinkKey key)
{
    auto part = GetRunning<UILinkStorageManager>().GetComponent(key);
    ASSERT_TRUE(part) << NameOf(key);
    player.Tap(UiToScreen(part->GetTransform()->Position()));
}

// Up to the moment when a cup can be picked.
void OpenCups(TestDriver& player)
{
    // After an earlier round the window may still be open, and then there is no need for the
    // button that leads to it.
    if (!GetRunning<WindowsManager>().IsOpened(WindowId::EventThimblesWindow))
        Touch(player, UILinkKey::ThimblesEvent_Button);
    EXPECT_TRUE(player.Until([&] { return player.Press("PLAY"); }, 20));
    player.Steps(330);
}

// What is the player's, whether or not he has seen it arrive.
std::string Count()
{
    std::map<ItemType, int64_t> owned{{ItemType::Dice, GetRunning<GameDiceProgressManager>().Amount()}};
    for (const Item& item : {token, MoneyItem()})
        owned[GetItemType(item)] = GetRunning<InventoryManager>().GetItemAmount(item);
    // A prize that is owed but not yet paid counts as well. With 10 tokens in the inventory and 2
    // owed the text says 12, before the payment and after it, so it doesn't matter at which of
    // these moments the game ends.
    for (const OwedEntry& owed : GetRunning<OwedItems>().GetState()->Owed) {
        for (const ItemDefinition& item : owed.Items)
            owned[GetItemType(item.Template)] += item.Amount;
    }
    // Needs a running event, as the first entry is read without a check.
    const auto& cups = GetRunning<GameThimblesManager>().GetThimbles()[0];
    return fmt::format("{} tokens, {} money, {} dice, floor {}: {} points", owned[ItemType::EventResource],
        owned[ItemType::Money], owned[ItemType::Dice], cups.StageIndex, cups.StagePoints);
}

struct WheelAndCupsTest : KilledGame {
    WheelAndCupsTest() : KilledGame({.queue = "{}"}) {}

    // Opens the wheel. It stops at 40 dice; the other sectors bring money.
    void OpenWheel()
    {
        Board::StarsCollectOutput stars;
        stars.Items = {{DiceItem(), 40}};
        stars.RewardsAll = {{0, {{MoneyItem(), 1}}}, {1, stars.Items}};
        // This is the key of the 40 dice in RewardsAll, so the sector where the wheel stops agrees
        // with the items paid out.
        stars.Index = 1;
        GetRunning<GameStateManager>().RunBeside<GameBoardAction>(
            Board::OutputList(stars, Board::ItemsOutput(stars.Items)));
        // The action runs beside the test, so the view has to be waited for before it can be
        // touched.
        ASSERT_TRUE(player->Until([] { return bool(FindAnywhere<WheelView>()); }));
        player->Steps(60);
    }
};

struct NewPlayerCupsTest : KilledGame {
    NewPlayerCupsTest() : KilledGame({.hasTutorials = true}) {}
};

struct SlowCupsTest : KilledGame { // seconds pass before the board is there
    SlowCupsTest() : KilledGame({.frameSeconds = 0.5f, .queue = "{}", .firstSeconds = 30}) {}
};

struct OnlineCupsTest : OnlineGameTest {
    OnlineCupsTest()
    {
        StartGame();
        StatesUpTo("lobby");
        player.Steps(200);
        // An error shown to the player fails the test, even where a request is refused on purpose.
        Get<RpcManager>().SHOW_ERROR.Add(
            &Get<IContext>(), [](RpcNetworkState state) { ADD_FAILURE() << int(state); });
    }
    // True when the game and the service agree on tokens and money. Dice aren't compared.
    bool AreSettled()
    {
        auto& inventory = Get<InventoryManager>();
        return std::ranges::all_of(std::array{token, MoneyItem()}, [&](const Item& item) {
            return inventory.GetItemAmount(item) == inventory.GetServerItemAmount(item);
        });
    }
    int64_t Tokens() { return Get<InventoryManager>().GetItemAmount(token); }
};

}

TEST_F(NewPlayerCupsTest, WhoeverHasntMetThePorterIsPaidForHisTokensWithoutAWord)
{
    auto tokens = [] { return GetRunning<InventoryManager>().GetItemAmount(token); };
    int64_t given = tokens(), money = Money();
    EXPECT_GT(given, 0);
    // An hour more than a day, so the event is over and its tokens are left behind.
    Kill(25 * 3600);
    EXPECT_EQ(tokens(), given); // of the next day
    // The count of tokens alone would also be right if the old ones had simply stayed. The money
    // shows that they were traded, at 2,000 each: ten tokens would bring 20,000.
    EXPECT_EQ(Money(), money + 2'000 * given);
}

TEST_F(SlowCupsTest, TokensThatAreLeftWaitForTheWindowThatTradesThem)
{
    Kill(25 * 3600);
    // Asked while the start is still under way: the tokens must not have been traded before the
    // player could see it.
    EXPECT_TRUE(GetRunning<GameThimblesManager>().CanExchange("thimble-token"));
}

TEST_F(WheelAndCupsTest, NoTokenFloorOrPrizeIsLostWheneverTheGameEnds)
{
    for (int32_t play = 0; play < 6; ++play) {
        OpenCups(*player);
        std::string before = Count();
        // Even rounds also end the game between opening the window and picking a cup, when nothing
        // may have been spent or won yet. The window is gone after that and has to be opened
        // again.
        if (play % 2 == 0) {
            Kill();
            EXPECT_EQ(Count(), before);
            OpenCups(*player);
        }
        Touch(*player, UILinkKey::ThimblesEvent_Thimble_1);
        // The game is killed at a different moment of the show in each round: after 1, 41, 81,
        // 121, 161 and 201 steps.
        player->Steps(1 + 40 * play);
        std::string after = Count();
        // The pick must count at once, even after a single step, or the comparison after Kill()
        // would prove nothing.
        EXPECT_NE(after, before);
        Kill();
        EXPECT_EQ(Count(), after);
    }
}

TEST_F(WheelAndCupsTest, TokensOnTheirWayOutliveTheirEvent)
{
    auto& cups = GetRunning<GameThimblesManager>();
    // Play() itself does the work, so the body is empty. The loop ends with the first pick that
    // completes a floor.
    while (cups.Play("cups")->Floors.empty()) {
    }
    // The floor is won by now, but its 2 tokens aren't in the inventory yet. They must arrive
    // after the restart, though the event has ended by then.
    int64_t tokens = GetRunning<InventoryManager>().GetItemAmount(token);
    Kill(24 * 3600);
    EXPECT_EQ(GetRunning<InventoryManager>().GetItemAmount(token), tokens + 2);
    EXPECT_TRUE(GetRunning<GameThimblesManager>().CanExchange("thimble-token"));
}

TEST_F(WheelAndCupsTest, WhoeverHasNoTokensLeftCanBuySome)
{
    auto& inventory = GetRunning<InventoryManager>();
    Touch(*player, UILinkKey::ThimblesEvent_Button);
    player->Steps(200);
    // Takes the tokens the player began with, so that PLAY leads to the offer and not to the cups.
    inventory.TryRemoveItem(token, 10);
    for (const char* button : {"PLAY", "$0.99", "BUY", "COLLECT"})
        EXPECT_TRUE(player->Until([&] { return player->Press(button); })) << button;
    // Just the 25 that were bought: more would mean that some were left or that the purchase was
    // paid twice.
    EXPECT_TRUE(player->Until([&] { return inventory.GetItemAmount(token) == 25; }));
    EXPECT_TRUE(player->Until([&] { return player->Press("PLAY"); }));
}

TEST_F(WheelAndCupsTest, TheWheelPaysOnceThoughTheGameIsKilledWhileItTurns)
{
    OpenWheel();
    ASSERT_TRUE(player->Press("SPIN"));
    player->Steps(60);
    // The first start has to pay the prize and the second must not pay it again. Of the 90 dice 40
    // are the prize, so paying twice would make 130.
    for (int32_t i = 0; i < 2; ++i) {
        Kill();
        EXPECT_EQ(Dices(), 90);
    }
}

TEST_F(WheelAndCupsTest, ASpinIsPaidThoughItsAdvertisementIsConfirmedWhenTheWheelIsGone)
{
    bool isPaid = false; // whatever it is
    auto& game = GetRunning<IContext>();
    // The prize is drawn, so it may be an item or dice. Either event will do.
    GetRunning<InventoryManager>().ITEM_ADDED.Add(&game, [&](const auto&, int64_t) { isPaid = true; });
    GetRunning<GameDiceProgressManager>().DICE_ADDED.Add(&game, [&](int64_t) { isPaid = true; });
    IapPayload spin;
    spin.IsFree = true;
    spin.AdsPlacement = OfferPlacement::AdsSpinWheel;
    // The order holds just an empty item. That it was for a spin stands in the payload within its
    // metadata, and this has to be enough without an open wheel.
    GetRunning<ZandorraIapManager>().ProcessPurchase({.OrderId = "late",
        .Items = {{EmptyItemTemplate(), 1}},
        .Metadata = Json::Of(Map<String, Json>{{"IapPayload", Json::Of(spin)}})});
    EXPECT_TRUE(player->Until([&] { return isPaid; }));
}

TEST_F(WheelAndCupsTest, EachPrizeOfTheWheelExplainsItself)
{
    OpenWheel();
    for (const Ref<WheelSectorView>& sector : FindAnywhere<WheelView>()->Sectors()) {
        player->Tap(UiToScreen(sector->Object()->FindBelow<WheelPrizeView>()->GetTransform()->Position()));
        player->Steps(4);
        auto tooltip = FindAnywhere<RewardsTooltipView>();
        ASSERT_TRUE(tooltip);
        // Removed at once, or the next round could find this tooltip and pass without one of its
        // own.
        DestroyNow(tooltip->Object());
    }
}

TEST_F(OnlineCupsTest, TheServicesPlayTheSameAndBeginTheNextGame)
{
    ASSERT_EQ(Tokens(), 10);
    for (int32_t play = 0; play < 5; ++play) {
        OpenCups(player);
        Touch(player, UILinkKey::ThimblesEvent_Thimble_3);
        EXPECT_TRUE(player.Until(
            [&] {
                // A round may bring a prize that has to be collected before PLAY can be used
                // again. Where there is none the press fails, which is no error, so its result is
                // ignored.
                player.Press("COLLECT");
                auto play =
                    Get<UILinkStorageManager>().GetComponent<Button>(UILinkKey::ThimblesEvent_PlayButton);
                return play->IsInteractable();
            },
            30));
    }
    // The game plays ahead of the answers. Equal amounts at the end show that both sides counted
    // the same prizes and costs.
    EXPECT_TRUE(player.Until([&] { return AreSettled(); }));

    // What is left must be traded before the next game can begin.
    auto& cups = Get<GameThimblesManager>();
    ASSERT_TRUE(player.Press("back"));
    player.Steps(200);
    runtime.Step(25 * 3600);
    EXPECT_TRUE(player.Until([&] { return cups.GetThimbles().empty(); }));
    // However often the service tries to begin the next game, it must not appear while old tokens
    // are left.
    services.game.BeginEvents();
    services.game.BeginEvents();
    player.Steps(100);
    EXPECT_TRUE(cups.GetThimbles().empty());
    services.game.Refuse("Inventory/event/exchange", 503); // for longer than the first attempts take
    ExpectError("response code: 503");
    EXPECT_FALSE(cups.Exchange("thimble-token").empty());
    // Pays the player his money while the service still refuses the trade, so the two sides differ
    // from here on.
    Get<OwedItems>().PayAll();
    services.game.BeginEvents();
    hurried.Steps(700);
    EXPECT_EQ(Tokens(), 0); // new ones would be traded along with the old ones
    services.game.Allow("Inventory/event/exchange");
    EXPECT_TRUE(player.Until([&] { return Tokens() == 10; }, 60));
    player.Steps(100);
    // Still ten after a while: the delayed trade must not take the tokens of the new game.
    EXPECT_EQ(Tokens(), 10);
}

TEST_F(OnlineCupsTest, TokensAreTradedThoughTheNextGameIsAnnouncedWhileThePlayerIsInTheLift)
{
    OpenCups(player);
    // Read before the event ends, so a rise afterwards shows that the tokens were traded.
    int64_t money = Get<InventoryManager>().GetItemAmount(MoneyItem());
    runtime.Step(24 * 3600);
    Profile::ActiveThimbleEventDto next;
    next.EventKey = "cups_night";
    // Taken from the game's clock after the step, so the next event is already running when it is
    // announced.
    next.StartsAt = Get<INtpTimer>().GetTime().dateTime;
    next.FinishAt = next.StartsAt + TimeSpan(24, 0, 0);
    services.Push(Profile::ThimbleEventStartedNotifyMessage{.ThimbleEvent = next});
    player.Steps(60);
    for (const char* button : {"OK", "COLLECT"})
        Press(button);
    // Joining the new event must not cost the player what he is owed for the old one, so both are
    // checked.
    EXPECT_TRUE(player.Until([&] { return Get<GameThimblesManager>().HasJoined("cups_night"); }));
    EXPECT_TRUE(player.Until([&] { return Get<InventoryManager>().GetItemAmount(MoneyItem()) > money; }));
}

TEST_F(OnlineCupsTest, ATradeOutlastsTheGameThatHasMadeIt)
{
    runtime.Step(25 * 3600);
    EXPECT_TRUE(player.Until([this] { return Get<GameThimblesManager>().GetThimbles().empty(); }));
    services.game.Refuse("Inventory/event/exchange", 503);
    EXPECT_FALSE(Get<GameThimblesManager>().Exchange("thimble-token").empty());
    Get<OwedItems>().PayAll();
    // Read after PayAll(), so the money of the trade is in it, though the service has refused the
    // request.
    int64_t money = Get<InventoryManager>().GetItemAmount(MoneyItem());
    Get<AppStateManager>().SwitchToState(AppState::Restart);
    StatesUpTo("zandorra");
    // Allowed again only once the restart is under way, so the trade has to be carried over from
    // the game before.
    services.game.Allow("Inventory/event/exchange");
    StatesUpTo("lobby");
    player.Steps(200);
    // Less would mean that the trade was forgotten with the old game, more that it was paid a
    // second time.
    EXPECT_EQ(Get<InventoryManager>().GetItemAmount(MoneyItem()), money);
}

TEST_F(OnlineCupsTest, AnAdvertisementBringsTokens)
{
    Touch(player, UILinkKey::ThimblesEvent_Button);
    EXPECT_TRUE(player.Until([&] { return Tokens() == 10; })); // with the answer of the service
    player.Steps(200);
    // None may be left, so that the ten at the end are those of the advertisement.
    Get<InventoryManager>().TryRemoveItem(token, 10);
    for (const char* button : {"PLAY", "📺 WATCH", "COLLECT"})
        Press(button);
    EXPECT_TRUE(player.Until([&] { return Tokens() == 10; }));
}

TEST_F(OnlineCupsTest, TheServiceSpinsTheSameWheel)
{
    std::vector<int32_t> drawn, answered;
    // Listens to the answers to all requests and keeps the index from those to a spin. For the
    // others As() gives null.
    Get<RpcManager>().ANSWERED.Add(&Get<IContext>(), [&](const RpcMove& move) {
        if (const auto* answer = move.Answer.As<Board::FortuneWheelSpinResponse>())
            answered.push_back(answer->RewardIndex);
    });
    for (int32_t i = 0; i < 8; ++i) {
        // The index is written into the new element through a reference. It must be there when the
        // call returns, since the next emplace_back() may move the elements.
        ItemDefinitionList prize = Get<GamePlayManager>().SpinFortuneWheel(drawn.emplace_back());
        Get<GameItemsManager>().AddItems(prize);
    }
    EXPECT_TRUE(player.Until([&] { return answered.size() == drawn.size() && AreSettled(); }));
    // Compared in order, so the service has to draw the same sector for each of the eight spins
    // and not merely the same set of them.
    EXPECT_EQ(answered, drawn);
}
