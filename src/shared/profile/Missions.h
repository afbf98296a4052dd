#pragma once

#include "shared/CalendarClock.h"
#include "shared/GameActionType.h"
#include "shared/Items.h"

namespace Shared::Profile {

RECORD(DailyMissionDto, Record,
    (String) Key,
    (String) Icon,
    (String) Name,
    (GameActionType) ActionType);

RECORD(DailyMissionPoolItemDto, Record,
    (String) MissionKey,
    (int64_t) TargetAmount);

RECORD(DailyMissionPoolDto, Record,
    (String) Key,
    (List<DailyMissionPoolItemDto>) Missions);

RECORD(DailyMissionSetSlotDto, Record,
    (String) PoolKey,
    (int32_t) DropOrder,
    (int64_t) SupplyPoints,
    (List<ItemDefinition>) RewardItems);

RECORD(DailyMissionSetDto, Record,
    (String) Key,
    (List<DailyMissionSetSlotDto>) Slots);

RECORD(WeeklyMissionCheckPointDto, Record,
    (String) Key,
    (int64_t) AggregatedPoints,
    (List<ItemDefinition>) RewardItems);

RECORD(WeeklyMissionDto, Record,
    (String) Key,
    (List<WeeklyMissionCheckPointDto>) CheckPoints);

// The global settings serve missions that were given under another segment.
struct MissionsConfig {
    CalendarClock Clock;
    List<DailyMissionSetDto> GlobalDailySets;
    List<WeeklyMissionDto> GlobalWeeklyMissions;
    List<DailyMissionSetDto> SegmentDailySets;
    List<DailyMissionPoolDto> SegmentDailyPools;
    List<DailyMissionDto> SegmentDailyMissions;
    Nested<WeeklyMissionDto> SegmentWeeklyMission;
};

RECORD(DailyMissionState, Record,
    (String) SetKey,
    (String) MissionKey,
    (GameActionType) ActionType,
    (int64_t) TargetAmount,
    (int64_t) ProgressCounter,
    (bool) Completed,
    (bool) Rewarded);

RECORD(MissionsState, Record,
    (DateTime) DailyPeriodStartedAt,
    (DateTime) WeeklyPeriodStartedAt,
    (String) WeeklyKey,
    (int64_t) WeeklyScore,
    (List<DailyMissionState>) DailyMissions,
    (List<String>) CheckPointsTaken);

// The rules of the missions: a few for every day, done one after the other. Their supply points add up to the
// week's score, which reaches the checkpoints of the weekly mission.
class MissionsManager {
public:
    void Init(MissionsConfig config, MissionsState state = {});
    const MissionsState& GetState() const { return _state; }
    const WeeklyMissionDto& CurrentWeek() const;
    const DailyMissionSetSlotDto* FindSlot(int32_t missionIndex) const; // what the mission pays

    // Starts a new day or week when it is time. True when there are new daily missions.
    bool CheckAndUpdateProgress(int64_t unixTime);

    // Only the first unfinished mission counts.
    bool HandleProgress(GameActionType actionType, int32_t progress);

    // Claims a reward; none when it is not due.
    std::optional<List<ItemDefinition>> TryCompleteDaily(int32_t missionIndex);
    std::optional<List<ItemDefinition>> TryCompleteWeekly(std::string_view checkPointKey);

private:
    List<DailyMissionState> SelectDaily(int32_t seed, int32_t dayIndex) const;

    MissionsConfig _config;
    MissionsState _state;
};

}
