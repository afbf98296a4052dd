/*
 * Combines a fake player experience with the real feature and notification managers in the app
 * fixture. Feature status follows from the experience points, the unlocked items and the
 * feature_available config, which tests change between queries. Notifications are collected when
 * the app is paused and cleared when it resumes, provided the config has arrived and the setting
 * is on.
 */
#include "app/kit/FeatureManager.h"
#include "app/AppTest.h"
#include "app/kit/PushNotificationsManager.h"
#include "app/settings/SettingsManager.h"
#include "engine/services/Notifications.h"

using namespace Game;
using namespace Game::Profile;
using testing::ElementsAre;

namespace {

struct TestExperience : Tracked, IPlayerExperience {
    const ProfileExperienceState* GetState() const override { return &state; }
    const List<ProfileExperienceItemDto>& GetLevels() const override { return levels; }

    ProfileExperienceState state;
    // Thimbles and Friends ask for the same points, but Friends also has a custom requirement.
    // Stamps is a Board entry, so its points do not lock the feature of that name.
    List<ProfileExperienceItemDto> levels{
        {.GroupKey = "Thimbles", .Points = 500, .Type = ImprovementType::Feature},
        {.GroupKey = "Friends",
            .Points = 500,
            .Type = ImprovementType::Feature,
            .CustomRequirement = ProfileExperienceCustomRequirement{.Dices = 9}},
        {.GroupKey = "Stamps", .Points = 900, .Type = ImprovementType::Board},
    };
};

struct FeatureManagerTest : AppTest {
    FeatureManagerTest()
    {
        game->Install<IPlayerExperience>(experience);
        game->Install<FeatureManager>();
        game->Install<PushNotificationsManager>();
    }

    std::string Status(FeatureType feature)
    {
        return NameOf(Get<FeatureManager>().IsFeatureAvailable(feature));
    }

    // Shared with the container, so a test can change the state after the managers are installed
    // and have the next query see it.
    std::shared_ptr<TestExperience> experience = std::make_shared<TestExperience>();
};

}

TEST_F(FeatureManagerTest, AFeatureIsOnAndReached)
{
    // The limit is inclusive: 499 is too little and 500 is enough.
    experience->state.Experience = 499;
    EXPECT_EQ(Status(FeatureType::Thimbles), "NotEnoughExperience");
    EXPECT_EQ(Status(FeatureType::Stamps), "Available");
    EXPECT_EQ(Get<FeatureManager>().GetUnlockExperience(FeatureType::Thimbles), 500);

    experience->state.Experience = 500;
    EXPECT_EQ(Status(FeatureType::Thimbles), "Available");
    EXPECT_EQ(Status(FeatureType::Friends), "NotEnoughExperience");
    // Friends stays locked at 500 points because of its custom requirement. It opens once an item
    // with its key is in the player's state.
    experience->state.Items = {{.GroupKey = "Friends"}};
    EXPECT_EQ(Status(FeatureType::Friends), "Available");

    // A feature that the config does not mention keeps its status, so only Thimbles is switched
    // off.
    SetConfig("feature_available", R"({"Thimbles":false})");
    EXPECT_EQ(Status(FeatureType::Thimbles), "Disabled");
    EXPECT_EQ(Status(FeatureType::Friends), "Available");
}

TEST_F(FeatureManagerTest, TellsWhatExperienceOpens)
{
    std::vector<FeatureType> opened;
    Get<FeatureManager>().STATE_CHANGED.Add(
        &Get<FeatureManager>(), [&](FeatureType feature) { opened.push_back(feature); });
    // Keys must match in case, and a key that names no feature is passed over, so three events
    // open one feature.
    for (const char* group : {"Friends", "friends", "Dices"})
        experience->CHANGE_ITEM_STATE.Invoke({}, {.GroupKey = group, .Type = ImprovementType::Feature});
    EXPECT_THAT(opened, ElementsAre(FeatureType::Friends));
}

TEST_F(FeatureManagerTest, OnlyWhoIsAwayIsReminded)
{
    auto& push = Get<PushNotificationsManager>();
    push.READY_FOR_SCHEDULE_NOTIFICATIONS.Add(&push, [&] {
        push.ScheduleLocalNotification(600, "Dice", "They are waiting for you");
        // A notification with no delay is not scheduled, which is why the count below is 1 and not
        // 2.
        push.ScheduleLocalNotification(0, "Dice", "They are waiting for you");
    });
    push.Init(); // before the kit is there
    // Without the config Init does not take hold, so a pause schedules nothing. It has to be
    // called again once the config is set.
    App::InjectPause(true);
    EXPECT_EQ(Notifications::Scheduled().size(), 0);
    App::InjectPause(false);

    SetConfig("feature_available", "{}");
    push.Init();
    App::InjectPause(true);
    EXPECT_EQ(Notifications::Scheduled().size(), 1);
    App::InjectPause(false);
    EXPECT_EQ(Notifications::Scheduled().size(), 0);

    Get<SettingsManager>().SetOn(Setting::Notifications, false);
    App::InjectPause(true);
    EXPECT_EQ(Notifications::Scheduled().size(), 0);
}
