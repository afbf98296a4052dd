/*
 * Keeps the player's daily and weekly missions and connects the rules in Profile::MissionsManager
 * with the rest of the game. Progress from the board, the second's tick and the claims from the
 * window go through the rules, which decide whether anything changed. After a change the state is
 * reported, which also refreshes the lobby badge, and claims are passed on to the server. Progress
 * and claims call Update first, so that they count for the period that is running now.
 */
#include "features/missions/GameMissionsManager.h"

#include "app/kit/FeatureManager.h"
#include "app/kit/PushNotificationsManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "clients/profile/SettingsScopes.h"
#include "framework/application/TimerManager.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/OrEmpty.h"
#include "game/ads/InterstitialAds.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/events/GameEventsManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/ProfileServer.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

void GameMissionsManager::Initialize()
{
    StateKeeper::Initialize();
    _processor->PROGRESS.Add(this, &GameMissionsManager::OnProgress);
    _timer->ONE_SECOND_TICK.Add(this, &GameMissionsManager::Update);
    _push->READY_FOR_SCHEDULE_NOTIFICATIONS.Add(this, &GameMissionsManager::Remind);
    _features->STATE_CHANGED.Add(this, [this](FeatureType) { ShowNews(); });
    CHANGE_STATE.Add(this, &GameMissionsManager::ShowNews);
    TASK_PAID.Add(this, [this] { _ads->TryShow("DailyTask"); });
}

void GameMissionsManager::OnBegin(State newest)
{
    MissionsConfig config = GetConfig();
    // A start later than the current day or week is pulled back to it, while an earlier one stays.
    // Left in the future, a period would last longer than it should.
    if (auto today = _gameEvents->GetDay()) { // the device's clock may have been ahead
        newest.DailyPeriodStartedAt = std::min(newest.DailyPeriodStartedAt, today->StartsAt);
        newest.WeeklyPeriodStartedAt =
            std::min(newest.WeeklyPeriodStartedAt, config.Clock.GetWeeklyPivot(today->StartsAt));
    }
    // Init moves the config away, so its clock has to be used before. The check afterwards
    // replaces periods that ended while the game was closed.
    _rules.Init(std::move(config), std::move(newest));
    _rules.CheckAndUpdateProgress(_clock->GetCurrentUnixTimeInt());
}

// Collects the settings for the rules, both the global sets and those of the player's segment.
// Without a segment its keys are empty, and if no weekly mission has the segment's key,
// SegmentWeeklyMission keeps its default.
MissionsConfig GameMissionsManager::GetConfig() const
{
    const CommonSegmentDto& segment = OrEmpty(_segments->GetProfileSegment());
    const auto& sets = _settings->Get<DailyMissionSetScopeDto>().Items;
    const auto& weeks = _settings->Get<WeeklyMissionScopeDto>().Items;
    MissionsConfig config{.Clock = ClockOf(_settings->Get<CommonScopeDto>()),
        .GlobalDailySets = sets,
        .GlobalWeeklyMissions = weeks,
        .SegmentDailySets = WithKeys(sets, segment.DailyMissionSetKeys),
        .SegmentDailyPools = _settings->Get<DailyMissionPoolScopeDto>().Items,
        .SegmentDailyMissions = _settings->Get<DailyMissionScopeDto>().Items};
    if (const auto* week = FindBy(weeks, &WeeklyMissionDto::Key, segment.WeeklyMissionKey))
        config.SegmentWeeklyMission = *week;
    return config;
}

void GameMissionsManager::Update()
{
    // The tick can come before the state has been loaded, hence HasBegun. Changed is called just
    // when the rules report a new period, not every second.
    if (HasBegun() && _rules.CheckAndUpdateProgress(_clock->GetCurrentUnixTimeInt()))
        Changed();
}

// --- What is to be done

std::vector<DailyMissionInfo> GameMissionsManager::GetQuestsInfoList() const
{
    const auto& kinds = _settings->Get<DailyMissionScopeDto>().Items;
    std::vector<DailyMissionInfo> infos;
    for (const DailyMissionState& state : GetState()->DailyMissions) {
        auto index = int32_t(infos.size());
        // A mission or slot that the settings no longer contain gives empty texts and no reward,
        // but the task keeps its place in the list.
        const DailyMissionDto& kind = OrEmpty(FindBy(kinds, &DailyMissionDto::Key, state.MissionKey));
        const DailyMissionSetSlotDto& slot = OrEmpty(_rules.FindSlot(index));
        // A task is locked while the one before it is locked or not completed. With the first of
        // three unfinished, the second is locked by it and the third by the second. Completing is
        // enough, the reward needn't be collected.
        infos.push_back({.Index = index,
            .State = state,
            .IsLocked = index > 0 && (infos.back().IsLocked || !infos.back().State.Completed),
            .Icon = kind.Icon,
            .Name = kind.Name,
            .Points = slot.SupplyPoints,
            .Items = _items->ToRewards(slot.RewardItems)});
    }
    return infos;
}

void GameMissionsManager::OnProgress(GameActionType action, int32_t count)
{
    Update(); // a day may have ended since the last second
    const auto* current = FindBy(GetState()->DailyMissions, &DailyMissionState::Completed, false);
    if (!IsAvailable())
        return;
    Log::Info(LogChannel::Game, "OnMissionProgress {} {}", NameOf(action), count);
    // Progress that moves no task ends here, without a change of state or an event.
    if (!_rules.HandleProgress(action, count))
        return;
    Changed();
    CHANGE_MISSION_STATE.Invoke(*current);
}

// The result is zero or negative once the day has run out and Update hasn't yet started the next
// one. The window refuses to collect in that moment.
TimeSpan GameMissionsManager::GetTimeLeft() const
{
    DateTime end =
        GetState()->DailyPeriodStartedAt + ClockOf(_settings->Get<CommonScopeDto>()).GetDayDuration();
    return end - _clock->GetTime().dateTime;
}

// Schedules the reminder for the end of the running day, when new tasks come.
void GameMissionsManager::Remind()
{
    if (IsAvailable())
        _push->ScheduleLocalNotification(int32_t(GetTimeLeft().TotalSeconds()),
            _texts->Get("NOTIF_NEW_MISSIONS_TITLE"), _texts->Get("NOTIF_NEW_MISSIONS_DESC"));
}

// --- What it pays

Rewards GameMissionsManager::TryCompleteDaily(int32_t index)
{
    Update(); // a day may have ended since the last second
    auto reward = _rules.TryCompleteDaily(index);
    // An empty result covers a task that isn't due, so the server and the listeners hear of
    // successful claims alone.
    if (!reward)
        return {};
    _profileServer->MissionsCompleteDaily(index);
    Changed();
    // The rules have already marked the mission as paid, and the analytics tell a collected reward
    // from progress by that mark.
    CHANGE_MISSION_STATE.Invoke(GetState()->DailyMissions[index]);
    return _items->Owe(*reward);
}

std::vector<Rewards> GameMissionsManager::TryCompleteWeekly()
{
    Update(); // a week may have ended since the last second
    std::vector<Rewards> rewards;
    for (const WeeklyMissionCheckPointDto& checkPoint : _rules.CurrentWeek().CheckPoints) {
        if (auto reward = _rules.TryCompleteWeekly(checkPoint.Key)) {
            _profileServer->MissionsCompleteWeekly(checkPoint.Key);
            rewards.push_back(_items->Owe(*reward));
        }
    }
    // One report covers all checkpoints claimed in this call.
    if (!rewards.empty())
        Changed();
    return rewards;
}

// Goals holds every checkpoint of the week, including those already reached, so the track can draw
// the whole way beside the score.
RewardTrack GameMissionsManager::GetWeek() const
{
    RewardTrack week{.Score = GetState()->WeeklyScore};
    for (const WeeklyMissionCheckPointDto& checkPoint : _rules.CurrentWeek().CheckPoints)
        week.Goals.push_back({checkPoint.AggregatedPoints, _items->ToRewards(checkPoint.RewardItems)});
    return week;
}

int32_t GameMissionsManager::GetCurrentDay() const
{
    const State& state = *GetState();
    // Counts from 1: a day that starts two days after the week's start is day 3.
    return 1 + ClockOf(_settings->Get<CommonScopeDto>())
                   .GetDiffInDays(state.DailyPeriodStartedAt, state.WeeklyPeriodStartedAt);
}

// --- The badge

static constexpr const char* seenDay = "DailyTaskSeenDay";

bool GameMissionsManager::IsAvailable() const
{
    return _features->IsFeatureAvailable(FeatureType::DailyTasks) == FeatureStatus::Available;
}

void GameMissionsManager::SetSeen()
{
    // Saves the start of the day instead of a mere flag, so the mark stops matching by itself when
    // the next day begins.
    _prefs->SetAsync(seenDay, GetState()->DailyPeriodStartedAt.ToUnixSeconds());
    ShowNews();
}

void GameMissionsManager::ShowNews()
{
    if (HasBegun() && IsAvailable())
        _badges->SetNotificationState(BubbleNotificationType::DailyQuests, CountNews());
}

// Counts tasks that are completed but not paid: with two completed and one of them paid, it is 1.
// If none waits, the answer is -1 for tasks the player hasn't looked at yet and 0 otherwise.
int32_t GameMissionsManager::CountNews() const
{
    const auto& missions = GetState()->DailyMissions;
    auto count = std::ranges::count_if(
        missions, [](const DailyMissionState& mission) { return mission.Completed && !mission.Rewarded; });
    // A collected reward also proves that the player has seen the day's tasks, even if the saved
    // mark doesn't match.
    bool isSeen = FindBy(missions, &DailyMissionState::Rewarded, true) ||
                  _prefs->Get<int64_t>(seenDay) == GetState()->DailyPeriodStartedAt.ToUnixSeconds();
    return count == 0 && !isSeen ? -1 : int32_t(count);
}

}
