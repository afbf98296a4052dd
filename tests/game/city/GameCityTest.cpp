#include "engine/assets/Assets.h"
#include "game/BoardFixture.h"
#include "game/city/GameCityManager.h"
#include "game/city/GameCityVisualManager.h"
#include "game/items/ItemCredits.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "sdk/notify/NotifyService.h"
#include "server/settings/GameSettingsManager.h"

using namespace Game;

namespace {

struct GameCityTest : BoardFixture {
    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }

    void Build(const char* key, int32_t levels)
    {
        for (; levels > 0; --levels)
            ASSERT_TRUE(city.TryUpgradeCityItem(key)) << key;
    }

    void BuildAll()
    {
        Get<InventoryManager>().AddItem(MoneyItem(), 1'000'000);
        for (const CityItemInfo& item : city.GetCityItemsInfoList())
            Build(item.Key.c_str(), item.MaxLevel - item.Level);
    }

    // Another player has attacked.
    void Damage(const char* key, int32_t cityIndex, bool isShieldOn = false)
    {
        Profile::ShutDownNotifyMessage message;
        message.CityIndex = cityIndex;
        message.ItemKey = key;
        message.ShieldOn = isShieldOn;
        Get<NotifyService>()
            .GetContainer(message.Scope)
            ->MESSAGES_RECEIVED.Invoke(
                {{.Type = NotifyType<decltype(message)>(), .Payload = Json::Of(message)}});
    }

    GameCityManager& city = Get<GameCityManager>();
};

}

TEST_F(GameCityTest, ANewPlayerCanBuildAtOnce)
{
    EXPECT_EQ(
        Get<GameBubbleNotificationManager>().GetNotificationState(BubbleNotificationType::CityUpgrade), 2);
    EXPECT_FALSE(city.TryUpgradeCityItem("Tarvono_3"));
    EXPECT_EQ(city.UnpaidPrice(), 12'000);

    Build("Tarvono_2", 1);
    EXPECT_EQ(city.UnpaidPrice(), 0);
    EXPECT_EQ(Money(), 8'000);
    Build("Tarvono_2", 2);
    EXPECT_FALSE(city.TryUpgradeCityItem("Tarvono_2"));
    EXPECT_EQ(Money(), 0);
    EXPECT_EQ(
        Get<GameBubbleNotificationManager>().GetNotificationState(BubbleNotificationType::CityUpgrade), 0);
}

TEST_F(GameCityTest, ACompleteCityPaysOnceAndTheNextOneFollows)
{
    EXPECT_TRUE(city.CompleteCity().empty());
    BuildAll();
    int64_t money = Money();
    Rewards won = city.CompleteCity();
    ASSERT_EQ(won.size(), 2u);
    EXPECT_EQ(won[0].Item, ItemDefinition(MoneyItem(), 6'000)); // as much as the first city is worth
    EXPECT_EQ(Get<PlayerModel>().City(), 2);
    EXPECT_FALSE(city.IsCompleted());
    EXPECT_TRUE(city.CompleteCity().empty());
    Get<ItemCredits>().PayAll();
    EXPECT_EQ(Money(), money + 6'000);
}

TEST_F(GameCityTest, WhatOthersDamageIsRepairedForLess)
{
    Get<GameNotifyManager>().Init();
    BuildAll();
    Damage("Tarvono_3", 1, true);
    Damage("Tarvono_3", 2);
    EXPECT_TRUE(city.IsCompleted());

    Damage("Tarvono_3", 1);
    EXPECT_FALSE(city.IsCompleted());
    EXPECT_TRUE(city.CompleteCity().empty());
    CityItemInfo hurt = city.GetCityItemsInfoList()[2];
    EXPECT_TRUE(hurt.NeedToFix);
    EXPECT_EQ(hurt.Level, 2);
    EXPECT_EQ(hurt.UpgradeCost, 26 * 2'000 / 5);
    Build("Tarvono_3", 1);
    EXPECT_TRUE(city.IsCompleted());
}

TEST_F(GameCityTest, WithoutSettingsForItTheBoardPlaysOn)
{
    Build("Tarvono_2", 1);
    Assets::Add("CityUpgradeScope", [] { return std::make_unique<TextAsset>("{}"); });
    Get<GameSettingsManager>().ReadLocal();
    Get<GameStorageManager>().Begin();
    EXPECT_FALSE(city.HasCity());
    EXPECT_FALSE(city.IsCompleted());
    EXPECT_EQ(city.GetState()->Items[1].Level, 1); // nothing is lost

    ASSERT_TRUE(player.Press("BUILD"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), testing::Contains("Coming soon!"));
}

TEST_F(GameCityTest, LocationsFollowEachOtherInCircles)
{
    auto& visuals = Get<GameCityVisualManager>();
    auto place = [&](int32_t number) {
        CityInfo info = visuals.GetCityInfo(number);
        return fmt::format("{} {}", info.LocationId, info.DistrictIndex);
    };
    EXPECT_EQ(place(0), "sunny_bay 0");
    EXPECT_EQ(place(3), "sunny_bay 2");
    EXPECT_EQ(place(4), "old_town 0");
    EXPECT_EQ(place(24), "high_town 8");
    EXPECT_EQ(place(25), "sunny_bay 0");
    EXPECT_EQ(visuals.GetNextLocationInfo(24).LocationId, "sunny_bay");
    EXPECT_THAT(visuals.GetHeroIds(2), testing::ElementsAre("02", "03", "04", "05", "06"));
}
