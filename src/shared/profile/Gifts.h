#pragma once

#include "shared/Items.h"

namespace Shared::Profile {

RECORD(GiftSegmentDto, Record,
    (String) SegmentKey,
    (Json) Filters,
    (List<ItemDefinition>) Items);

// A gift that is offered in stages.
RECORD(GiftDto, Record,
    (String) Key,
    (String) TitleKey,
    (String) DescriptionKey,
    (String) LetterSkin,
    (DateTime) StartsAt,
    (DateTime) FinishAt,
    (TimeSpan) StageDuration,
    (std::optional<TimeSpan>) NextStageDelay, // the pause between stages; none for a single stage
    (List<GiftSegmentDto>) Segments);

// The end of the stage that is open at that time, or none. A stage that would outlast the gift never opens.
std::optional<DateTime> MatchTime(const GiftDto& gift, DateTime time);

}
