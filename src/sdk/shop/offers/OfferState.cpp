/*
 * Works out the state of an offer at one moment from its timer's window, its throttle and the
 * times of purchases. Counts come first, as a used-up throttle moves the start on which the status
 * then depends.
 */
#include "sdk/shop/offers/OfferState.h"

namespace ZandorraSDK {

static std::optional<int64_t> SecondsOf(const std::optional<DateTime>& time)
{
    return time ? std::optional(time->ToUnixSeconds()) : std::nullopt;
}

OfferState::OfferState(const Offer& offer, const std::vector<int64_t>& purchases, DateTime now)
{
    int64_t throttle = offer.Data().throttle;
    bool isThrottled = throttle > 0;
    isTimeless = !offer.Timer() && !isThrottled;
    isCountless = !isThrottled && offer.Data().throttleCount < 1;
    countMax = isThrottled ? std::max(offer.Data().throttleCount, 1) : offer.Data().throttleCount;

    TimerState window = offer.Timer() ? offer.Timer()->GetTimerState(now) : TimerState();
    if (offer.Timer() && !window.startTime)
        return; // it never opens
    int64_t time = now.ToUnixSeconds();
    int64_t start = SecondsOf(window.startTime).value_or(-1);
    endTime = SecondsOf(window.endTime);

    std::vector<int64_t> ends; // of what still counts
    for (int64_t purchase : purchases) {
        if (isThrottled ? purchase > time - throttle : purchase > start)
            ends.push_back(purchase + throttle);
    }
    countLeft = std::max(countMax - int32_t(ends.size()), 0);
    // The throttle ends when enough purchases have aged. With a throttle of 100, two allowed, and
    // purchases at 950 and 990, the ends sort to 1090, 1050; the second, 1050, is when one
    // purchase is free again.
    if (isThrottled && countLeft == 0) {
        std::ranges::sort(ends, std::greater());
        start = std::max(start, ends[countMax - 1]);
    }
    startTime = time < start ? start : SecondsOf(window.nextStartTime);

    // A throttle that lasts to the window's end or beyond it is no cooldown; the status then stays
    // at its default.
    bool isOver = endTime && time >= *endTime;
    if (time >= start && !isOver && (isCountless || countLeft > 0))
        status = OfferStatus::Available;
    else if (isOver)
        status = OfferStatus::Expired;
    else if (startTime && time < *startTime && (!endTime || start < *endTime))
        status = OfferStatus::Cooldown;
}

}
