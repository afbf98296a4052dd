/*
 * Checks daily and weekly missions. CheckAndUpdateProgress lays out the missions of a day and
 * starts a week, HandleProgress counts actions, and claiming a daily mission adds its points to
 * the weekly score that opens the check points. An update must come first, since a new manager has
 * no missions. Tests hold a reference from GetState and read later changes through it, so it must
 * stay the manager's live state.
 */
#include "shared/profile/Missions.h"

#include <gmock/gmock.h>

using namespace Shared;
using namespace Shared::Profile;
using testing::ElementsAre;

namespace {

constexpr int64_t day = 24 * 60 * 60;
constexpr int64_t monday = 1704067200; // 2024-01-01

// Every day has two missions of one pool. The slot listed first drops last.
struct Missions : testing::Test {
    Missions()
    {
        DailyMissionSetDto set{.Key = "set",
            .Slots = {
                {.PoolKey = "pool", .DropOrder = 2, .SupplyPoints = 10, .RewardItems = {{MoneyItem(), 1}}},
                {.PoolKey = "pool", .DropOrder = 1, .SupplyPoints = 20}}};
        WeeklyMissionDto weekly{.Key = "week",
            .CheckPoints = {{.Key = "first", .AggregatedPoints = 10, .RewardItems = {{DiceItem(), 5}}}}};
        config = {.Clock = CalendarClock(DayOfWeek::Monday, {}),
            .GlobalDailySets = {set},
            .SegmentDailySets = {set, {.Key = "empty"}},
            .SegmentDailyPools = {{.Key = "pool",
                .Missions = {{.MissionKey = "laps", .TargetAmount = 3},
                    {.MissionKey = "bribes", .TargetAmount = 3}}}},
            .SegmentDailyMissions = {{.Key = "laps", .ActionType = GameActionType::PassLap},
                {.Key = "bribes", .ActionType = GameActionType::CellBribe}},
            .SegmentWeeklyMission = weekly};
        missions.Init(config);
    }

    MissionsConfig config;
    MissionsManager missions;
};

}

TEST_F(Missions, BeginWithEveryDayAndWeek)
{
    EXPECT_TRUE(missions.CheckAndUpdateProgress(monday + 100));
    EXPECT_FALSE(missions.CheckAndUpdateProgress(monday + day - 1));
    const MissionsState& state = missions.GetState();
    EXPECT_EQ(state.WeeklyKey, "week");
    ASSERT_EQ(state.DailyMissions.Count(), 2);
    // Both slots draw from the same pool of two missions, and a mission is not drawn twice.
    EXPECT_NE(state.DailyMissions[0].MissionKey, state.DailyMissions[1].MissionKey);

    EXPECT_TRUE(missions.CheckAndUpdateProgress(monday + day));
    EXPECT_EQ(state.DailyMissions.Count(), 0);
    EXPECT_TRUE(missions.CheckAndUpdateProgress(monday + 2 * day));
    EXPECT_EQ(state.DailyMissions.Count(), 2);
    // A new day leaves the start of the week alone.
    EXPECT_EQ(state.WeeklyPeriodStartedAt, DateTime::FromUnixSeconds(monday));
}

TEST_F(Missions, AreThoseThatTheServicesDraw)
{
    std::vector<std::string> first;
    for (int64_t week = 0; week < 8; ++week) {
        missions.CheckAndUpdateProgress(monday + week * 7 * day);
        // Every Monday has missions although seven is odd and the two sets alternate, so the turn
        // is counted from the start of the week.
        first.push_back(missions.GetState().DailyMissions[0].MissionKey);
    }
    EXPECT_THAT(first, ElementsAre("bribes", "laps", "bribes", "laps", "bribes", "bribes", "laps", "bribes"));
}

TEST_F(Missions, AreDoneInTurnAndClaimedOnce)
{
    missions.CheckAndUpdateProgress(monday);
    const MissionsState& state = missions.GetState();
    // The second mission does not count while the first is unfinished.
    EXPECT_FALSE(missions.HandleProgress(state.DailyMissions[1].ActionType, 1));
    EXPECT_FALSE(missions.TryCompleteDaily(0));
    EXPECT_TRUE(missions.HandleProgress(state.DailyMissions[0].ActionType, 5));
    // Progress stops at the target: 5 actions count as 3.
    EXPECT_EQ(state.DailyMissions[0].ProgressCounter, 3);

    // Paid by the first slot of the set, though the second one drew the mission.
    EXPECT_FALSE(missions.TryCompleteWeekly("first"));
    EXPECT_THAT(*missions.TryCompleteDaily(0), ElementsAre(ItemDefinition(MoneyItem(), 1)));
    EXPECT_FALSE(missions.TryCompleteDaily(0));
    EXPECT_FALSE(missions.TryCompleteDaily(7));
    // The claimed mission brought the 10 points that this check point needs; before the claim the
    // score was 0 and the same call failed.
    EXPECT_THAT(*missions.TryCompleteWeekly("first"), ElementsAre(ItemDefinition(DiceItem(), 5)));
    EXPECT_FALSE(missions.TryCompleteWeekly("first"));

    missions.CheckAndUpdateProgress(monday + 7 * day);
    EXPECT_EQ(state.WeeklyScore, 0);
    // A new week clears the taken check points to null, not to an empty list.
    EXPECT_TRUE(state.CheckPointsTaken.IsNull());
}

TEST_F(Missions, WaitForSettings)
{
    config.SegmentWeeklyMission = nullptr;
    missions.Init(config);
    EXPECT_FALSE(missions.CheckAndUpdateProgress(monday));
    // The weekly mission is still missing here, so now both settings are absent. In neither case
    // may a half-filled state remain.
    config.SegmentDailySets = {};
    missions.Init(config);
    EXPECT_FALSE(missions.CheckAndUpdateProgress(monday));
    EXPECT_TRUE(missions.GetState() == MissionsState());
}
