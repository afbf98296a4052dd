/*
 * Tells whether the player has just touched or pressed something, for code that waits on a tap
 * anywhere rather than on a certain button.
 */
#include "ui/core/Taps.h"

#include "base/Time.h"
#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"

namespace Game {

static bool IsLocked()
{
    Ref<EventSystem> events = EventSystem::Current();
    // Without a current event system nothing counts as locked.
    return events && !events->IsEnabled();
}

bool IsTouchedAnew()
{
    auto isNew = [](const Touch& touch) { return touch.phase == TouchPhase::Began; };
    return !IsLocked() && std::ranges::any_of(Input::Touches(), isNew);
}

bool IsPressedAnew()
{
    return IsTouchedAnew() || (!IsLocked() && Input::AnyKeyWentDown());
}

ConditionWait SecondsOrTap(double seconds)
{
    constexpr double quick = 0.3;
    return Until([start = Time::Now(), seconds] {
        double past = Time::Now() - start;
        return past >= seconds || (past >= quick && IsTouchedAnew());
    });
}

}
