/*
 * Plays random turns against local services that lose, delay or repeat messages, then checks that
 * a restarted game owns exactly what it owned before. DoAnything picks one action and ends in
 * Rest, which steps the game, answers popups and returns once the board is idle. Begin has to run
 * after each start of the game, because its handlers are bound to the context of the running one;
 * both Restart and Rest see to that. The random choices come from one generator, so the order of
 * calls decides how a journey goes.
 */
#include "app/PlayerModel.h"
#include "app/helpers/ItemsHelper.h"
#include "app/states/AppStateManager.h"
#include "features/cards/GameCardsManager.h"
#include "features/challenges/GameChallengeTasksManager.h"
#include "features/missions/GameMissionsManager.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/items/OwedItems.h"
#include "game/rewards/RewardWindow.h"
#include "sdk/time/INtpTimer.h"
#include "server/ProfileServer.h"
#include "server/RpcManager.h"
#include "start/OnlineGameTest.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

#include <random>

using namespace Game;

namespace {

// Somebody plays in a train. Throws, bets and collections follow each other quickly, while requests and
// answers get lost, come late or twice, or are redirected. Each repetition of the test plays differently:
//
//     build/test/start_tests --gtest_filter='BadNetworkTest.*' --gtest_repeat=100
struct BadNetworkTest : OnlineGameTest {
    BadNetworkTest()
    {
        services.configs.WindowQueue =
            R"({"Groups": [{"Triggers": [{"Trigger": "ThrowHard"}, {"Trigger": "NoDice"}],
                "Windows": [{"Window": "GiftLetterWindow"}, {"Window": "OpenChestRewardWindow"}]}]})";
        // A race that ended during the test would change what the player has.
        services.race.SetLength(7 * 24 * 3600);
    }

    // Reaches the lobby undisturbed, then restores the disturbance in disturbedPercent, which is
    // still 0 at the first call. The subscriptions are made after the start, since they need the
    // new game's services.
    void Begin()
    {
        services.game.Disturb(0); // a start asks for a lot at once
        StatesUpTo("lobby");
        WinBooster();
        services.game.Disturb(disturbedPercent, chance());
        // A lost or repeated message may cut the connection, which Rest then handles. These two
        // states would mean that game and services disagree about the progress or the player, so
        // they fail the test.
        Get<RpcManager>().SHOW_ERROR.Add(&Get<IContext>(), [this](RpcNetworkState state) {
            EXPECT_NE(state, RpcNetworkState::SyncError);
            EXPECT_NE(state, RpcNetworkState::Unauthorized);
            ++cuts;
        });
        // The error is announced when a request has really failed, and once however many follow:
        // failures belongs to the test and survives the restarts of the game.
        Get<RpcManager>().ON_ERROR.Add(&Get<IContext>(), [this](const RpcErrorData&) {
            if (++failures == 1)
                ExpectError("response code: ");
        });
        // Windows are closed as soon as they open, so that TotalOpened can fall to 0 and Rest can
        // end. System popups stay open, because Rest must press their buttons.
        Get<WindowsManager>().OPEN.Add(&Get<IContext>(), [this](WindowId id, const AnyWindowData&) {
            if (id == WindowId::SystemPopup)
                return;
            Get<OwedItems>().PayAll(); // the player would collect it there
            Get<WindowsManager>().Close(id);
        });
        Rest();
    }

    // Gives the player a random booster, which changes throws and bets.
    void WinBooster()
    {
        constexpr const char* keys[] = {"free_rolls", "double_money", "high_bets", "police_escape"};
        ItemDefinition booster{BoosterItemTemplate{.BoosterKey = keys[chance() % 4]}, 1};
        // The booster is given on both sides, first by the service and then in the game's own
        // inventory. If one of them were left out, the two would count different possessions.
        auto call = Get<ProfileServer>().CheatAddInventory({booster});
        player.Until([&] { return call.IsDone(); });
        Get<InventoryManager>().AddItem(booster.Template, 1);
    }

    // Doesn't wait for a throw or a request to finish, so it can interrupt either. Begin then
    // waits for the lobby.
    void Restart()
    {
        Get<AppStateManager>().SwitchToState(AppState::Restart);
        Begin();
    }

    // Until the board waits for the player, who takes whatever the game has to say.
    void Rest()
    {
        // The limit of 2000 steps turns a game that hangs into a failure. The assertion leaves
        // just this method, so the caller goes on.
        for (int32_t step = 0; !IsAtRest(); ++step) {
            ASSERT_LT(step, 2000);
            runtime.Step(1);
            if (!IsRunning()) // pressing a popup's button has started the game anew
                return Begin();
            // Is read before a button is pressed, as the press may leave this state. From a
            // connection error a successful press leads to a new start, so Begin has to follow;
            // elsewhere the loop simply goes on.
            bool isCut = Get<AppStateManager>().Current() == AppState::ConnectionError;
            for (const char* button : {"OK", "TRY AGAIN", "RESTART"}) {
                bool isAsked = Get<WindowsManager>().IsOpened(WindowId::SystemPopup) &&
                               std::ranges::count(player.VisibleTexts(), button) > 0;
                if (isAsked && player.Press(button) && isCut)
                    return Begin();
            }
        }
    }
    bool IsRunning() { return bool(FindAnywhere<EngineStartBehaviour>()); }
    bool IsAtRest()
    {
        // IsRunning comes first because the other conditions ask for services that don't exist
        // while the game starts anew.
        return IsRunning() && Get<AppStateManager>().Current() == AppState::Lobby &&
               Get<GameStateManager>().Current() == GameState::Idle &&
               Get<WindowsManager>().TotalOpened() == 0;
    }

    void DoAnything()
    {
        // Of ten equally likely values, 0 and 1 raise the bet, 2 clicks the community chest, 3
        // builds, 4 collects, and 5 to 9 throw. So half of the turns are throws.
        int32_t choice = chance() % 10;
        if (choice < 2) {
            Get<GameMultiplierManager>().TryToIncreaseMultiplier();
        } else if (choice == 2) {
            Get<BoardView>().touch->ON_COMMUNITY_CHEST_CLICK.Invoke();
        } else if (choice == 3) {
            Build();
        } else if (choice == 4) {
            Collect();
        } else {
            Throw();
        }
        Rest();
    }
    // Returns while the throw is still under way, one step after the button was released.
    // DoAnything rests afterwards, whereas the test body restarts the game right there.
    void Throw()
    {
        // Passes the time in strides of 600 until the game allows a throw, for example when dice
        // have to refill.
        while (!Get<GamePlayManager>().CanPlay())
            runtime.Step(600);
        Get<GamePlayButtonManager>().Press();
        Get<GamePlayButtonManager>().Release();
        runtime.Step(1);
        ++throws;
    }

    void Build()
    {
        auto& city = Get<GameCityManager>();
        auto items = city.GetCityItemsInfoList();
        // The pick is random and the result ignored: an item that can't be upgraded now just makes
        // an idle turn.
        city.TryUpgradeCityItem(items[chance() % items.size()].Key);
        // CompleteCity yields rewards only when there is something to complete. The window opened
        // for them is closed at once by the handler from Begin.
        if (auto rewards = city.CompleteCity())
            Get<WindowsManager>().Open(RewardWindowData{.Items = *rewards});
    }

    // Takes the content of his packs, and the prizes of his tasks.
    void Collect()
    {
        // Loops over InventoryItems of its own, since opening a pack can change the manager's
        // while the loop runs.
        for (const auto& item : InventoryItems(Get<InventoryManager>().GetItems())) {
            if (item->Template.Is<CardPackItemTemplate>())
                Get<GameCardsManager>().OpenPack(item->Template);
        }
        SkipCelebrations();
        auto& missions = Get<GameMissionsManager>();
        // Tries each task whether or not it is finished, and leaves it to the manager to refuse.
        for (int32_t task = 0; task < missions.GetState()->DailyMissions.Count(); ++task)
            missions.TryCompleteDaily(task);
        missions.TryCompleteWeekly();
        auto& challenges = Get<GameChallengeTasksManager>();
        // ClaimTasks returns the prizes without giving them to the player; Owe passes them on, and
        // a later PayAll hands them out.
        for (const auto& challenge : challenges.GetChallenges())
            Get<GameItemsManager>().Owe(challenges.ClaimTasks(challenge.EventKey));
    }

    // Adds up copies rather than different cards: counts of 3 and 1 make 4. A pack that is
    // credited twice shows even if it holds nothing but duplicates.
    int64_t CountCards()
    {
        int64_t count = 0;
        for (const auto& card : Get<GameCardsManager>().GetState()->Cards)
            count += card.Count;
        return count;
    }

    // What the player has when all has arrived, and no dice will come for so many seconds.
    std::string Possessions(int32_t calmSeconds)
    {
        // A refill is due at RefillAt plus RefillTime, unless the dice are at their limit. With
        // RefillAt 1000, a RefillTime of 900 and calmSeconds 600, it counts as near from 1301 on,
        // and the loop below waits until it has come. With calmSeconds 0 just an overdue refill is
        // waited for.
        auto isRefillNear = [=, this] {
            const Board::DicesManager& dice = Get<GameDiceProgressManager>().Dices();
            return dice.GetState().Amount < dice.GetLimit() &&
                   Get<INtpTimer>().GetCurrentUnixTimeInt() + calmSeconds >
                       dice.GetState().RefillAt + dice.GetConfig().RefillTime.TotalSeconds();
        };
        // Rest may start the game anew, which replaces its managers. That is why the references
        // below are taken after this loop and not before.
        while (Get<RpcManager>().IsAhead() || isRefillNear()) {
            runtime.Step(1);
            Rest();
        }
        Get<OwedItems>().PayAll(); // what closed windows haven't shown
        const auto& van = *Get<GameCommunityChestManager>().GetState();
        const auto& board = *Get<GamePlayManager>().GetState();
        std::string city = fmt::format("city {} with levels", Get<PlayerModel>().City());
        for (const CityItemInfo& item : Get<GameCityManager>().GetCityItemsInfoList())
            city += fmt::format(" {}", item.Level);
        // One text for everything lets a single comparison cover it, and a failure shows both
        // sides in full.
        return fmt::format(
            "{} money, {} dice, {} in the van, {} throws up to cell {} of round {}, {} shields, {} cards, "
            "{} experience, {} points of the week, {} of the fair, {}",
            Get<InventoryManager>().GetItemAmount(MoneyItem()), Get<GameDiceProgressManager>().Amount(),
            Game::ItemsHelper::GetItemsByType(van.Items, ItemType::Money), board.ThrowsCount, board.Cell,
            board.Circle, board.Shields->Current, CountCards(),
            Get<PlayerExperienceManager>().GetExperience(),
            Get<GameMissionsManager>().GetState()->WeeklyScore,
            Get<GameCheckPointsManager>().GetState()->ProgressCounter, city);
    }

    // Lives as long as the process, so repetitions get the seeds 1, 2, 3 and so on, and a single
    // run always plays journey 1.
    static inline uint32_t journey = 0;
    std::mt19937 chance{++journey};
    // Kept here so that Begin can return to the same disturbance after its quiet start.
    int32_t disturbedPercent = 0;
    int32_t throws = 0;
    int32_t failures = 0; // of requests
    int32_t cuts = 0;     // how often that has stopped the game
};

}

TEST_F(BadNetworkTest, MoneyDiceVanAndBoardAgreeWithTheServices)
{
    StartGame();
    Begin();
    for (int32_t percent : {0, 20, 50}) {
        // The assignment within the call matters: without it the next Begin would fall back to the
        // previous percentage.
        services.game.Disturb(disturbedPercent = percent, chance());
        for (int32_t i = 0; i < 40; ++i)
            DoAnything();
        Throw();
        Restart(); // in the middle of it
        for (int32_t i = 0; i < 10; ++i)
            DoAnything();
        // Asks for 600 calm seconds, so that no refill falls into the restart that follows. The
        // second call needs none, as it just reads what has come back.
        std::string before = Possessions(600);
        Restart();
        EXPECT_EQ(Possessions(0), before) << "after " << throws << " throws and " << cuts << " cuts";
    }
}
