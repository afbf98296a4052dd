/*
 * Kills the game again and again, first while the player builds, then while he throws, and checks
 * that nothing he has earned changes by it. Each round acts, runs on for a varying while, notes
 * levels, dice and booster time, kills the game and compares. Dice and boosters that are still
 * owed already count as his before the kill, since afterwards they must be in his hands. One count
 * of kills picks the moment of the next kill and labels the failures.
 */
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "game/boosters/FreeThrowsManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/items/OwedItems.h"
#include "sdk/time/INtpTimer.h"
#include "shared/Boosters.h"
#include "start/KilledGame.h"

using namespace Game;

namespace {

// A new player who is rich.
struct LevelsTest : KilledGame {
    LevelsTest() : KilledGame({.frameSeconds = 0.1f}) {}

    std::string Levels() { return ToJson(*GetRunning<PlayerExperienceManager>().GetState()); }
    int32_t Experience() { return GetRunning<PlayerExperienceManager>().GetExperience(); }

    // Builds something, and stops at a different moment of the celebration each time.
    void Build()
    {
        auto& city = GetRunning<GameCityManager>();
        ASSERT_TRUE(player->Press("BUILD"));
        if (!city.IsCompleted()) {
            auto items = city.GetCityItemsInfoList();
            // The player gets exactly what the first unfinished item costs, and the button is then
            // found by that price as its text. A completed city has no such item, so the search is
            // left out there.
            int64_t cost = std::ranges::find_if_not(items, &CityItemInfo::IsFinished)->UpgradeCost;
            GetRunning<InventoryManager>().AddItem(MoneyItem(), cost);
            ASSERT_TRUE(player->Until([&] { return player->Press(PriceFormat::Format(cost, 4)); })) << cost;
        }
        // Runs on for 0, 8, 16 or 24 steps in turn, so the kills hit different moments.
        player->Steps(steps % 4 * 8);
    }

    void Throw()
    {
        ASSERT_TRUE(player->Press(IsFree() ? "FREE" : "ROLL"));
        player->Steps(steps % 4 * 12);
    }

    bool IsFree() { return GetRunning<GameDiceProgressManager>().IsUnlimitDice(); }

    void KillAndCompare()
    {
        int64_t dices = DicesWithOwed();
        std::string levels = Levels();
        double golden = GoldenSeconds(), free = FreeSeconds();
        Kill();
        ++steps;
        EXPECT_EQ(Dices(), dices) << steps;
        EXPECT_EQ(Levels(), levels) << steps;
        EXPECT_NEAR(GoldenSeconds(), golden, 10) << steps; // which have passed meanwhile
        EXPECT_NEAR(FreeSeconds(), free, 10) << steps;
        Rest();
    }

    // Counts rewards that are still on their way to the player.
    template <class Count> int64_t CountOwed(Count count)
    {
        int64_t amount = 0;
        for (const OwedEntry& owed : GetRunning<OwedItems>().GetState()->Owed)
            amount += owed.VanDebits ? 0 : count(owed.Items);
        return amount;
    }
    int64_t DicesWithOwed()
    {
        return Dices() + CountOwed([](const ItemDefinitionList& items) {
            return Game::ItemsHelper::GetItemsByType(items, ItemType::Dice);
        });
    }

    double SecondsUntil(DateTime time)
    {
        return std::max(0., (time - GetRunning<INtpTimer>().GetTime().dateTime).TotalSeconds());
    }
    double GoldenSeconds()
    {
        Item item = BoosterItemTemplate{.BoosterKey = "free_rolls"};
        int64_t waiting = GetRunning<InventoryManager>().GetItemAmount(item) +
                          CountOwed([&](const ItemDefinitionList& items) {
                              return std::ranges::count(items, item, &ItemDefinition::Template);
                          });
        auto active = GetRunning<GameBoosterManager>().GetActive<UnlimitedDicesBooster>();
        // Two waiting boosters and an active one with 120 s left make 300 * 2 + 120 = 720 s. A
        // waiting booster that becomes active therefore leaves the sum as it was.
        return 300. * double(waiting) + (active ? SecondsUntil(active->ExpiresAt) : 0);
    }
    double FreeSeconds()
    {
        auto end = GetRunning<GameDiceProgressManager>().UnlimitExpiresAt();
        return GetRunning<FreeThrowsManager>().GetState()->Owed.TotalSeconds() +
               (end ? SecondsUntil(*end) : 0);
    }

    int32_t steps = 0;
};

}

TEST_F(LevelsTest, NoGiftNorFreeSecondIsLostOrComesTwiceThoughTheGameIsKilledAfterEachStep)
{
    player->Steps(20);
    Rest();
    // A failed ASSERT in a helper leaves only that helper, so the loop has to ask for failures
    // itself.
    while (Experience() < 12 && !HasFailure()) {
        Build();
        KillAndCompare();
    }
    while (FreeSeconds() == 0 && !HasFailure()) {
        ASSERT_LT(steps, 100);
        Throw();
        KillAndCompare();
    }
    int64_t dices = Dices();
    for (; FreeSeconds() > 3; KillAndCompare())
        Throw();
    // Free throws take no dice, so the player may have won some meanwhile but can't have fewer.
    EXPECT_GE(Dices(), dices);
}
