/*
 * Works out from a config's times whether a logic may begin now, and when it would end.
 */
#include "sdk/shop/logics/OfferLogic.h"

namespace ZandorraSDK {

std::optional<LogicConfig::Lifetime> LogicConfig::GetLifetime(int64_t now) const
{
    std::optional<int64_t> expire = duration > 0 ? std::optional(now + duration) : std::nullopt;
    if (trigger == OfferTrigger::ClientTrigger || schedule.empty())
        return Lifetime{expire};

    TimerState window =
        OfferTimer(schedule, duration, isLocalTime).GetTimerState(DateTime::FromUnixSeconds(now));
    if (!window.isActive)
        return {};
    if (!window.endTime)
        return Lifetime{expire};
    int64_t end = window.endTime->ToUnixSeconds();
    // With minAvailable 600, a window with 599 seconds left gives none, and one with 600 gives its
    // end.
    return end > now && end - now >= minAvailable ? std::optional(Lifetime{end}) : std::nullopt;
}

bool LogicConfig::HasRested(int64_t generated, int64_t updated, int64_t now) const
{
    // Zero lifts a limit. With generated 100 and throttle 50, 150 is too early and 151 will do.
    return (!throttle || generated + throttle < now) && (!cooldown || updated + cooldown < now);
}

}
