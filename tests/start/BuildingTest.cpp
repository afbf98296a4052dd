#include "app/PlayerModel.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "game/city/GameCityManager.h"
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
        ASSERT_TRUE(player->Press(isDone || !price.empty() ? "BUILD" : "ROLL"));
        if (isDone)
            player->Until([] { return GetRunning<WindowsManager>().IsOpened(WindowId::MapWindow); });
        else if (price.empty())
            player->Steps(int32_t(steps % 4) * 20); // into the middle of a throw
        else
            ASSERT_TRUE(player->Until([&] { return player->Press(price); })) << price;
        ++steps;
    }

    // Whatever is on its way to him counts.
    int64_t Worth()
    {
        int64_t money = Money();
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

    int32_t steps = 0;
};

}

TEST_F(BuildingTest, ADistrictGrowsByTouchThoughTheGameIsKilledAfterEachStep)
{
    player->Steps(20);
    Rest();
    while (GetRunning<PlayerModel>().City() == 1 && !HasFailure()) {
        ASSERT_LT(steps, 150);
        if (Dices() < 5)
            GetRunning<GameDiceProgressManager>().AddDices(50);
        TakeStep();
        int64_t worth = Worth();
        int32_t levels = Levels();
        Kill();
        EXPECT_EQ(Money(), worth) << steps;
        EXPECT_EQ(Levels(), levels) << steps;
        Rest();
    }
    EXPECT_EQ(Levels(), 0);
}
