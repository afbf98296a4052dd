/*
 * Sends an event to the back office whenever a daily mission moves on or is paid. It listens to
 * GameMissionsManager and adds to each event a picture of the whole day, taken from the manager's
 * current state.
 */
#include "base/Find.h"
#include "features/analytics/BackOffice.h"
#include "features/missions/GameMissionsManager.h"
#include "features/missions/Missions.h"

namespace Game {

using namespace Profile;

namespace {

// Reports each step of the day's tasks.
class MissionsAnalytics : public Manager {
    void Initialize() override;
    void Tell(const DailyMissionState& mission, DailyTaskStatus status) const;

    Inject<BackOffice> _backOffice{this};
    Inject<GameMissionsManager> _missions{this};
};

void MissionsAnalytics::Initialize()
{
    Manager::Initialize();
    // Without a back office nothing is subscribed, so Tell can rely on having one.
    if (!_backOffice)
        return;
    _missions->CHANGE_MISSION_STATE.Add(this, [this](const DailyMissionState& mission) {
        using enum DailyTaskStatus;
        // The step that completes a task sends InProgress and then Completed. Collecting the
        // reward sends Rewarded alone.
        if (!mission.Rewarded)
            Tell(mission, InProgress); // the step that completes a task is progress, too
        if (mission.Completed)
            Tell(mission, mission.Rewarded ? Rewarded : Completed);
    });
}

void MissionsAnalytics::Tell(const DailyMissionState& mission, DailyTaskStatus status) const
{
    const MissionsState& missions = *_missions->GetState();
    const auto& today = missions.DailyMissions;
    // The event has room for three tasks. Where the day has fewer, a default state fills the
    // fields.
    auto get = [&](size_t index) { return index < today.size() ? today[index] : DailyMissionState(); };
    // The number counts from 1, so the day's second task is 2. It is 0 if today's list doesn't
    // contain the mission.
    const auto* known = FindBy(today, &DailyMissionState::MissionKey, mission.MissionKey);
    _backOffice->Send(DailyTasksEvent{.TaskType = int64_t(mission.ActionType),
        .TaskNumber = known ? known - today.data() + 1 : 0,
        .TargetAmount = mission.TargetAmount,
        .TaskType1 = int64_t(get(0).ActionType),
        .TargetAmount1 = get(0).TargetAmount,
        .TaskType2 = int64_t(get(1).ActionType),
        .TargetAmount2 = get(1).TargetAmount,
        .TaskType3 = int64_t(get(2).ActionType),
        .TargetAmount3 = get(2).TargetAmount,
        .PointsAmount = mission.ProgressCounter,
        .CheckpointPoints = missions.WeeklyScore,
        .Status = status});
}

}

void InstallMissionsAnalytics(IContext& game)
{
    game.Install<MissionsAnalytics>();
}

}
