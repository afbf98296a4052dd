#pragma once

#include "base/DateTime.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class INtpTimer;
}

namespace Game {

// Calls when so much time has passed on the clock that the game trusts, also while the device slept.
class GameTimerManager : public Manager {
public:
    // Calls `onTimerFinish` after so many seconds, unless the owner is gone by then. It looks at the clock
    // once a second.
    void ScheduleTimer(const OwnerRef& owner, int64_t waitSeconds, std::function<void()> onTimerFinish);

private:
    Routine Wait(DateTime time, std::function<void()> onTimerFinish);

    Inject<INtpTimer> _clock{this};
};

}
