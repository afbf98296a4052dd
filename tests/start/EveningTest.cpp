/*
 * Plays one long evening against the services and checks that stale items, rewards at the same
 * moment and events that end in view neither block a throw nor bring a window twice. The fixture
 * starts the game with a small window queue and counts the opened windows by id. The test clears
 * these counts before the parts that check them, and makes throws after each disturbance, since a
 * throw must still start a turn.
 */
#include "features/piggypath/PiggyPathWindow.h"
#include "features/thimbles/ThimblesWindow.h"
#include "features/tournament/TournamentWindow.h"
#include "game/ads/AdAidWindow.h"
#include "game/board/GameStateManager.h"
#include "game/items/GameItemsManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/GameOffers.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/time/INtpTimer.h"
#include "sdk/tourneys/TourneysService.h"
#include "start/OnlineGameTest.h"
#include "start/RestOnBoard.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

using namespace Game;

namespace {

// The first part of the test depends on these priorities: the pack and chest windows stand at 3,
// ahead of the letter at 2, so one that got stuck could hold the letter back.
constexpr const char* queue = R"({"Groups": [
    {"Triggers": [{"Trigger": "ThrowHard", "Limit": 1}, {"Trigger": "Board"}], "Windows": [
        {"Window": "AlbumOpenCardsPackWindow", "Priority": 3}, {"Window": "OpenChestRewardWindow", "Priority": 3},
        {"Window": "GiftLetterWindow", "Priority": 2}, {"Window": "TournamentWindow"}]},
    {"Triggers": [{"Trigger": "NoDice"}], "Windows": [{"Window": "ShopWindow"}]}]})";

struct EveningTest : OnlineGameTest {
    EveningTest()
    {
        // Queue and race length are set before StartGame, so that the game begins with them.
        services.configs.WindowQueue = queue;
        services.race.SetLength(600);
        StartGame();
        StatesUpTo("lobby");
        // Subscribed after the lobby is reached, so windows that open during the start aren't
        // counted.
        Get<WindowsManager>().OPEN.Add(
            &Get<IContext>(), [this](WindowId id, const AnyWindowData&) { ++opened[id]; });
        RestOnBoard(hurried);
    }

    void Throw()
    {
        // The last throw may still be playing, as this method returns as soon as the state has
        // left Idle.
        RestOnBoard(hurried);
        Press("ROLL");
        EXPECT_TRUE(hurried.Until([this] { return Get<GameStateManager>().Current() != GameState::Idle; }));
    }

    // Lets an event end while its window is open, with its explanation above it. The explanation must close
    // first.
    template <class Window> void EndWhileOpen(Window window, double secondsLeft)
    {
        RestOnBoard(hurried);
        auto& windows = Get<WindowsManager>();
        windows.Open(std::move(window));
        // Tries the button again until two windows are open: the event's own and the explanation
        // on top of it.
        EXPECT_TRUE(player.Until([&] {
            player.Press("info"); // when the window has grown
            return windows.TotalOpened() == 2;
        }));
        WindowId explanation = windows.CurrentWindowId();
        // Jumps past the end in a single step. For a day that is 86,400 + 2 seconds. The time that
        // opening the windows took only adds to the overshoot.
        runtime.Step(float(secondsLeft) + 2);
        EXPECT_FALSE(windows.IsOpened(explanation)) << NameOf(explanation);
        // The race service keeps its own time, so it is set to the game's clock after the jump.
        services.race.SetTime(Get<INtpTimer>().GetTime().dateTime);
    }

    std::optional<TourneyVisualInfo> FindRace()
    {
        // Takes the first race that is active and has visual info. Without one the result is
        // empty, so callers can poll until a race has begun.
        for (const TourneysItem& race : Get<TourneysService>().GetTourneys()) {
            auto info = Get<TourneysManager>().GetVisualInfo(race.Id);
            if (info && Get<TourneysManager>().GetState(race) == TourneyState::Active)
                return info;
        }
        return {};
    }

    std::map<WindowId, int32_t> opened;
};

}

TEST_F(EveningTest, EveryThrowAnswersAndNoWindowStaysBehind)
{
    // A pack of the last season, and a chest that there isn't any more.
    Get<InventoryManager>().AddItem(CardPackItemTemplate{.PackRootKey = "last_season"}, 1);
    Get<InventoryManager>().AddItem(ChestItemTemplate{.ChestKey = "gone"}, 1);
    opened.clear();
    for (int32_t i = 0; i < 3; ++i)
        Throw();
    RestOnBoard(hurried);
    // Reading with [] gives 0 for a window that was never opened. The stale pack must stay hidden,
    // and yet the letter behind it must come.
    EXPECT_EQ(opened[WindowId::AlbumOpenCardsPackWindow], 0);
    EXPECT_GT(opened[WindowId::GiftLetterWindow], 0);

    // Two rewards at the same moment.
    auto ad = Get<GameOffers>().PresentAd(OfferPlacement::AdsNoMoney);
    ASSERT_TRUE(ad);
    opened.clear();
    Get<WindowsQueueManager>().TryShowInQueue(AdAidWindowData{.Offer = ad});
    player.Steps(30);
    Press("📺 WATCH");
    // Shown right after the press, so that this reward meets the one for the ad. At least two
    // reward windows prove that neither swallowed the other.
    Get<WindowsManager>().ShowChain(
        RewardWindowData{.Items = Get<GameItemsManager>().Owe({{MoneyItem(), 100}})});
    Throw();
    EXPECT_GE(opened[WindowId::RewardWindow], 2);

    // Three events end while the player looks at them.
    EXPECT_TRUE(hurried.Until([this] { return FindRace().has_value(); }));
    auto race = *FindRace();
    opened.clear();
    EndWhileOpen(TournamentWindowData{.Tourney = race}, Get<TourneysManager>().GetSecondsLeft(race.Item));
    Press("CONTINUE"); // before the place is known
    for (int32_t i = 0; i < 3; ++i)
        Throw();
    // The one opening is that of EndWhileOpen itself. The queue mustn't bring the ended race back
    // during the three throws.
    EXPECT_EQ(opened[WindowId::TournamentWindow], 1);
    EndWhileOpen(EventThimblesWindowData{.EventKey = "cups"}, 24 * 3600);
    Throw();
    BattlePassInfo path = *Get<BattlePassService>().GetInfo("pass");
    // The pass tells when it expires in Unix time, so the current time is taken off to get the
    // seconds left.
    EndWhileOpen(PiggyPathWindowData{.Info = path},
        double(*path.State->expire - Get<INtpTimer>().GetCurrentUnixTimeInt()));
    Throw();
    RestOnBoard(hurried);
}
