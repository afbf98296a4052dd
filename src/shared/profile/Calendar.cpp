/*
 * Keeps a run of reward days and a scored target in one state. CheckAndUpdateProgress lays out the
 * run from the segment's days and replaces a finished target; the claims only mark what is laid
 * out, so it has to run before a day can be claimed. Claiming a day adds to the score that opens
 * checkpoints, and rewards leave through WithRules.
 */
#include "shared/profile/Calendar.h"

#include "base/Find.h"

namespace Shared::Profile {

void CalendarManager::Init(CalendarConfig config, CalendarState state)
{
    _config = std::move(config);
    _state = std::move(state);
}

bool CalendarManager::CheckAndUpdateProgress(int64_t unixTime)
{
    if (_config.SegmentDays.empty())
        return false;

    DateTime today = _config.Clock.GetDailyPivot(DateTime::FromUnixSeconds(unixTime));
    bool hasMissedOne = std::ranges::any_of(_state.ProgressItems,
        [&](const CalendarStateItem& item) { return item.PeriodStartsAt < today && !item.RewardTaken; });
    // A run that was claimed to its end has no item for today either, so it starts over as well.
    // With Monday claimed and Tuesday missed, Wednesday becomes the first day of a new run.
    bool restarts = hasMissedOne || !FindBy(_state.ProgressItems, &CalendarStateItem::PeriodStartsAt, today);
    if (restarts) {
        _state.ProgressItems.clear();
        DateTime start = today;
        for (const CalendarDayDto& day : _config.SegmentDays) {
            _state.ProgressItems.push_back({.PeriodStartsAt = start, .CalendarDayKey = day.Key});
            start += _config.Clock.GetDayDuration();
        }
    }

    const auto& checkPoints = CurrentTarget().CheckPoints;
    // Null lists count as not done; otherwise two lists without entries would pass as 0 >= 0 and
    // reset the target.
    bool isTargetDone = !_state.CheckPointsTaken.IsNull() && !checkPoints.IsNull() &&
                        _state.CheckPointsTaken.size() >= checkPoints.size();
    if (isTargetDone) {
        _state.TargetKey = _config.SegmentTarget->Key;
        // Points beyond the last checkpoint are not carried over to the next target.
        _state.TargetScore = 0;
        _state.CheckPointsTaken = {};
    }
    return restarts || isTargetDone;
}

const CalendarTargetDto& CalendarManager::CurrentTarget() const
{
    // The state may name a target of another segment, hence the global list; an unknown key falls
    // back to the segment's own.
    const CalendarTargetDto* target =
        FindBy(_config.GlobalTargets, &CalendarTargetDto::Key, _state.TargetKey);
    return target ? *target : *_config.SegmentTarget;
}

List<ItemDefinition> CalendarManager::WithRules(List<ItemDefinition> reward) const
{
    if (_rules.empty())
        return reward;

    for (const CalendarRuleDto& rule : _rules)
        ItemsHelper::AddItemsIfTemplateExist(reward, rule.RewardItems);
    return ItemsHelper::MergeItems(reward);
}

std::optional<List<ItemDefinition>> CalendarManager::TryGetDailyReward(std::string_view calendarDayKey) const
{
    const CalendarDayDto* day = FindBy(_config.GlobalDays, &CalendarDayDto::Key, calendarDayKey);
    return day ? std::optional(WithRules(day->RewardItems)) : std::nullopt;
}

std::optional<List<ItemDefinition>> CalendarManager::TryGetCheckPointReward(
    std::string_view checkPointKey) const
{
    const CalendarTargetCheckPointDto* checkPoint =
        FindBy(CurrentTarget().CheckPoints, &CalendarTargetCheckPointDto::Key, checkPointKey);
    return checkPoint ? std::optional(WithRules(checkPoint->RewardItems)) : std::nullopt;
}

std::optional<List<ItemDefinition>> CalendarManager::TryCompleteDaily(int64_t unixTime)
{
    DateTime today = _config.Clock.GetDailyPivot(DateTime::FromUnixSeconds(unixTime));
    DateTime tomorrow = today + _config.Clock.GetDayDuration();
    CalendarStateItem* current = nullptr;
    for (CalendarStateItem& item : _state.ProgressItems) {
        // The day is a half-open window, so an item need not start exactly at the pivot; the
        // earliest one in it counts.
        bool isToday = today <= item.PeriodStartsAt && item.PeriodStartsAt < tomorrow;
        if (isToday && (!current || item.PeriodStartsAt < current->PeriodStartsAt))
            current = &item;
    }
    if (!current || current->RewardTaken)
        return {};
    // The lookup comes before any change, so a day that the settings no longer know stays
    // unclaimed and adds no points.
    const CalendarDayDto* day = FindBy(_config.GlobalDays, &CalendarDayDto::Key, current->CalendarDayKey);
    if (!day)
        return {};

    current->RewardTaken = true;
    _state.TargetScore += day->SupplyPoints;
    return WithRules(day->RewardItems);
}

std::optional<List<ItemDefinition>> CalendarManager::TryCompleteCheckPoint(std::string_view checkPointKey)
{
    const CalendarTargetCheckPointDto* checkPoint =
        FindBy(CurrentTarget().CheckPoints, &CalendarTargetCheckPointDto::Key, checkPointKey);
    // The score is compared but not spent: with checkpoints at 10 and 30, a score of 30 opens
    // both, in either order.
    if (!checkPoint || _state.TargetScore < checkPoint->AggregatedPoints ||
        _state.CheckPointsTaken.Contains(checkPointKey))
        return {};

    _state.CheckPointsTaken.push_back(checkPoint->Key);
    return WithRules(checkPoint->RewardItems);
}

}
