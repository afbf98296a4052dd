/*
 * Runs daily missions and the weekly score they feed. CheckAndUpdateProgress starts new periods
 * and selects the day's missions, HandleProgress advances them one after another, and a claimed
 * daily reward adds supply points to the weekly score, which in turn opens the weekly checkpoints.
 * The stored keys tie the state to the settings, so claims can find the set and week that were
 * chosen earlier.
 */
#include "shared/profile/Missions.h"

#include "base/Find.h"
#include "shared/Random.h"

namespace Shared::Profile {

void MissionsManager::Init(MissionsConfig config, MissionsState state)
{
    _config = std::move(config);
    _state = std::move(state);
}

// True only when a new day or week has begun and the missions were selected anew.
bool MissionsManager::CheckAndUpdateProgress(int64_t unixTime)
{
    DateTime now = DateTime::FromUnixSeconds(unixTime);
    DateTime dayStart = _config.Clock.GetDailyPivot(now);
    DateTime weekStart = _config.Clock.GetWeeklyPivot(now);
    bool isNewWeek = _state.WeeklyPeriodStartedAt < weekStart;
    // Only a stored start older than the current one counts, so a clock that goes back resets
    // nothing.
    if (!isNewWeek && _state.DailyPeriodStartedAt >= dayStart)
        return false;
    // Checked before any change, so with incomplete settings the old period stays and a later call
    // can try again.
    if (_config.SegmentDailySets.empty() || (isNewWeek && _config.SegmentWeeklyMission.IsNull()))
        return false;

    // A new week clears the score and the taken checkpoints, then goes on to renew the daily
    // missions as well.
    if (isNewWeek) {
        _state.WeeklyPeriodStartedAt = weekStart;
        _state.WeeklyKey = _config.SegmentWeeklyMission->Key;
        _state.WeeklyScore = 0;
        _state.CheckPointsTaken = {};
    }
    _state.DailyPeriodStartedAt = dayStart;
    // The seed depends on the start of the day alone, not on the moment of the call. The cast
    // keeps just the low 32 bits.
    auto seed = static_cast<int32_t>(dayStart.Ticks() / TimeSpan::ticksPerSecond);
    _state.DailyMissions = SelectDaily(seed, _config.Clock.GetDiffInDays(now, weekStart));
    return true;
}

// The services select the same missions from the same seed. Settings that lack something select none.
List<DailyMissionState> MissionsManager::SelectDaily(int32_t seed, int32_t dayIndex) const
{
    // The sets take turns by day of the week: with 3 sets, day index 4 uses the set at index 1.
    // The caller has made sure that the list is not empty.
    const DailyMissionSetDto& set = _config.SegmentDailySets[dayIndex % _config.SegmentDailySets.size()];
    std::vector<const DailyMissionSetSlotDto*> slots;
    for (const DailyMissionSetSlotDto& slot : set.Slots)
        slots.push_back(&slot);
    // Slots of equal drop order keep their settings order, because another order of draws would
    // select other missions. Sorting pointers leaves the set itself as it was, which FindSlot
    // relies on.
    std::ranges::stable_sort(slots, {}, &DailyMissionSetSlotDto::DropOrder);

    Random random(seed);
    auto missions = List<DailyMissionState>::Empty();
    for (const DailyMissionSetSlotDto* slot : slots) {
        const DailyMissionPoolDto* pool =
            FindBy(_config.SegmentDailyPools, &DailyMissionPoolDto::Key, slot->PoolKey);
        if (!pool)
            return List<DailyMissionState>::Empty();

        std::vector<const DailyMissionPoolItemDto*> fresh;
        for (const DailyMissionPoolItemDto& item : pool->Missions) {
            if (!FindBy(missions, &DailyMissionState::MissionKey, item.MissionKey))
                fresh.push_back(&item);
        }
        // Prefers missions not yet selected today. If the pool has only A and B and both are
        // taken, the draw falls back to the whole pool and repeats one.
        const auto* drawn = random.Sample(fresh);
        const DailyMissionPoolItemDto* item = drawn ? *drawn : random.Sample(pool->Missions);
        const DailyMissionDto* mission =
            item ? FindBy(_config.SegmentDailyMissions, &DailyMissionDto::Key, item->MissionKey) : nullptr;
        // Gives up the whole day rather than keep a partial list, whose positions would no longer
        // match the slots.
        if (!mission)
            return List<DailyMissionState>::Empty();

        // The target comes from the pool item and the action type from the mission, so one mission
        // can have different targets in different pools.
        missions.push_back({.SetKey = set.Key,
            .MissionKey = item->MissionKey,
            .ActionType = mission->ActionType,
            .TargetAmount = item->TargetAmount});
    }
    return missions;
}

// Missions are ordered by the slots' drop order, rewards by the slots themselves: the services do the same.
const DailyMissionSetSlotDto* MissionsManager::FindSlot(int32_t missionIndex) const
{
    // Uses the global sets and the key stored at selection, so that a change of the segment's sets
    // does not affect missions already given.
    const DailyMissionSetDto* set =
        FindBy(_config.GlobalDailySets, &DailyMissionSetDto::Key, _state.DailyMissions[missionIndex].SetKey);
    return set && missionIndex < set->Slots.Count() ? &set->Slots[missionIndex] : nullptr;
}

bool MissionsManager::HandleProgress(GameActionType actionType, int32_t progress)
{
    // Only the first uncompleted mission can advance. If it wants another action, nothing is
    // counted, even when a later mission would match.
    DailyMissionState* mission = FindBy(_state.DailyMissions, &DailyMissionState::Completed, false);
    if (!mission || mission->ActionType != actionType ||
        !FindSlot(static_cast<int32_t>(mission - _state.DailyMissions.data())))
        return false;

    // Surplus is not carried over: at 4 of 5, progress of 3 completes the mission and the other 2
    // are lost.
    mission->ProgressCounter = std::min(mission->TargetAmount, mission->ProgressCounter + progress);
    mission->Completed = mission->ProgressCounter == mission->TargetAmount;
    return true;
}

// Completed missions can be claimed in any order, each once. A mission whose slot is no longer
// found stays unclaimed.
std::optional<List<ItemDefinition>> MissionsManager::TryCompleteDaily(int32_t missionIndex)
{
    if (missionIndex < 0 || missionIndex >= _state.DailyMissions.Count())
        return {};
    DailyMissionState& mission = _state.DailyMissions[missionIndex];
    const DailyMissionSetSlotDto* slot = FindSlot(missionIndex);
    if (!mission.Completed || mission.Rewarded || !slot)
        return {};

    mission.Rewarded = true;
    // This sum is what TryCompleteWeekly compares with the checkpoints.
    _state.WeeklyScore += slot->SupplyPoints;
    return slot->RewardItems;
}

// Prefers the week stored in the state, so new segment settings do not replace it midweek. The
// fallback needs SegmentWeeklyMission to be present.
const WeeklyMissionDto& MissionsManager::CurrentWeek() const
{
    const WeeklyMissionDto* weekly =
        FindBy(_config.GlobalWeeklyMissions, &WeeklyMissionDto::Key, _state.WeeklyKey);
    return weekly ? *weekly : *_config.SegmentWeeklyMission;
}

// The score is compared, not spent, so one score can open several checkpoints. Each can be taken
// once until the next week clears the list.
std::optional<List<ItemDefinition>> MissionsManager::TryCompleteWeekly(std::string_view checkPointKey)
{
    const WeeklyMissionCheckPointDto* checkPoint =
        FindBy(CurrentWeek().CheckPoints, &WeeklyMissionCheckPointDto::Key, checkPointKey);
    if (!checkPoint || _state.WeeklyScore < checkPoint->AggregatedPoints ||
        _state.CheckPointsTaken.Contains(checkPointKey))
        return {};

    _state.CheckPointsTaken.push_back(checkPoint->Key);
    return checkPoint->RewardItems;
}

}
