/*
 * Feeds switches through a local configuration server and checks which features
 * GameAvailabilityService then calls available. Each Fetch replaces the whole list of switches,
 * and heard collects the features whose change was announced.
 */
#include "sdk/gameservices/GameServicesTest.h"
#include "services/ConfigsService.h"

using namespace ZandorraSDK;

namespace {

struct GameAvailabilityServiceTest : GameServicesTest {
    GameAvailabilityServiceTest()
    {
        settings.Test.Configs = service.Url();
        availability.AVAILABILITY_CHANGED.Add(
            &availability, [this](const std::string& feature) { heard += feature + " "; });
        management.Init();
    }

    void Fetch(const char* switches)
    {
        service.AnswerWith("gameservices", "availability", switches);
        Finish(configs.FetchConfigs({}));
    }

    ConfigsService service;
    std::string heard;
};

}

TEST_F(GameAvailabilityServiceTest, FollowsTheSwitchesOfTheConfiguration)
{
    Fetch(
        R"([{"type":"Clans","is_enabled":true}, {"type":"clans","is_enabled":false}, null, {"is_enabled":false},
        {"type":"Wheel","is_enabled":true,"filters":{"level":5},"custom_field":7},
        {"type":"Arena","is_enabled":true,"filters":{"level":{"$eq":{}}}},
        {"type":"Buff","is_enabled":true,"filters":{}}])");
    // The first list announces nothing, though it turns clans off.
    EXPECT_EQ(heard, "");
    EXPECT_TRUE(availability.IsAvailable("Friends"));
    // Names are compared without regard to case, so the second Clans entry overrides the first.
    EXPECT_FALSE(availability.IsAvailable("CLANS"));
    EXPECT_FALSE(availability.IsAvailable("Arena"));
    EXPECT_TRUE(availability.IsAvailable("Buff"));
    EXPECT_EQ(availability.GetAvailabilityData("wheel")->CustomField.Text(), "7");

    // The filter is checked when the question is asked: the same switch counts as soon as the
    // context has level 5, without another fetch.
    EXPECT_FALSE(availability.IsAvailable("Wheel"));
    configs.GetDefaultCheckContext().customFields.Put("level", 5);
    EXPECT_TRUE(availability.IsAvailable("Wheel"));

    Fetch(R"([{"type":"Clans","is_enabled":true}, {"type":"Buff","is_enabled":true}])");
    EXPECT_EQ(std::exchange(heard, {}), "clans ");
    // Taking buff off the list is silent, as an unlisted feature is available; only the entry that
    // disables it is announced.
    Fetch("[]");
    Fetch(R"([{"type":"Buff","is_enabled":false}])");
    EXPECT_EQ(heard, "buff ");
}
