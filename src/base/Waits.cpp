/*
 * Puts waiting coroutines on the main loop's schedule and takes them off again. A ConditionTimer
 * asks its condition at each ring, then resumes its sleeper or joins the schedule once more.
 */
#include "base/Waits.h"

#include "base/MainLoop.h"
#include "base/Schedule.h"
#include "base/Time.h"

namespace Base {

Timer::~Timer()
{
    // A timer may be destroyed in mid-wait, and the schedule must not keep it.
    if (_isListed)
        MainLoop::GetSchedule().Remove(*this);
}

void Timer::Join()
{
    MainLoop::GetSchedule().Add(*this);
}

ConditionWait UntilOrLate(std::function<bool()> condition, double seconds)
{
    // `end` is fixed by this call, not when the wait is awaited.
    return Until([condition = std::move(condition), end = Time::Now() + seconds] {
        return condition() || Time::Now() >= end;
    });
}

ConditionTimer::ConditionTimer(std::function<bool()> condition, double every)
    : Timer(every > 0 ? Clock::Game : Clock::Frames, every > 0 ? every : 1),
      _condition(std::move(condition))
{}

bool ConditionTimer::await_ready() const
{
    return MainLoop::IsMainThread() && _condition(); // what it looks at belongs to the main thread
}

void ConditionTimer::await_resume() const
{
    if (_error)
        std::rethrow_exception(_error);
}

void ConditionTimer::Ring()
{
    if (!_sleeper->WakeUp()) // the condition may call this very coroutine off, so it counts as running
        return;
    bool isOver = true;
    try {
        isOver = _condition();
    } catch (...) {
        // `isOver` is still true here, so the coroutine resumes and await_resume throws the error
        // inside it.
        _error = std::current_exception();
    }
    if (!_sleeper->FallAsleep())
        return;
    if (isOver || _sleeper->WasCalled())
        _sleeper->Resume();
    else
        Join();
}

}
