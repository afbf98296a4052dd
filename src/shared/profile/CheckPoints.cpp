/*
 * Runs an event in which points add up and open rewards at checkpoints. The progress counter in
 * the state drives both halves: claims compare it with a checkpoint's points, and the target group
 * is chosen by how far it has come toward the next target.
 */
#include "shared/profile/CheckPoints.h"

#include "base/Find.h"
#include "shared/Numbers.h"

namespace Shared::Profile {

// Without a booster the points skip the float arithmetic and stay exact. With a multiplier of 1.5,
// 7 points give 10.5, cut to 10.
int64_t Boost(int64_t points, const CheckPointsMultiplierBooster* booster)
{
    return booster ? Truncate<int64_t>(float(points) * float(booster->Multiplier)) : points;
}

void CheckPointsManager::Init(CheckPointsConfig config, CheckPointsState state)
{
    _config = std::move(config);
    _state = std::move(state);
}

// Claims spend no points: with 30 points, checkpoints at 10 and 30 can both be claimed, in either
// order, but each only once.
std::optional<List<ItemDefinition>> CheckPointsManager::TryComplete(std::string_view checkPointKey)
{
    const MilestoneCheckPointDto* checkPoint =
        FindBy(_config.CheckPoints, &MilestoneCheckPointDto::CheckPointKey, checkPointKey);
    if (!checkPoint || _state.ProgressCounter < checkPoint->AggregatedPoints ||
        _state.CheckPointsTaken.Contains(checkPointKey))
        return {};

    _state.CheckPointsTaken.push_back(checkPoint->CheckPointKey);
    return checkPoint->RewardItems;
}

std::optional<CheckPointsTargetGroupResult> CheckPointsManager::GetTargetGroup() const
{
    const MilestoneCheckPointDto* next = nullptr;
    for (const MilestoneCheckPointDto& checkPoint : _config.CheckPoints) {
        bool isAhead = checkPoint.IsTarget && _state.ProgressCounter < checkPoint.AggregatedPoints;
        // Finds the nearest target whatever the order of the list; a target whose points are
        // exactly reached is no longer ahead.
        if (isAhead && (!next || checkPoint.AggregatedPoints < next->AggregatedPoints))
            next = &checkPoint;
    }
    // Guards the division below. Zero can only be ahead while the counter is negative.
    if (!next || next->AggregatedPoints == 0)
        return {};

    // 30 points toward 120 give 0.25, which falls in a group from 0.25 to 0.5, not in one from 0
    // to 0.25.
    float progress = static_cast<float>(_state.ProgressCounter) / static_cast<float>(next->AggregatedPoints);
    const MilestoneCheckPointTargetGroupDto* group =
        FindFirst(_config.Targets->Groups, [&](const MilestoneCheckPointTargetGroupDto& group) {
            return group.ProgressFrom <= progress && progress < group.ProgressTo;
        });
    if (!group)
        return {};

    // Searches by points, so an earlier checkpoint with equal points counts even if it is no
    // target. The search cannot fail, as next itself is in the list.
    const MilestoneCheckPointDto* first =
        FindBy(_config.CheckPoints, &MilestoneCheckPointDto::AggregatedPoints, next->AggregatedPoints);
    return CheckPointsTargetGroupResult{.TargetGroup = group->TargetGroup,
        .Progress = progress,
        .TargetPoints = next->AggregatedPoints,
        .TargetCheckPointIndex = static_cast<int32_t>(first - _config.CheckPoints.data()) + 1,
        .CurrentPoints = _state.ProgressCounter};
}

}
