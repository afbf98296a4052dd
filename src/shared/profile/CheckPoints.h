#pragma once

#include "shared/Boosters.h"

namespace Shared::Profile {

RECORD(MilestoneCheckPointDto, Record,
    (String) CheckPointKey,
    (int64_t) AggregatedPoints, // that reach it
    (bool) IsTarget,
    (List<ItemDefinition>) RewardItems);

// The group of players who are that far on their way to the next target.
RECORD(MilestoneCheckPointTargetGroupDto, Record,
    (float) ProgressFrom,
    (float) ProgressTo, // exclusive
    (int32_t) TargetGroup,
    (Json) Filters);

RECORD(MilestoneCheckPointTargetsDto, Record, (List<MilestoneCheckPointTargetGroupDto>) Groups);

RECORD(MilestoneCheckPointSegmentDto, Record,
    (String) Key,
    (Json) Filters,
    (String) MilestoneRootKey,
    (List<MilestoneCheckPointDto>) CheckPoints,
    (Nested<MilestoneCheckPointTargetsDto>) CheckPointTargets);

struct CheckPointsConfig {
    List<MilestoneCheckPointDto> CheckPoints;
    Nested<MilestoneCheckPointTargetsDto> Targets;
};

RECORD(CheckPointsState, Record,
    (String) MilestoneRootKey,
    (String) MilestoneSegmentKey,
    (int64_t) StartedAt, // unix seconds
    (int64_t) FinishAt,
    (int64_t) ProgressCounter,
    (List<String>) CheckPointsTaken);

// How much points count for a player with a booster, or without one.
int64_t Boost(int64_t points, const CheckPointsMultiplierBooster* booster);

struct CheckPointsTargetGroupResult {
    int32_t TargetGroup;
    float Progress;                // toward the next target
    int64_t TargetPoints;          // of that target
    int32_t TargetCheckPointIndex; // the first checkpoint with those points, counted from 1
    int64_t CurrentPoints;
};

// The rules of an event with points and a reward at every checkpoint. The caller takes care of its dates.
class CheckPointsManager {
public:
    void Init(CheckPointsConfig config, CheckPointsState state = {});
    const CheckPointsConfig& GetConfig() const { return _config; }
    const CheckPointsState& GetState() const { return _state; }

    void AddPoints(int64_t points) { _state.ProgressCounter += points; }

    // Claims a reward; none when it is not due.
    std::optional<List<ItemDefinition>> TryComplete(std::string_view checkPointKey);

    // None when the last target is passed.
    std::optional<CheckPointsTargetGroupResult> GetTargetGroup() const;

private:
    CheckPointsConfig _config;
    CheckPointsState _state;
};

}
