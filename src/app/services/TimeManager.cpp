#include "app/services/TimeManager.h"

#include "app/settings/LocalizationManager.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

struct Unit {
    int64_t seconds;
    const char* name;
};
static constexpr Unit units[] = {
    {604'800, "W"},
    {86'400, "TIME_FORMAT_SHORT_DAYS"},
    {3'600, "TIME_FORMAT_SHORT_HOURS"},
    {60, "TIME_FORMAT_SHORT_MINUTES"},
    {1, "TIME_FORMAT_SHORT_SECONDS"},
};

std::string TimeManager::Format(double seconds, bool isTimer) const
{
    int64_t left = seconds > 0 && seconds < 1e15 ? int64_t(seconds) : 0;
    std::string text;
    for (const Unit& unit : units) {
        int64_t count = left / unit.seconds;
        left %= unit.seconds;
        bool isFirst = text.empty();
        if (count == 0 && !(isFirst && unit.seconds == 1))
            continue;

        int width = isTimer && !isFirst && unit.seconds <= 60 ? 2 : 1;
        text += fmt::format("{}{:0{}}{}", isFirst ? "" : " ", count, width, _texts->Get(unit.name));
        if (!isFirst)
            break;
    }
    return text;
}

std::string TimeManager::FormatShort(double seconds) const
{
    std::string text = Format(seconds);
    return text.substr(0, text.find(' '));
}

std::string TimeManager::GetTimeAgo(DateTime date) const
{
    auto seconds = std::max(int64_t(0), int64_t((_clock->GetTime().dateTime - date).TotalSeconds()));
    size_t unit = 1; // weeks are told as days
    while (units[unit].seconds > std::max(seconds, int64_t(1)))
        ++unit;
    return fmt::format("{}{}", seconds / units[unit].seconds, _texts->Get(units[unit].name));
}

}
