/*
 * Plays the building of cities, both through GameCityManager and through the buttons of the city,
 * the map and the board. A city's three items are raised level by level; a finished city is
 * completed, which owes the player its rewards and moves him on to the next. The tests follow what
 * this changes elsewhere: stars and heroes on the board, badges, the surroundings of a new
 * location, and damage done by other players. Many leave a screen in the middle of something,
 * since the saved state has to hold whatever is on the screen.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "game/BoardFixture.h"
#include "game/EditSettings.h"
#include "game/city/GameCityManager.h"
#include "game/city/GameMetaStateManager.h"
#include "game/city/scene/CityScene.h"
#include "game/city/scene/MapIsland.h"
#include "game/items/OwedItems.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/places/GameCityVisualManager.h"
#include "game/rewards/RewardsTooltip.h"
#include "sdk/notify/NotifyService.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/windows/ModuleManager.h"

using namespace Game;

namespace {

struct GameCityTest : BoardFixture {
    GameCityTest() : BoardFixture("{}", {}, 10'000) {} // all levels are reached

    int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }

    // A failed ASSERT leaves only this helper, not the test that called it. With levels at 0
    // nothing happens, so finished items can be passed too.
    void Build(const char* key, int32_t levels)
    {
        for (; levels > 0; --levels)
            ASSERT_TRUE(city.TryUpgradeCityItem(key)) << key;
    }

    // The million comes on top of what the player has, so tests that compare money read it after
    // this call. Only missing levels are built: an item at level 2 of 3 gets one upgrade. The city
    // is left finished but not completed; that takes CompleteCity or the COLLECT button.
    void BuildAll()
    {
        Get<InventoryManager>().AddItem(MoneyItem(), 1'000'000);
        for (const CityItemInfo& item : city.GetCityItemsInfoList())
            Build(item.Key.c_str(), item.MaxLevel - item.Level);
    }

    // Another player has attacked.
    void Damage(const char* key, int32_t cityIndex, bool isShieldOn = false)
    {
        // The message enters where received ones are handed out, so the usual listeners deal with
        // it. Tests that use this call GameNotifyManager::Init beforehand, or there might be
        // nobody listening.
        Profile::ShutDownNotifyMessage message;
        message.CityIndex = cityIndex;
        message.ItemKey = key;
        message.ShieldOn = isShieldOn;
        Get<NotifyService>()
            .GetContainer(message.Scope)
            ->MESSAGES_RECEIVED.Invoke(
                {{.Type = NotifyType<decltype(message)>(), .Payload = Json::Of(message)}});
    }

    // Tries again as time goes on, because a button may come up only after an animation. False
    // means that it never could be pressed within the time allowed.
    bool Press(const char* button)
    {
        return player.Until([&] { return player.Press(button); });
    }
    bool Comes(GameState state)
    {
        return player.Until([&] { return states->Current() == state; });
    }

    // Counts the stars that are switched on in the views, not the levels in the state of the game,
    // so it tells what the player sees. Cells that aren't shops are passed over.
    int64_t CountStarsOnBoard()
    {
        int64_t count = 0;
        for (const Ref<BaseCellView>& cell : view->cells) {
            if (auto* shop = dynamic_cast<BusinessCellView*>(cell.Get()))
                count += std::ranges::count_if(
                    shop->stars, [](const Ref<Transform>& star) { return star->Object()->IsActive(); });
        }
        return count;
    }

    GameCityManager& city = Get<GameCityManager>();
};

}

TEST_F(GameCityTest, ANewPlayerCanBuildAtOnce)
{
    EXPECT_EQ(
        Get<GameBubbleNotificationManager>().GetNotificationState(BubbleNotificationType::CityUpgrade), 2);
    EXPECT_FALSE(city.TryUpgradeCityItem("Tarvono_3"));
    // The second argument makes the upgrade free: the money is still 10,000 afterwards.
    EXPECT_TRUE(city.TryUpgradeCityItem("Tarvono_1", true)); // for an advertisement
    EXPECT_EQ(Money(), 10'000);

    // The first level costs 2,000 and the other two 8,000 together, which uses up the 10,000
    // exactly.
    Build("Tarvono_2", 1);
    EXPECT_EQ(Money(), 8'000);
    Build("Tarvono_2", 2);
    EXPECT_FALSE(city.TryUpgradeCityItem("Tarvono_2"));
    EXPECT_EQ(Money(), 0);
    EXPECT_EQ(
        Get<GameBubbleNotificationManager>().GetNotificationState(BubbleNotificationType::CityUpgrade), 0);
}

TEST_F(GameCityTest, ACompleteCityPaysOnceAndTheNextOneFollows)
{
    EXPECT_FALSE(city.CompleteCity());
    BuildAll();
    int64_t money = Money();
    // CompleteCity returns what was won and leaves the paying to OwedItems. That is why the money
    // is compared only after PayAll.
    Rewards won = city.CompleteCity().value();
    ASSERT_EQ(won.size(), 2u);
    EXPECT_EQ(won[0].Item, ItemDefinition(MoneyItem(), 6'000)); // what the first city pays, not the next one
    EXPECT_EQ(Get<PlayerModel>().City(), 2);
    EXPECT_FALSE(city.IsCompleted());
    // A second call must not pay again: the new city isn't built yet, so there is nothing to
    // complete.
    EXPECT_FALSE(city.CompleteCity());
    Get<OwedItems>().PayAll();
    EXPECT_EQ(Money(), money + 6'000);
}

TEST_F(GameCityTest, WhatOthersDamageIsRepairedForLess)
{
    Get<GameNotifyManager>().Init();
    BuildAll();
    // Neither an attack that meets a shield nor one on a city other than the current one may do
    // damage.
    Damage("Tarvono_3", 1, true);
    Damage("Tarvono_3", 2);
    EXPECT_TRUE(city.IsCompleted());

    Damage("Tarvono_3", 1);
    EXPECT_FALSE(city.IsCompleted());
    EXPECT_FALSE(city.CompleteCity());
    CityItemInfo hurt = city.GetCityItemsInfoList()[2];
    EXPECT_TRUE(hurt.NeedToFix);
    // One attack takes one of the three levels. Repairing it costs 26 * 2,000 / 5 = 10,400, and a
    // single upgrade makes the city complete again.
    EXPECT_EQ(hurt.Level, 2);
    EXPECT_EQ(hurt.UpgradeCost, 26 * 2'000 / 5);
    Build("Tarvono_3", 1);
    EXPECT_TRUE(city.IsCompleted());
}

TEST_F(GameCityTest, WithoutSettingsForItTheBoardPlaysOn)
{
    // Built while the settings are still there, so that there is a saved level which could get
    // lost.
    Build("Tarvono_2", 1);
    Assets::Add("CityUpgradeScope", [] { return std::make_unique<TextAsset>("{}"); });
    Get<GameSettingsManager>().ReadLocal();
    Get<GameStorageManager>().Begin();
    // A city without settings must not pass for a finished one, or it could be completed for
    // nothing.
    EXPECT_FALSE(city.HasCity());
    EXPECT_FALSE(city.IsCompleted());
    EXPECT_EQ(city.GetState()->Items[1].Level, 1); // nothing is lost

    ASSERT_TRUE(player.Press("BUILD"));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), testing::Contains("This is closed right now."));
}

TEST_F(GameCityTest, LocationsFollowEachOtherInCircles)
{
    // Districts are numbered from 1, but DistrictIndex counts from 0 within a location: 3 is the
    // third of sunny_bay and has index 2. A 0 is treated like 1, and 25 starts over after the 24
    // districts there are.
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

TEST_F(GameCityTest, SettingsChooseTheLayoutOfTheMapAndTheTilesOfTheStreet)
{
    // Builds an island only to measure it and destroys it again, so that it isn't left in the
    // scene. The sign is dropped, so just the distance from the middle is compared.
    auto firstDistrict = [this] {
        auto island = MapIslandView::Make(Get<GameCityVisualManager>().GetCityInfo(1));
        float x = island->points[0]->GetTransform()->LocalPosition().x;
        Destroy(island->Object());
        return std::abs(x);
    };
    float usual = firstDistrict();
    auto edit = [this](auto sought, auto replacement) {
        EditSettings(Get<GameSettingsManager>(), "CityVisualScope", sought, replacement);
    };
    edit(R"("MapType": 1)", R"("MapType": 2)");
    EXPECT_LT(firstDistrict(), usual - 0.5f);

    // Returns where the points of an island lie from left to right for one type of road, with all
    // else equal.
    auto course = [this](int32_t number) {
        CityInfo info = Get<GameCityVisualManager>().GetCityInfo(1);
        info.MapRoadType = number;
        auto island = MapIslandView::Make(info);
        std::vector<float> places;
        for (const Ref<MapPointView>& point : island->points)
            places.push_back(point->GetTransform()->LocalPosition().x);
        Destroy(island->Object());
        return places;
    };
    // A set drops equal entries, so a size of 5 means that no two of the five roads are alike.
    // Numbers outside 1 to 5, here 0 and 6, fall back to the first.
    EXPECT_EQ((std::set{course(1), course(2), course(3), course(4), course(5)}).size(), 5);
    EXPECT_EQ(course(0), course(1));
    EXPECT_EQ(course(6), course(1));

    // This has to be changed before BUILD opens the city, because the houses stand once the street
    // is there.
    edit(R"("MetaPartsCount": 8)", R"("MetaPartsCount": 2)");
    ASSERT_TRUE(Press("BUILD"));
    player.Steps(20);
    const auto& lots = FindAnywhere<CityScene>()->street->lots;
    // The sizes of its parts, in order, serve to tell one house from another. With two kinds, the
    // house of lot 0 differs from that of lot 2 and comes back at lot 4.
    auto partsOf = [&](size_t lot) {
        std::vector<Vec3> sizes;
        for (const Ref<Shape>& part : lots[lot]->house->FindAllBelow<Shape>())
            sizes.push_back(part->size);
        return sizes;
    };
    EXPECT_EQ(lots.Count(), 16);
    EXPECT_NE(partsOf(0), partsOf(2));
    EXPECT_EQ(partsOf(0), partsOf(4));
}

TEST_F(GameCityTest, WhatIsBuiltBringsStarsThatAreSeenOnTheBoard)
{
    Get<InventoryManager>().AddItem(MoneyItem(), 1'000'000);
    ASSERT_TRUE(Press("BUILD"));
    // The buttons are found by their prices, so the order matters: the price of a higher level can
    // be pressed only after the lower one is bought. Five levels of nine are built in the end.
    for (const char* price : {"6K", "2K", "24K", "4K", "12K"}) {
        ASSERT_TRUE(Press(price)) << price;
        player.Steps(40);
    }
    EXPECT_THAT(player.VisibleTexts(), testing::Contains("5/9"));
    ASSERT_TRUE(Press("leave"));
    // Right after leaving, the new stars aren't on the board yet. They appear once it is idle
    // again: 5 levels less the first 3 make 2 stars.
    EXPECT_EQ(CountStarsOnBoard(), 0);
    ASSERT_TRUE(Comes(GameState::Idle));
    EXPECT_TRUE(
        player.Until([this] { return CountStarsOnBoard() == 2; })); // the first three levels bring none
    EXPECT_TRUE(Press("ROLL"));
}

TEST_F(GameCityTest, AStarTooManyBringsAWheelOnTheWayBack)
{
    // Adds up the star levels of all cells in the state of the game, whether they are shown yet or
    // not.
    auto countStars = [this] {
        int32_t count = 0;
        for (const auto& group : Get<GamePlayManager>().Game().GetLiveState().Stars->Groups) {
            for (const auto& [cell, level] : group.CellLevels)
                count += level;
        }
        return count;
    };
    constexpr int32_t full = 24;
    // Whole cities are built until at least 18 of the 24 stars are there. The rest are earned from
    // inside the city, where the wheel is to be won.
    while (countStars() < full - 6) {
        BuildAll();
        city.CompleteCity();
    }
    ASSERT_TRUE(Press("BUILD"));
    player.Steps(60);
    Get<InventoryManager>().AddItem(MoneyItem(), 100'000'000);
    // Whatever the cities before have brought is paid first, so that the list is empty and the
    // next entry must be the wheel.
    Get<OwedItems>().PayAll();
    const auto& owed = Get<OwedItems>().GetState()->Owed;
    for (const CityItemInfo& item : city.GetCityItemsInfoList()) {
        // The upgrade happens in the condition, so the body stays empty. The list is looked at
        // first and is live, which stops the building as soon as something is owed.
        while (owed.empty() && city.TryUpgradeCityItem(item.Key)) {
        }
    }
    // The city isn't finished, so the one thing owed comes from the surplus star and not from
    // completing the city.
    EXPECT_FALSE(city.IsCompleted());
    EXPECT_EQ(owed.size(), 1u);
    ASSERT_TRUE(Press("leave"));
    ASSERT_TRUE(player.Until([&] { return player.Press("SPIN"); }, 60));
    EXPECT_TRUE(player.Until([&] { return owed.empty(); }, 20));
    EXPECT_TRUE(Comes(GameState::Idle));
}

TEST_F(GameCityTest, TheGameMayEndWhileNewStarsAreOnTheirWay)
{
    ASSERT_TRUE(Press("BUILD"));
    player.Steps(60);
    Get<InventoryManager>().AddItem(MoneyItem(), 1'000'000);
    Build("Tarvono_1", 3);
    Build("Tarvono_2", 3);
    ASSERT_TRUE(Press("leave"));
    // No check follows, because the end of the test is what matters: everything is torn down while
    // the stars are still moving.
    player.Steps(60);
}

TEST_F(GameCityTest, DamageIsSeenAtOnceAndKeepsTheDistrictFromBeingFinished)
{
    Get<GameNotifyManager>().Init();
    BuildAll();
    ASSERT_TRUE(Press("BUILD"));
    // The screen first gets time to react to the complete city, so the damage arrives when the
    // finish is already under way.
    player.Steps(100); // on which the city is still complete
    Damage("Tarvono_1", 1);
    ASSERT_TRUE(Press("8K")); // to repair it
    player.Steps(60);
    EXPECT_NE(FindAnywhere<CityScene>()->animals[0]->face->GetText(), "💨");
    // Repairing makes the city complete again, but the player stays in it until COLLECT is
    // pressed.
    EXPECT_EQ(Get<PlayerModel>().City(), 1);
    ASSERT_TRUE(Press("COLLECT"));
    EXPECT_EQ(Get<PlayerModel>().City(), 2);
}

TEST_F(GameCityTest, NothingComesBetweenTheLastHouseAndTheSafe)
{
    Get<GameNotifyManager>().Init();
    BuildAll();
    Damage("Tarvono_1", 1);
    ASSERT_TRUE(Press("BUILD"));
    ASSERT_TRUE(Press("8K"));
    // It doesn't matter whether these two can be pressed. Either way they must not lead away from
    // the safe, whose COLLECT has to come.
    for (const char* button : {"menu", "MAP"}) {
        player.Press(button);
        player.Steps(20);
    }
    EXPECT_TRUE(Press("COLLECT"));
}

TEST_F(GameCityTest, WhoMovedInLastStandsRoundTheVan)
{
    // Reads the heroes from the icons on the faces of the visible animals and keeps what follows
    // "meta_hero_". An icon with a shorter name would make substr throw.
    auto heroes = [](const BoardEnvironment& surroundings) {
        std::vector<std::string> shown;
        for (const Ref<AnimalView>& animal : surroundings.park->animals) {
            if (animal->Object()->IsActive())
                shown.push_back(animal->face->Layout().Glyphs()[0].icon->name.substr(strlen("meta_hero_")));
        }
        return shown;
    };
    EXPECT_THAT(heroes(*view->environment), testing::IsEmpty());
    Get<InventoryManager>().AddItem(MoneyItem(), 1'000'000);
    // The first level decides who moves in and when. BuildAll afterwards only adds higher levels,
    // so the order stays 03, 01, 02.
    for (const char* key : {"Tarvono_3", "Tarvono_1", "Tarvono_2"})
        Build(key, 1);
    BuildAll();
    city.CompleteCity();
    EXPECT_THAT(heroes(*view->environment), testing::ElementsAre("03", "01", "02"));

    for (const char* key : {"Tarvono_3", "Tarvono_1"}) // the second one has moved to the new district
        Build(key, 1);
    // In this district the two buildings bring heroes 04 and 02. Hero 02 was here before and goes
    // to the end instead of being shown twice.
    EXPECT_THAT(heroes(*view->environment), testing::ElementsAre("03", "01", "04", "02"));
    BuildAll();
    city.CompleteCity();
    Build("Tarvono_3", 1);
    // Only the last four are shown. After 03, 01, 04, 02 the third house brings 03 again, which
    // goes to the end, and then 05 pushes out 01.
    EXPECT_THAT(heroes(*view->environment), testing::ElementsAre("04", "02", "03", "05"));

    // Surroundings made later, and for another location, must find the same heroes from the saved
    // state alone.
    auto later = Assets::Load<ViewTemplate>("old_town_board_env")->Instantiate<BoardEnvironment>();
    later->Bind(Get<ModuleManager>());
    EXPECT_EQ(heroes(*later), heroes(*view->environment));
}

TEST_F(GameCityTest, AFinishedLocationLeadsToNewSurroundings)
{
    // The third district is built but not completed here, so that its finish can be played through
    // the windows below.
    for (int32_t number : {1, 2, 3}) {
        BuildAll();
        if (number < 3)
            city.CompleteCity();
    }
    Get<OwedItems>().PayAll();
    int64_t money = Money();
    // Held to see whether the old surroundings are destroyed: the Ref turns false when its object
    // is gone.
    Ref<BoardEnvironment> surroundings = view->environment;
    ASSERT_TRUE(Press("BUILD"));
    ASSERT_TRUE(Press("COLLECT"));
    ASSERT_TRUE(Press("go"));
    ASSERT_TRUE(Comes(GameState::Idle));
    EXPECT_EQ(Get<PlayerModel>().City(), 4);
    EXPECT_EQ(Money(), money + 23 * 4'000);
    EXPECT_FALSE(surroundings);

    // The van is looked up again in the new surroundings, and the tap goes through the camera to
    // where it is seen. This proves that the new view also takes touches.
    Vec3 van = view->environment->communityChest->van->GetTransform()->Position();
    player.Tap(view->camera->Object()->Get<Camera>()->WorldToScreen(van));
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(),
        testing::Contains("The van is empty. Stop at VAN on the board to fill it!"));
}

TEST_F(GameCityTest, TheLastDistrictShowsTheWholeWorldAndANewRoundBegins)
{
    Get<PlayerModel>().SetCity(24);
    Get<GameStorageManager>().Begin();
    Get<InventoryManager>().AddItem(MoneyItem(), 1'000'000'000);
    BuildAll();
    // Waits until a text is shown that matches the words completely; a part of a longer text is
    // not enough.
    auto reads = [this](const char* words) {
        return player.Until([&] { return std::ranges::count(player.VisibleTexts(), words) > 0; });
    };
    ASSERT_TRUE(Press("BUILD"));
    EXPECT_TRUE(reads("District 24 of 24"));
    EXPECT_TRUE(reads("World built!"));
    ASSERT_TRUE(Press("COLLECT"));
    EXPECT_TRUE(reads("Round 2: you earn 13 times as much as at first!"));
    ASSERT_TRUE(Press("go"));
    ASSERT_TRUE(Comes(GameState::Idle));
    // The number goes on to 25 rather than back to 1, although the locations start over. The round
    // and the higher earnings can thus be told from it.
    EXPECT_EQ(Get<PlayerModel>().City(), 25);
}

TEST_F(GameCityTest, ASafeOnTheMapIsTouchedWhereItIsSeen)
{
    ASSERT_TRUE(Press("menu"));
    ASSERT_TRUE(Press("MAP"));
    player.Steps(60);
    auto island = FindAnywhere<MapIslandView>();
    // The door's place in the world is turned into a point on the screen by the island's own eye,
    // so a picture that is out of line with its touch area fails here.
    player.Tap(island->eye->WorldToScreen(island->points.back()->door->Position()));
    player.Steps(20);
    EXPECT_TRUE(FindAnywhere<RewardsTooltipView>());
    player.Steps(200); // until it has gone
    ASSERT_TRUE(Press("close"));
    player.Steps(20);
    // Closing the map must destroy the island, not just hide it.
    EXPECT_FALSE(island);
}

TEST_F(GameCityTest, WhoeverLeavesInTheMiddleFindsTheLobbyAgain)
{
    BuildAll();
    auto& badges = Get<GameBubbleNotificationManager>();
    // The completed city's safe can be opened.
    EXPECT_EQ(badges.GetNotificationState(BubbleNotificationType::CityUpgrade), -1);
    // The four moments fall into different parts of the finish that BUILD starts. Each time the
    // connection drops, the windows are closed and the game loads again.
    for (double seconds : {0.5, 2.0, 4.0, 6.0}) {
        ASSERT_TRUE(Press("BUILD"));
        Seconds(seconds);
        Get<AppStateManager>().SwitchToState(AppState::ConnectionError);
        EXPECT_NE(Get<GameMetaStateManager>().Current(), MetaState::City);
        Get<WindowsManager>().CloseAll();
        Get<AppStateManager>().SwitchToState(AppState::OfflineGame);
        states->SwitchToState(GameState::Load);
        ASSERT_TRUE(Comes(GameState::Idle));
        Seconds(1);
    }
    // However often the finish was cut off, the city was completed just once: 2, not 3 or more.
    EXPECT_EQ(Get<PlayerModel>().City(), 2);
}

TEST_F(GameCityTest, TheSettingsOfTheCameraHoldInTheCityToo)
{
    ASSERT_TRUE(Press("BUILD"));
    Seconds(2);
    auto eye = FindAnywhere<SceneEye>();
    // Changes nothing but the zoom of the city and gives the camera two steps to follow before its
    // height is read.
    auto heightFor = [&](float zoom) {
        auto& camera = Get<GameCameraManager>();
        CameraConfig config = camera.CurrentConfig();
        config.CamZoomMeta = zoom;
        camera.UpdateCameraConfig(config);
        player.Steps(2);
        return eye->GetTransform()->Position().y;
    };
    float usual = heightFor(3);
    // The height grows in step with the zoom, so 6 gives twice the height of 3. Anything above 8
    // is held at 8, which is why 90 ends at the same height.
    EXPECT_FLOAT_EQ(heightFor(6), 2 * usual);
    EXPECT_FLOAT_EQ(heightFor(90), heightFor(8)) << "the farthest that is allowed";
}
