/*
 * Keeps the player's calendar: which day it is, which gifts were taken, and which safes the points
 * have reached. The state lives in `_rules`, which decides what is due, while this class feeds it
 * the settings, the player's levels and the time. OnBegin hands over the saved state, and until
 * then Update and ShowNews do nothing. After that a tick each second moves the progress on and
 * announces a new day. When the rules grant a gift or a safe, the server is told and the items
 * manager turns it into owed rewards.
 */
#include "features/calendar/GameCalendarManager.h"

#include "app/kit/FeatureManager.h"
#include "base/Find.h"
#include "clients/profile/SettingsScopes.h"
#include "framework/application/TimerManager.h"
#include "framework/log/Log.h"
#include "game/OrEmpty.h"
#include "game/events/GameEventsManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "game/rewards/RewardKind.h"
#include "sdk/time/INtpTimer.h"
#include "server/ProfileServer.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

// A change of the feature's state is passed on as ON_NEW_DAY, so ShowNews and the listeners
// outside need no subscription of their own to the features.
void GameCalendarManager::Initialize()
{
    StateKeeper::Initialize();
    _timer->ONE_SECOND_TICK.Add(this, &GameCalendarManager::Update);
    _features->STATE_CHANGED.Add(this, [this](FeatureType feature) {
        if (feature == FeatureType::Calendar)
            ON_NEW_DAY.Invoke();
    });
    _experience->CHANGE_ITEM_STATE.Add(this, [this](const auto&, const auto&) { ApplyLevels(); });
    ON_NEW_DAY.Add(this, &GameCalendarManager::ShowNews);
    CHANGE_STATE.Add(this, &GameCalendarManager::ShowNews);
}

// Corrects days that lie in the future because the device's clock was ahead: the last gift was taken today at
// the latest.
static void BringBack(List<CalendarStateItem>& days, DateTime today)
{
    // `last` becomes the start of the last taken day in the list, or of the first day if none is
    // taken, because an unset `last` accepts whatever comes first.
    DateTime last;
    for (const CalendarStateItem& day : days)
        last = day.RewardTaken || last == DateTime() ? day.PeriodStartsAt : last;
    // The whole list moves by the same amount, so the distances between days stay as they were. If
    // the last gift was taken on the 12th and today is the 10th, each day moves back by two. If
    // `last` is today or earlier, the difference is capped at zero and nothing moves.
    for (CalendarStateItem& day : days)
        day.PeriodStartsAt -= std::max(last - today, TimeSpan());
}

void GameCalendarManager::OnBegin(State newest)
{
    // Without a present day from the game events there is nothing to compare with, and the days
    // stay as saved. The correction has to come before the state is moved into `_rules`.
    if (auto today = _gameEvents->GetDay())
        BringBack(newest.ProgressItems, today->StartsAt);
    _rules.Init(GetConfig(), std::move(newest));
    ApplyLevels();
    if (IsAvailable())
        _rules.CheckAndUpdateProgress(_clock->GetCurrentUnixTimeInt());
    else
        Log::Warning(LogChannel::Game, "Feature Calendar is not available!");
}

CalendarConfig GameCalendarManager::GetConfig() const
{
    // A player without a segment gets an empty one, so the lookups below run with empty keys
    // instead of a null.
    const CommonSegmentDto& segment = OrEmpty(_segments->GetProfileSegment());
    const auto& days = _settings->Get<CalendarDayScopeDto>().Items;
    const auto& targets = _settings->Get<CalendarTargetScopeDto>().Items;
    return {.Clock = ClockOf(_settings->Get<CommonScopeDto>()),
        .GlobalDays = days,
        .GlobalTargets = targets,
        .SegmentDays = WithKeys(days, segment.CalendarDayKeys),
        .SegmentTarget = OrEmpty(FindBy(targets, &CalendarTargetDto::Key, segment.CalendarTargetKey))};
}

// Applies the player's levels to the gifts, since some levels make all gifts larger.
void GameCalendarManager::ApplyLevels()
{
    // Replaces the rules as a whole with those for the player's present keys, so it can run again
    // after any change of level.
    _rules.SetCalendarRules(
        WithKeys(_settings->Get<CalendarRuleScopeDto>().Items, _experience->GetConfigKeys()));
}

// Runs on the tick and also right before a daily gift is taken, so it must stay harmless when
// called twice within a second.
void GameCalendarManager::Update()
{
    if (!HasBegun() || !IsAvailable())
        return;
    if (_rules.CheckAndUpdateProgress(_clock->GetCurrentUnixTimeInt()))
        Changed();
    // Looked up after the progress check, which may have changed the list that this pointer leads
    // into.
    const CalendarStateItem* today = GetCurrentDay();
    // `_today` holds the start of the last announced day, so a day is announced once and not on
    // each tick. It is unset at first, so the first day found after the start is announced too.
    // While there is no present day it keeps its value.
    if (today && std::exchange(_today, today->PeriodStartsAt) != today->PeriodStartsAt)
        ON_NEW_DAY.Invoke();
}

bool GameCalendarManager::IsAvailable() const
{
    return _features->IsFeatureAvailable(FeatureType::Calendar) == FeatureStatus::Available;
}

void GameCalendarManager::ShowNews()
{
    // The handler for feature changes doesn't check whether the state has been loaded, so this
    // must.
    if (!HasBegun() || !IsAvailable())
        return;
    const State& state = *GetState();
    bool hasSafe = FindFirst(_rules.CurrentTarget().CheckPoints, [&](const auto& safe) {
        return safe.AggregatedPoints <= state.TargetScore && !state.CheckPointsTaken.Contains(safe.Key);
    });
    // Adds two yes-or-no answers, so the badge gets 0, 1 or 2. An open gift and three reached
    // safes give 2, not 4.
    _badges->SetNotificationState(BubbleNotificationType::Calendar, HasUncollectedDay() + hasSafe);
}

// --- Its days

const CalendarStateItem* GameCalendarManager::GetCurrentDay() const
{
    // Null when no day's period covers the present moment. Otherwise the result points into
    // ProgressItems, which GetCurrentDayNumber and GetDays rely on to work out positions.
    DateTime now = _clock->GetTime().dateTime;
    return FindFirst(GetState()->ProgressItems, [this, now](const CalendarStateItem& day) {
        return day.PeriodStartsAt < now && now < GetEndOf(day);
    });
}

DateTime GameCalendarManager::GetEndOf(const CalendarStateItem& day) const
{
    // The length of a day comes from the settings, so don't put 24 hours in its place.
    return day.PeriodStartsAt + ClockOf(_settings->Get<CommonScopeDto>()).GetDayDuration();
}

bool GameCalendarManager::HasUncollectedDay() const
{
    const CalendarStateItem* today = GetCurrentDay();
    return today && !today->RewardTaken && IsAvailable();
}

int32_t GameCalendarManager::GetCurrentDayNumber() const
{
    const CalendarStateItem* today = GetCurrentDay();
    // The distance from the first item is the index: the third item gives 2, plus 1 makes 3.
    return today ? int32_t(today - GetState()->ProgressItems.data()) + 1 : 0;
}

TimeSpan GameCalendarManager::GetTimeLeft() const
{
    const CalendarStateItem* today = GetCurrentDay();
    return today ? GetEndOf(*today) - _clock->GetTime().dateTime : TimeSpan();
}

std::vector<CalendarDayInfo> GameCalendarManager::GetDays() const
{
    const CalendarStateItem* today = GetCurrentDay();
    std::vector<CalendarDayInfo> infos;
    for (const CalendarStateItem& day : GetState()->ProgressItems) {
        auto reward = _rules.TryGetDailyReward(day.CalendarDayKey);
        if (!reward)
            Log::Warning(LogChannel::Game, "can't find reward for dayKey: {}", day.CalendarDayKey);
        // A day without a reward goes on with an empty list, and CanShow decides whether it gets a
        // cell.
        Rewards gift = _items->ToRewards(reward.value_or(ItemDefinitionList()));
        if (!RewardKind::CanShow(gift)) {
            Log::Warning(
                LogChannel::Game, "{} is left out, because no cell can show its gift", day.CalendarDayKey);
            continue;
        }
        infos.push_back({.Reward = gift});
        // The order of these checks matters. A taken gift is Completed even if it is today's, and
        // the seventh day is Current once it has come.
        if (day.RewardTaken)
            infos.back().State = CalendarDay::Completed;
        else if (&day == today)
            infos.back().State = CalendarDay::Current;
        else if (&day - GetState()->ProgressItems.data() == 6)
            infos.back().State = CalendarDay::Seventh;
    }
    return infos;
}

RewardTrack GameCalendarManager::GetSafes() const
{
    // Uses the same score and points as ShowNews, so the track and the badge agree on which safes
    // are reached.
    RewardTrack track{.Score = GetState()->TargetScore};
    for (const CalendarTargetCheckPointDto& safe : _rules.CurrentTarget().CheckPoints)
        track.Goals.push_back({.Points = safe.AggregatedPoints,
            .Items = _items->ToRewards(*_rules.TryGetCheckPointReward(safe.Key)),
            .Picture = "icon_safe"});
    return track;
}

// --- What they pay

Rewards GameCalendarManager::TryCompleteDaily()
{
    Update(); // a day may have ended since the last second
    auto reward = _rules.TryCompleteDaily(_clock->GetCurrentUnixTimeInt());
    // The rules refuse when no gift is due, and then neither the server nor the saved state is
    // touched.
    if (!reward)
        return {};
    _profileServer->CalendarCompleteDaily();
    Changed();
    return _items->Owe(*reward);
}

std::vector<Rewards> GameCalendarManager::TryCompleteCheckpoints()
{
    std::vector<Rewards> rewards;
    for (const CalendarTargetCheckPointDto& safe : _rules.CurrentTarget().CheckPoints) {
        // The rules decide for each safe whether it pays, so those not yet reached or already
        // taken are passed over here.
        if (auto reward = _rules.TryCompleteCheckPoint(safe.Key)) {
            _profileServer->CalendarCompleteCheckpoint(safe.Key);
            rewards.push_back(_items->Owe(*reward));
        }
    }
    // One report covers all safes opened in this call, and a call that opens none reports nothing.
    if (!rewards.empty())
        Changed();
    return rewards;
}

}
