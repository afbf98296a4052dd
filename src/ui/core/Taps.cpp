#include "ui/core/Taps.h"

#include "base/Time.h"
#include "engine/platform/Input.h"
#include "engine/ui/EventSystem.h"

namespace Game {

bool IsTouchedAnew()
{
    Ref<EventSystem> events = EventSystem::Current();
    bool isLocked = events && !events->IsEnabled();
    auto isNew = [](const Touch& touch) { return touch.phase == TouchPhase::Began; };
    return !isLocked && std::ranges::any_of(Input::Touches(), isNew);
}

ConditionWait SecondsOrTap(double seconds)
{
    return Until([end = Time::Now() + seconds, isFirstFrame = true]() mutable {
        return !std::exchange(isFirstFrame, false) && (IsTouchedAnew() || Time::Now() >= end);
    });
}

}
