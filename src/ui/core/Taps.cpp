#include "ui/core/Taps.h"

#include "base/Time.h"
#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"

namespace Game {

static bool IsLocked()
{
    Ref<EventSystem> events = EventSystem::Current();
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
    return Until([end = Time::Now() + seconds, isFirstFrame = true]() mutable {
        return !std::exchange(isFirstFrame, false) && (IsTouchedAnew() || Time::Now() >= end);
    });
}

}
