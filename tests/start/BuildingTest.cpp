/*
 * Builds up a town by touch and checks that progress survives a kill, that the party for a
 * finished town is seen, and that a price too high is remembered. TakeStep chooses between
 * building and throwing by what FindPrice can afford. Worth and Levels are read before a kill and
 * compared with the next life. BuildLast skips the long way by setting the managers' states
 * directly, so that one touch finishes the town.
 */
#include "app/PlayerModel.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/OwedItems.h"
#include "start/KilledGame.h"
#include "ui/windows/WindowId.h"

using namespace Game;

namespace {

struct BuildingTest : KilledGame {
    BuildingTest() : KilledGame({.frameSeconds = 0.1f}) {}

    // What he can pay for, or nothing.
    std::string FindPrice()
    {
        // Takes the first unfinished item within the player's means. Its price is formatted as on
        // the button, because TakeStep finds the button by this text.
        for (const CityItemInfo& item : GetRunning<GameCityManager>().GetCityItemsInfoList()) {
            if (!item.IsFinished() && item.UpgradeCost <= Money())
                return PriceFormat::Format(item.UpgradeCost, 4);
        }
        return {};
    }

    void TakeStep()
    {
        std::string price = FindPrice();
        bool isDone = GetRunning<GameCityManager>().IsCompleted();
        // A completed town is left through BUILD as well, so the absence of a price leads to a
        // throw only while the town is unfinished.
        ASSERT_TRUE(player->Press(isDone || !price.empty() ? "BUILD" : "ROLL"));
        // The wait after ROLL depends on steps: 0, 20, 40 or 60 frames, which is up to 6 seconds
        // at 0.1 each. So the following kill hits throws at different moments.
        if (isDone)
            player->Until([] { return GetRunning<WindowsManager>().IsOpened(WindowId::MapWindow); });
        else if (price.empty())
            player->Steps(int32_t(steps % 4) * 20); // into the middle of a throw
        else
            ASSERT_TRUE(player->Until([&] { return player->Press(price); })) << price;
        ++steps;
    }

    // The player's money, with the rewards that are still on their way.
    int64_t Worth()
    {
        int64_t money = Money();
        // Entries with VanDebits add nothing here; of the others, just the money among their items
        // counts.
        for (const OwedEntry& owed : GetRunning<OwedItems>().GetState()->Owed)
            money += owed.VanDebits ? 0 : Game::ItemsHelper::GetItemsByType(owed.Items, ItemType::Money);
        return money;
    }

    int32_t Levels()
    {
        int32_t levels = 0;
        for (const CityItemInfo& item : GetRunning<GameCityManager>().GetCityItemsInfoList())
            levels += item.Level;
        return levels;
    }

    // The last building is all that is missing of the first town, and brings a level, too.
    void BuildLast()
    {
        GetRunning<InventoryManager>().AddItem(MoneyItem(), 10'000'000);
        GetRunning<PlayerModel>().SetCity(3);
        // An empty state takes away what was built, so the method can be called again for a second
        // town.
        Begin(GetRunning<GameCityManager>(), {});
        auto& city = GetRunning<GameCityManager>();
        // Stops at 8 levels and leaves the last upgrade to the finger below.
        while (Levels() < 8)
            ASSERT_TRUE(city.TryUpgradeCityItem(UnfinishedItem().Key));
        auto& levels = GetRunning<PlayerExperienceManager>();
        auto state = *levels.GetState();
        // One point short of the next level: if that needs 100, the player has 99, and the
        // experience from the last building lifts him over it.
        state.Experience = levels.GetNextLevel()->Points - 1;
        Begin(levels, std::move(state));
        Rest();
        ASSERT_TRUE(player->Press("BUILD"));
        std::string price = PriceFormat::Format(UnfinishedItem().UpgradeCost, 4);
        ASSERT_TRUE(player->Until([&] { return player->Press(price); })) << price;
    }

    // Needs at least one unfinished item, since the result of the search is dereferenced
    // unchecked. Returns a copy because the list is local.
    CityItemInfo UnfinishedItem()
    {
        auto items = GetRunning<GameCityManager>().GetCityItemsInfoList();
        return *std::ranges::find_if_not(items, &CityItemInfo::IsFinished);
    }

    // Puts a state in place and lets the keeper begin with it, so a test can start from a
    // situation without playing up to it.
    template <class Keeper> void Begin(Keeper& keeper, typename Keeper::State state)
    {
        keeper.SetState(std::move(state));
        static_cast<IStoredState&>(keeper).Begin();
    }

    // For how long the party has the screen to itself, until the map opens.
    float SecondsOfParty()
    {
        auto& windows = GetRunning<WindowsManager>();
        int32_t frames = 0;
        // Gives up after 600 frames, a minute of the game's time, and then returns what was
        // counted so far.
        for (int32_t i = 0; !windows.IsOpened(WindowId::MapWindow) && i < 600; ++i) {
            // Windows other than the city's stand in the way of the party, so they are collected
            // or tapped away.
            if (windows.TotalOpened() > 0 && !windows.IsOpened(WindowId::CityWindow) &&
                !player->Press("COLLECT"))
                player->TapAbout(i);
            player->Steps();
            bool isSeen = std::ranges::count(player->VisibleTexts(), "District built!") > 0;
            // A frame counts if the text is visible and no window is open. 30 such frames make 3
            // seconds; a party hidden behind a popup makes none.
            frames += isSeen && windows.TotalOpened() == 0;
        }
        return 0.1f * float(frames);
    }

    int32_t steps = 0;
};

}

TEST_F(BuildingTest, ADistrictGrowsByTouchThoughTheGameIsKilledAfterEachStep)
{
    player->Steps(20);
    Rest();
    // HasFailure is needed because a failed assertion in TakeStep leaves only that method, and the
    // loop would go on.
    while (GetRunning<PlayerModel>().City() == 1 && !HasFailure()) {
        ASSERT_LT(steps, 150);
        if (Dices() < 5)
            GetRunning<GameDiceProgressManager>().AddDices(50);
        TakeStep();
        // Includes the rewards still owed, which the next life must have paid out by the time
        // Money is read.
        int64_t worth = Worth();
        int32_t levels = Levels();
        Kill();
        EXPECT_EQ(Money(), worth) << steps;
        EXPECT_EQ(Levels(), levels) << steps;
        Rest();
    }
    EXPECT_EQ(Levels(), 0);
}

TEST_F(BuildingTest, NoLevelHidesThePartyOfATown)
{
    player->Steps(20);
    for (bool isKilled : {false, true}) {
        Rest();
        BuildLast();
        // The popup of the new level has to come first, or the test wouldn't show that the party
        // outlasts it.
        ASSERT_TRUE(player->Until(
            [] { return GetRunning<WindowsManager>().IsOpened(WindowId::ExperienceUpgradePopup); }));
        if (isKilled) { // the party is still to come
            Kill();
            Rest();
            ASSERT_TRUE(player->Press("BUILD"));
        }
        EXPECT_GT(SecondsOfParty(), 1) << isKilled;
    }
}

TEST_F(BuildingTest, OffersOfMoneyKnowWhatThePlayerWantedToBuild)
{
    Rest();
    // Without any money the price can be pressed but not paid, and the manager has to keep it as
    // the wanted one.
    GetRunning<InventoryManager>().TryRemoveItem(MoneyItem(), Money());
    ASSERT_TRUE(player->Press("BUILD"));
    const int64_t cost = UnfinishedItem().UpgradeCost;
    ASSERT_TRUE(player->Until([&] { return player->Press(PriceFormat::Format(cost, 4)); }));
    EXPECT_EQ(GetRunning<GameCityManager>().WantedPrice(), cost);
}
