/*
 * Runs a function once after a wait, in a coroutine whose state the returned handle holds. The two
 * public calls differ only in the clock; Begin picks the origin, and CallLater waits, calls the
 * function and logs what it throws.
 */
#include "base/Delay.h"

#include "base/Console.h"
#include "base/Waits.h"

namespace Base {

// Everything is taken by value, since the coroutine's frame must still hold it after Begin has
// returned.
static Task<> CallLater(TaskOrigin origin, TimedWait wait, std::function<void()> function)
{
    co_await wait;
    try {
        function();
    } catch (...) { // logged now: nobody looks at the task, but a handle may hold it
        Console::CaughtException("delayed call of " + origin.ToString());
    }
}

static DelayHandle Begin(
    const Tracked* owner, std::source_location place, TimedWait wait, std::function<void()> function)
{
    TaskOrigin origin = owner ? TaskOrigin(*owner) : place;
    return DelayHandle(CallLater(origin, wait, std::move(function)).GetState());
}

DelayHandle Delay(
    const Tracked* owner, double seconds, std::function<void()> function, std::source_location place)
{
    return Begin(owner, place, {Clock::GameDelay, seconds}, std::move(function));
}

DelayHandle DelayReal(
    const Tracked* owner, double seconds, std::function<void()> function, std::source_location place)
{
    return Begin(owner, place, {Clock::RealDelay, seconds}, std::move(function));
}

}
