#include "base/Delay.h"

#include "base/Console.h"
#include "base/Waits.h"

namespace Base {

static Task<> CallLater(DuringWait<TimedWait> wait, std::function<void()> function)
{
    co_await std::move(wait);
    try {
        function();
    } catch (...) {
        Console::CaughtException("delayed call"); // now: nobody looks at the task, but a handle may hold it
    }
}

static DelayHandle Begin(const Tracked* owner, TimedWait wait, std::function<void()> function)
{
    Life life = owner ? owner->GetLife() : Life();
    return DelayHandle(CallLater({life, wait}, std::move(function)).GetState());
}

DelayHandle Delay(const Tracked* owner, double seconds, std::function<void()> function)
{
    return Begin(owner, {Clock::GameDelay, seconds}, std::move(function));
}

DelayHandle DelayReal(const Tracked* owner, double seconds, std::function<void()> function)
{
    return Begin(owner, {Clock::RealDelay, seconds}, std::move(function));
}

}
