/*
 * Checks when the remote configuration closes the game and when it asks for a newer version. Each
 * case starts afresh, sets one configuration value and then asks the manager.
 */
#include "start/MaintenanceManager.h"

#include "app/AppTest.h"
#include "sdk/gameservices/GameServicesTest.h"

using namespace Game;

namespace {

struct MaintenanceManagerTest : AppTest {
    // As the remote configuration says it, at 7:08:09 UTC on 2024-05-06.
    MaintenanceManager& After(const char* key, const std::string& value)
    {
        Restart();
        game->Install<INtpTimer>(std::make_shared<TestTimer>());
        game->Install<MaintenanceManager>();
        SetConfig(key, value);
        return Get<MaintenanceManager>();
    }
};

}

TEST_F(MaintenanceManagerTest, ClosesTheGameFromItsStartOn)
{
    // The second of the start is already closed, and from 07:08:09 to 07:09:39 there are 90 s
    // left. A start one second ahead leaves the game open. An unreadable end keeps it closed with
    // 0 s left, whereas an unreadable start keeps it open.
    const struct {
        const char *start, *end;
        int64_t secondsLeft; // -1: the game is open
    } cases[] = {
        {"2024-05-06T07:08:09", "2024-05-06T07:09:39", 90},
        {"2024-05-06T07:08:10", "2024-05-06T07:09:39", -1},
        {"2024-05-06T09:08:09+02:00", "2024-05-06T09:09:39+02:00", 90},
        {"2024-05-06", "soon", 0},
        {"soon", "2024-05-07", -1},
    };
    for (const auto& [start, end, secondsLeft] : cases) {
        auto& maintenance = After(
            "maintenance", fmt::format(R"({{"Enabled":true,"StartTime":"{}","EndTime":"{}"}})", start, end));
        EXPECT_EQ(maintenance.IsMaintenanceEnabled(), secondsLeft >= 0) << start;
        EXPECT_EQ(maintenance.GetMaintenanceTimeLeft(), std::max(secondsLeft, int64_t(0))) << start;
    }
}

TEST_F(MaintenanceManagerTest, AsksForTheVersionThatTheServicesNeed)
{
    App::Build().version = "1.9.0";
    // Parts compare as numbers: 10 is above 9, though as text "1.10.0" would come before "1.9.0".
    // A version that can't be read asks for nothing.
    for (const auto& [least, isTooOld] : std::map<std::string, bool>{
             {"1.10.0", true}, {"1.9.0.1", true}, {"1.9.0", false}, {"1.9", false}, {"new", false}})
        EXPECT_EQ(After("force_update", fmt::format(R"({{"MinVersion":"{}"}})", least)).ShouldUpdateVersion(),
            isTooOld)
            << least;
    EXPECT_EQ(Get<MaintenanceManager>().GetUpdateUrl(), "https://game.invalid");
}
