/*
 * Taps at random through three days with failing requests and repeated kills, and compares the
 * game's possessions with those of its services. Play and BeFree drive the player: the first makes
 * trouble for a while, the second must always find back to an idle board. OnKilled takes the
 * comparison at the end of a life, by filling one Ledger from the game and one from the services
 * and comparing their texts. It skips moments at which the two can't agree yet, so the test also
 * counts how many comparisons took place.
 */
#include "ExpectError.h"
#include "app/PlayerModel.h"
#include "app/states/AppStateManager.h"
#include "base/SharedEvent.h"
#include "clients/board/GameRecords.h"
#include "clients/city/GameRecords.h"
#include "clients/profile/StateRecords.h"
#include "engine/testing/Reach.h"
#include "engine/ui/Button.h"
#include "features/missions/GameMissionsManager.h"
#include "features/thimbles/GameThimblesManager.h"
#include "game/items/OwedItems.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/ProfileServer.h"
#include "server/RpcManager.h"
#include "services/LocalServices.h"
#include "start/KilledGame.h"

#include <random>

using namespace Game;

namespace {

// All that a player could miss, as the game or its services have it.
struct Ledger {
    Profile::StateResponse profile;
    Board::StateResponse board;
    City::StateResponse city;

    std::string Text() const
    {
        // The map sorts by name, so the order in which either side lists its things doesn't
        // matter.
        std::map<std::string, int64_t> things;
        for (const auto& record : profile.Items) {
            // Records of the same template are added up: 3 and 2 give 5, however they are split.
            // Empty ones are left out, as one side may keep a record of 0 and the other none.
            if (auto item = InventoryItem::Of(record); item && item->Amount > 0)
                things[ToJson(ItemDefinition{item->Template, 1})] += item->Amount;
        }
        for (const auto& card : profile.CardsSeasonState->Cards)
            things[card.CardKey] = card.Count;
        for (const auto& house : city.CityItems) {
            if (house.MaxUpgradedLevel > 0)
                things[house.Key] = house.Level;
        }
        std::string text;
        for (const auto& [name, count] : things)
            text += fmt::format("{} {}\n", name, count);
        const Board::BoardState& game = *board.GameState;
        text += fmt::format("city {}\ndice {}\nvan {}\n{} throws up to cell {} of round {}\nshields {}\n",
            city.CityIndex, board.DicesState->Amount, ToJson(board.ChestState->Items), game.ThrowsCount,
            game.Cell, game.Circle, game.Shields->Current);
        text += fmt::format("experience {}\nfair {}\ncalendar {}\ntasks {}\n",
            profile.ExperienceState->Experience, ToJson(profile.CheckPointsState),
            ToJson(profile.CalendarState), ToJson(profile.MissionsState));
        for (const auto& cups : profile.ThimblesState->Thimbles)
            text += fmt::format(
                "{} plays, {} points on floor {}\n", cups.PlaysCount, cups.StagePoints, cups.StageIndex);
        return text;
    }
};

// A base of its own, placed before KilledGame, so that the services exist when the constructor
// asks for their settings.
struct Town {
    LocalServices services;
};

// Somebody taps whatever a finger reaches, for three days. One request in ten is refused or gets lost, and
// the device ends the game again and again. Others play when the tests are shuffled:
//
//     build/test/start_tests --gtest_filter='EnduranceTest.*' --gtest_shuffle --gtest_repeat=100
struct EnduranceTest : Town, KilledGame {
    EnduranceTest()
        : KilledGame({.frameSeconds = 0.1f, .firstSeconds = 0, .services = ToJson(services.Settings())})
    {
        // Which troubles occur depends on chance, so each is announced when its first line
        // appears. The insertion succeeds once per trouble, which keeps it from being announced
        // again.
        _listener = Console::Lines().Add(nullptr, [this](std::string_view line, auto, LineKind kind) {
            if (kind != LineKind::Error)
                return;
            for (const char* trouble : {"[Zandorra]", "response code: ", "avatar error"}) {
                if (line.find(trouble) != line.npos && _troubles.insert(trouble).second)
                    ExpectError(trouble);
            }
        });
    }
    // The listener holds this test's address, so it mustn't stay behind when the test is gone.
    ~EnduranceTest() override { Console::Lines().Remove(_listener); }

    void Disturb(int32_t percent)
    {
        services.game.Disturb(percent, chance());
        // The other services fail at the same rate, each with a seed of its own, so that they
        // don't fail in step.
        for (LocalServer* server : {&services.accounts.server, &services.configs.Server,
                 &services.shop.Server, &services.race.Server})
            server->Disturb(percent, chance());
    }

    // False also while the game begins anew, when no service exists.
    bool IsInLobby()
    {
        return FindAnywhere<EngineStartBehaviour>() &&
               GetRunning<AppStateManager>().Current() == AppState::Lobby &&
               GetRunning<GameMissionsManager>().HasBegun();
    }
    bool IsFree()
    {
        return IsInLobby() && GetRunning<WindowsManager>().TotalOpened() == 0 &&
               GetRunning<GameStateManager>().Current() == GameState::Idle;
    }

    // Taps a random button, or sometimes any place. Leaves out the settings, which could change the account
    // or the language.
    void TapAnything()
    {
        // Gathers the interactable buttons below all roots, including those that something covers.
        std::vector<Ref<SceneObject>> buttons;
        for (SceneObject* root : SceneRoots()) {
            for (const Ref<Button>& button : root->FindAllBelow<Button>(true)) {
                if (button->IsInteractable() && button->Object()->Name() != "SETTINGS")
                    buttons.push_back(button->Object());
            }
        }
        // Draws up to 12 times for a button with nothing over it. If none turns up, the tap goes
        // anywhere with x from 60 to 659 and y from 100 to 1099.
        for (int32_t i = 0; i < 12 && !buttons.empty(); ++i) {
            const Ref<SceneObject>& button = buttons[chance() % buttons.size()];
            if (ObstacleOver(button).empty())
                return player->Tap(MiddleOf(*button));
        }
        player->Tap({float(60 + chance() % 600), float(100 + chance() % 1000)});
    }

    // Every other time by a button that ends what is open.
    void GoOn()
    {
        constexpr const char* ways[] = {"COLLECT", "CONTINUE", "close", "back"};
        // Falls back to any tap if the chosen word isn't there to press, so a window without these
        // buttons can't stop the player.
        if (chance() % 2 == 0 || !player->Press(ways[chance() % 4]))
            TapAnything();
    }

    void Play(double seconds)
    {
        for (double end = Time::RealSinceStart() + seconds; Time::RealSinceStart() < end;) {
            // On a free board two of three turns try to roll; the third taps anything, as does a
            // roll that can't be pressed.
            if (!IsFree())
                GoOn();
            else if (chance() % 3 == 0 || !player->Press("ROLL"))
                TapAnything();
            // Waits 0 to 19 frames, so taps also fall into animations and right after each other.
            player->Steps(int32_t(chance() % 20));
        }
    }

    // Until no window is open and the board waits. This must always be possible.
    void BeFree()
    {
        for (int32_t i = 0, quiet = 0; quiet < 10; ++i) {
            ASSERT_LT(i, 3000) << testing::PrintToString(player->VisibleTexts());
            // Ten free checks in a row are needed, two frames apart, and a window that opens in
            // between sets the count back to 0. So a short gap between two windows doesn't pass
            // for freedom.
            quiet = IsFree() ? quiet + 1 : 0;
            // Acts in one of four rounds, which leaves the windows time to open and close.
            if (quiet == 0 && i % 4 == 0)
                GoOn();
            player->Steps(2);
        }
    }

    // Passes the game's own time along, as Kill and Step move it far ahead during the test.
    template <class Answer> Answer Ask(const char* service)
    {
        return FromJson<Answer>(services.game.Ask(
            fmt::format("/{}/api/v1/Game/state", service), GetRunning<INtpTimer>().GetCurrentUnixTimeInt()));
    }
    template <class State> static State Own()
    {
        const auto* keeper = GetRunning<IContext>().Get<IStateKeeper<State>>();
        return keeper ? *keeper->GetState() : State(); // its feature may be deleted
    }

    // Compares with the services what the player has, unless they haven't heard of all yet.
    void OnKilled() override
    {
        // A game that is cut off or still has requests under way is rightly ahead of its services,
        // so a comparison would prove nothing.
        if (!IsInLobby() || !GetRunning<RpcManager>().IsConnected() || GetRunning<RpcManager>().IsAhead())
            return;
        // Must come before the states are read: what is still owed isn't in the inventory yet,
        // though the services may have credited it.
        GetRunning<OwedItems>().PayAll();
        Ledger own{
            {.Items = List<Poly<ItemDto>>::Empty(),
                .CardsSeasonState = Own<Profile::CardsState>(),
                .CalendarState = Own<Profile::CalendarState>(),
                .ExperienceState = Own<Profile::ProfileExperienceState>(),
                .CheckPointsState = Own<Profile::CheckPointsState>(),
                .MissionsState = Own<Profile::MissionsState>(),
                .ThimblesState =
                    Profile::ThimblesState{.Thimbles = GetRunning<GameThimblesManager>().GetThimbles()}},
            {.DicesState = Own<Board::DicesState>(),
                .GameState = Own<Board::BoardState>(),
                .ChestState = Own<Board::CommunityChestState>()},
            {.CityIndex = GetRunning<PlayerModel>().City(), .CityItems = Own<City::CityState>().Items}};
        // Turns the game's items into the services' records, so that Text can treat both sides
        // alike.
        for (const auto& item : GetRunning<InventoryManager>().GetItems())
            own.profile.Items.push_back(item->ToRecord());
        Ledger theirs{Ask<Profile::StateResponse>("profile"), Ask<Board::StateResponse>("board"),
            Ask<City::StateResponse>("city")};
        EXPECT_EQ(own.Text(), theirs.Text());
        ++comparisons;
    }

    static double SecondsToMidnight()
    {
        constexpr double day = 24 * 3600; // the first one begins at noon
        // Half a day is added because the clock starts at noon. At 0 seconds this leaves 43'200;
        // at 50'000 the sum 93'200 is 6'800 past midnight, which leaves 79'600.
        return day - std::fmod(Time::RealSinceStart() + day / 2, day);
    }

    // Without shuffling the seed stays the same, so ordinary runs draw the same numbers.
    std::mt19937 chance{uint32_t(testing::UnitTest::GetInstance()->random_seed())};
    int32_t comparisons = 0;

private:
    std::set<std::string> _troubles; // that the log has told of
    uint32_t _listener = 0;
};

}

TEST_F(EnduranceTest, ThreeDaysLoseAndDoubleNothing)
{
    BeFree();
    GetRunning<ProfileServer>().CheatAddExperience(5000); // that opens all features at the next start
    // Gives the request time to arrive before the restart and before requests begin to fail.
    player->Steps(20);
    GetRunning<AppStateManager>().SwitchToState(AppState::Restart);
    Disturb(10);
    BeFree();
    for (int32_t midnight = 0; midnight < 3; ++midnight) {
        Play(20);
        Kill();
        BeFree();
        Play(15);
        if (midnight == 0) { // while he plays
            // The next life begins 20 seconds before midnight, so the day changes during BeFree or
            // the play that follows.
            Kill(SecondsToMidnight() - 20);
        } else if (midnight == 1) { // while the game is closed
            Kill(SecondsToMidnight() + 600);
        } else { // while the device sleeps, until today's events are over
            App::InjectPause(true);
            // One long step stands for the sleep, from which the same life wakes half an hour
            // after midnight.
            runtime->Step(float(SecondsToMidnight() + 1800));
            App::InjectPause(false);
        }
        BeFree();
    }
    // The last stretch is undisturbed, so that requests still waiting can get through before the
    // final comparison.
    Disturb(0);
    Play(20);
    BeFree();
    Kill();
    BeFree();
    EXPECT_TRUE(GetRunning<ZandorraIapManager>().GetPurchases().empty());
    // The body kills the game six times, but OnKilled may skip some of them. More than two
    // comparisons must remain, or the test would pass without having checked much.
    EXPECT_GT(comparisons, 2);
}
