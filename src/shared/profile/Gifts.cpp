/*
 * Finds the gift stage open at a given time by computing its start from the period, without
 * walking through earlier stages.
 */
#include "shared/profile/Gifts.h"

#include "base/Numbers.h"
#include "shared/Numbers.h"

namespace Shared::Profile {

std::optional<DateTime> MatchTime(const GiftDto& gift, DateTime time)
{
    if (time < gift.StartsAt)
        return {};

    DateTime stageStart = gift.StartsAt;
    if (gift.NextStageDelay) {
        // Also prevents a division by zero.
        int64_t period = (gift.StageDuration + *gift.NextStageDelay).Ticks();
        if (period <= 0)
            return {};
        // With stages of 2 days and pauses of 1, day 4 falls in stage 1, which runs from day 3 to
        // day 5.
        int64_t stage = (time - gift.StartsAt).Ticks() / period;
        stageStart += TimeSpan(Truncate<int64_t>(RoundToEven(static_cast<double>(period) * stage)));
    }

    // Only a stage that is followed by others is still open at its very end.
    DateTime stageEnd = stageStart + gift.StageDuration;
    bool isOpen = stageStart <= time && (time < stageEnd || (gift.NextStageDelay && time == stageEnd));
    return isOpen && stageEnd <= gift.FinishAt ? std::optional(stageEnd) : std::nullopt;
}

}
