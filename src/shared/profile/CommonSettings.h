#pragma once

#include "shared/CalendarClock.h"
#include "shared/Protocol.h"

// Settings for the whole profile and for segments of players.
namespace Shared::Profile {

// A range of 16-bit numbers in the service's own description. The settings hold `ValueRange<uint16_t>`.
struct UInt16ValueRange : Record {
    int32_t Min = 0;
    int32_t Max = 0;

    FIELDS(Record, FIELD(Min, "min"), FIELD(Max, "max"))
};

RECORD(NamingRulesDto, Record,
    (int32_t) LengthMin,
    (int32_t) LengthMax,
    (String) AllowedSymbols,
    (List<ValueRange<uint16_t>>) UnicodeRanges);

RECORD(CommonScopeDto, Record,
    (String) DefaultSegmentKey,
    (TimeSpan) NewDayUtcOffset,
    (DayOfWeek) FirstDayOfWeek,
    (std::optional<TimeSpan>) TestDayDuration, // a day's length in tests
    (Nested<NamingRulesDto>) NamingRules,
    (String) PermanentCollectionRootKey,
    (List<String>) DefaultSkinKeys,
    (int32_t) SkinRewardBlockSize,
    (int32_t) CardClaimLimitPerDay);

inline CalendarClock ClockOf(const CommonScopeDto& common)
{
    return {common.FirstDayOfWeek, common.NewDayUtcOffset, common.TestDayDuration};
}

// Keys of the settings that hold for the players whom the filters match.
RECORD(CommonSegmentDto, Record,
    (String) Key,
    (Json) Filters,
    (String) IncomeKey,
    (String) DiceIncomeKey,
    (List<String>) ExperienceKeys,
    (List<String>) CalendarDayKeys,
    (String) CalendarTargetKey,
    (List<String>) DailyMissionSetKeys,
    (String) WeeklyMissionKey,
    (List<ItemDefinition>) DefaultItems,
    (List<String>) DefaultSkinKeys,
    (List<String>) SkinRewardKeys,
    (List<String>) InvisibleProfileGroups);

}
