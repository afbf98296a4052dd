#pragma once

#include "shared/CalendarClock.h"
#include "shared/Items.h"

namespace Shared::Profile {

RECORD(CalendarDayDto, Record,
    (String) Key,
    (int64_t) SupplyPoints,
    (List<ItemDefinition>) RewardItems);

// Adds to the rewards while the player's experience has it switched on.
RECORD(CalendarRuleDto, Record,
    (String) Key,
    (List<ItemDefinition>) RewardItems);

RECORD(CalendarTargetCheckPointDto, Record,
    (String) Key,
    (int64_t) AggregatedPoints,
    (List<ItemDefinition>) RewardItems);

RECORD(CalendarTargetDto, Record,
    (String) Key,
    (List<CalendarTargetCheckPointDto>) CheckPoints);

// The global settings serve a calendar that began under another segment.
struct CalendarConfig {
    CalendarClock Clock;
    List<CalendarDayDto> GlobalDays;
    List<CalendarTargetDto> GlobalTargets;
    List<CalendarDayDto> SegmentDays; // in the order of the run
    Nested<CalendarTargetDto> SegmentTarget;
};

RECORD(CalendarStateItem, Record,
    (DateTime) PeriodStartsAt,
    (String) CalendarDayKey,
    (bool) RewardTaken);

RECORD(CalendarState, Record,
    (String) TargetKey,
    (int64_t) TargetScore,
    (List<CalendarStateItem>) ProgressItems,
    (List<String>) CheckPointsTaken);

// The rules of the calendar: a run of days, each with a reward to be claimed on that very day; a missed one
// starts the run over. Claimed days add to the score of a target with checkpoints.
class CalendarManager {
public:
    void Init(CalendarConfig config, CalendarState state = {});
    void SetCalendarRules(List<CalendarRuleDto> rules) { _rules = std::move(rules); }
    const CalendarState& GetState() const { return _state; }
    const CalendarTargetDto& CurrentTarget() const;

    // Restarts the run or the target when it is time. True when anything changed.
    bool CheckAndUpdateProgress(int64_t unixTime);

    // What a day or checkpoint gives now, claimed or not.
    std::optional<List<ItemDefinition>> TryGetDailyReward(std::string_view calendarDayKey) const;
    std::optional<List<ItemDefinition>> TryGetCheckPointReward(std::string_view checkPointKey) const;

    // Claims a reward; none when it is not due.
    std::optional<List<ItemDefinition>> TryCompleteDaily(int64_t unixTime);
    std::optional<List<ItemDefinition>> TryCompleteCheckPoint(std::string_view checkPointKey);

private:
    List<ItemDefinition> WithRules(List<ItemDefinition> reward) const;

    CalendarConfig _config;
    CalendarState _state;
    List<CalendarRuleDto> _rules;
};

}
