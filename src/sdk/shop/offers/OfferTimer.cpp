/*
 * Tells which window of time counts at a given moment. The constructor takes a text with a point
 * for a date and fixes its one window at once; any other is a cron text, whose windows
 * `FindWindow` looks up on demand. The result is kept with the range of moments for which it is
 * right, so `GetTimerState` searches again only outside that range.
 */
#include "sdk/shop/offers/OfferTimer.h"

#include "base/FixedReader.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

static DateTime ReadDate(std::string_view text, DateKind kind)
{
    FixedReader reader(text);
    int32_t day = reader.Number();
    reader.Expect(".");
    int32_t month = reader.Number();
    reader.Expect(".");
    int32_t year = reader.Digits(4);
    int32_t hour = 0, minute = 0, second = 0;
    if (reader.Take(' ')) {
        hour = reader.Number();
        reader.Expect(":");
        minute = reader.Number();
        if (reader.Take(':'))
            second = reader.Number();
    }
    if (!reader.HasReadAll())
        throw std::invalid_argument("a date is expected");
    return DateTime(year, month, day, hour, minute, second, kind);
}

OfferTimer::OfferTimer(std::string_view schedule, int32_t duration, bool isLocalTime)
    : _duration(TimeSpan::FromSeconds(std::max(duration, 0))),
      _isLocalTime(isLocalTime)
{
    try {
        if (schedule.find('.') == schedule.npos) {
            _cron.emplace(schedule);
            // Both bounds are now equal, so the range is empty and the first query searches. A
            // date leaves them at Min and Max, since `FindWindow` needs a cron.
            _until = _from; // nothing is known yet
            return;
        }
        _state.startTime = ReadDate(schedule, isLocalTime ? DateKind::Local : DateKind::Utc).ToUtc();
        if (_duration > TimeSpan())
            _state.endTime = *_state.startTime + _duration;
    } catch (const std::logic_error& error) {
        ZandorraDebug::LogError("IAP", "Cann't parse timer string {}: {}", schedule, error.what());
    }
}

TimerState OfferTimer::GetTimerState(DateTime now) const
{
    if (now < _from || now >= _until)
        FindWindow(now);
    TimerState state = _state;
    state.isActive = state.startTime && now >= *state.startTime && (!state.endTime || now <= *state.endTime);
    return state;
}

void OfferTimer::FindWindow(DateTime now) const
{
    constexpr TimeSpan year = TimeSpan::FromDays(365), minute(0, 1, 0);
    bool hasEnd = _duration > TimeSpan();
    DateTime time = _isLocalTime ? now.ToLocal() : now;

    _state = {};
    _from = now;
    _until = now + year;
    // With a duration, this seeks the first start whose window hasn't ended: daily at 10:00 for
    // two hours, asked at 11:00, it looks from just after 9:00 up to 11:00 and finds 10:00.
    // Without one, it takes the latest start within the past year.
    auto start = hasEnd ? _cron->GetNextTime(time - _duration + TimeSpan(1), time)
                        : _cron->GetPrevTime(time, time - year);
    if (!start) // one that ends right now, or the next
        start = _cron->GetNextTime(time - _duration, time + year);
    // Where the clocks have gone back, they show the time of windows that are over.
    while (start && hasEnd && (*start + _duration).ToUtc() < now)
        start = _cron->GetNextTime(*start + minute, time + year);
    if (!start)
        return;
    // Without a duration a minute is added, so that the search for the next start doesn't find
    // this one again.
    DateTime end = *start + (hasEnd ? _duration : minute);
    _state.startTime = start->ToUtc();
    if (hasEnd) {
        _state.endTime = end.ToUtc();
        // One tick more, as the end itself still belongs to the window.
        _until = std::min(_until, *_state.endTime + TimeSpan(1));
    }
    if (auto next = _cron->GetNextTime(end, end + year)) {
        _state.nextStartTime = next->ToUtc();
        _until = std::min(_until, *_state.nextStartTime);
    }
}

}
