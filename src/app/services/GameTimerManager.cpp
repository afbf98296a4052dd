/*
 * Turns a delay into a fixed deadline, which a coroutine compares with the clock after each
 * one-second pause; even a delay of zero therefore waits for a second.
 */
#include "app/services/GameTimerManager.h"

#include "base/Waits.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

void GameTimerManager::ScheduleTimer(
    const OwnerRef& owner, int64_t waitSeconds, std::function<void()> onTimerFinish)
{
    DateTime time = _clock->GetTime().dateTime + TimeSpan(0, 0, waitSeconds);
    Start(Wait(time, Guard(owner, std::move(onTimerFinish))));
}

Routine GameTimerManager::Wait(DateTime time, std::function<void()> onTimerFinish)
{
    do
        co_await Seconds(1);
    while (_clock->GetTime().dateTime <= time);
    onTimerFinish();
}

}
