#pragma once

#include "sdk/shop/offers/CronSchedule.h"

namespace ZandorraSDK {

// A window of time, in UTC. Without an end it stays open.
struct TimerState {
    bool isActive = false;
    std::optional<DateTime> startTime; // none: it never opens
    std::optional<DateTime> endTime;
    std::optional<DateTime> nextStartTime;
};

// When something may be had: from a date on ("1.6.2024" or "1.6.2024 10:05"), or from each time on that a
// cron text names. Where windows overlap, the first that hasn't ended counts.
class OfferTimer {
public:
    // Without a duration, in seconds, windows have no end. A text that can't be read never opens one.
    OfferTimer(std::string_view schedule, int32_t duration, bool isLocalTime);

    TimerState GetTimerState(DateTime now) const;

private:
    void FindWindow(DateTime now) const;

    std::optional<CronSchedule> _cron;
    TimeSpan _duration;
    bool _isLocalTime;

    mutable TimerState _state; // right from the one date up to the other
    mutable DateTime _from = DateTime::Min();
    mutable DateTime _until = DateTime::Max();
};

}
