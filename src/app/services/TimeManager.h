#pragma once

#include "base/DateTime.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

class LocalizationManager;

// Writes lengths of time and dates as texts. What time it is, `INtpTimer` knows.
class TimeManager : public Manager {
public:
    // Writes the two largest units that are not 0: "1d 5h".
    std::string Format(double seconds) const { return Write(seconds, false); }
    // The same for a text that counts down. It keeps its width from second to second: "1m 05s".
    std::string FormatTimer(double seconds) const { return Write(seconds, true); }
    // Writes the largest unit alone: "1d".
    std::string FormatShort(double seconds) const;
    // Writes the same as `Format` up to a week, and "Weeks" from there on.
    std::string FormatWithRestriction(double seconds) const;
    // Writes up to so many units, also those that are 0: "1d 00h 05m".
    std::string FormatDynamicTimer(double seconds, int32_t maxCounter = 3) const;
    // Writes it as a clock shows it: "1:05:00", or "05:00" below an hour.
    static std::string TimeSpanFrom(TimeSpan span);

    // Writes how long ago it was, by the clock that the game trusts: "5h".
    std::string GetTimeAgo(DateTime date) const;

    // --- Dates, for lists of what has happened. So far all lists tell how long ago it was.

    // Write a date as "29 February 2024", or by any pattern of `DateTime::ToString`.
    std::string DateFormatFromUnix2(int64_t unixSeconds) const;
    static std::string DateFormatFromUnix(int64_t unixSeconds, std::string_view format);
    // Writes the day on which the game's own clock shows, or showed, so many seconds.
    std::string DateFormatFromNow2(double gameSeconds) const;

    // These write the moment so many seconds before the date: "29/02/2024", "12:30", and both.
    static std::string DateFormatFrom(DateTime date, double seconds);
    static std::string TimeFormatFrom(DateTime date, double seconds);
    static std::string DateTimeFormatFrom(DateTime date, double seconds);
    static std::string DateFormatFromNow(double seconds) { return DateFormatFrom(DateTime::Now(), seconds); }
    static std::string TimeFormatFromNow(double seconds) { return TimeFormatFrom(DateTime::Now(), seconds); }

private:
    std::string Write(double seconds, bool isTimer) const;
    std::string WriteDate(DateTime date) const;

    Inject<INtpTimer> _clock{this};
    Inject<LocalizationManager> _texts{this};
};

}
