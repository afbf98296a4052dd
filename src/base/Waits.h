#pragma once

#include "base/Task.h"

// What tasks and routines wait for besides each other. A wait that begins in one frame moves from the next
// one on: 0 seconds still cost a frame, while 0 frames cost nothing.
namespace Base {

enum class Clock : uint8_t { Frames, Game, Real, AfterLate, EndOfFrame, GameDelay, RealDelay };

class Timer : public Awaiter {
public:
    Timer(Clock clock, double amount) : _clock(clock), _amount(amount) {}
    ~Timer();

    bool await_ready() const { return _clock == Clock::Frames && _amount <= 0; }
    void await_resume() const {}

protected:
    void Join() override;
    virtual void Ring() { _sleeper->Resume(); }

private:
    friend class Schedule;

    Clock _clock;
    double _amount;
    size_t _place = 0; // in the schedule's list
    bool _isListed = false;
    bool _isRinging = false; // its moment has come, its turn not yet
};

struct TimedWait {
    Clock clock;
    double amount = 0;
    Timer operator co_await() const { return {clock, amount}; }
};

inline TimedWait NextFrame()
{
    return {Clock::Frames, 1};
}
inline TimedWait Frames(int count)
{
    return {Clock::Frames, static_cast<double>(count)};
}
inline TimedWait Seconds(double seconds)
{
    return {Clock::Game, seconds};
}
inline TimedWait RealSeconds(double seconds)
{
    return {Clock::Real, seconds};
}

// These end in the current frame if that step is still to come.
inline TimedWait AfterLate()
{
    return {Clock::AfterLate};
}
inline TimedWait EndOfFrame()
{
    return {Clock::EndOfFrame};
}

class ConditionTimer final : public Timer {
public:
    ConditionTimer(std::function<bool()> condition, double every);

    bool await_ready() const;
    void await_resume() const;

private:
    void Ring() override;

    std::function<bool()> _condition;
    std::exception_ptr _error;
};

struct ConditionWait {
    std::function<bool()> condition;
    double every;
    ConditionTimer operator co_await() && { return {std::move(condition), every}; }
};

// Asks every frame, or each time so many seconds of game time have passed. Already true: goes on at once.
inline ConditionWait Until(std::function<bool()> condition, double every = 0)
{
    return {std::move(condition), every};
}

// The same, but goes on after so many seconds of game time even if the condition isn't true by then.
ConditionWait UntilOrLate(std::function<bool()> condition, double seconds);

// Awaits the operation, then ends the task quietly, without another line of it, if the owner's life is over.
template <class Wait> class DuringAwaiter {
public:
    DuringAwaiter(Life life, Wait wait) : _life(life), _awaiter(std::move(wait).operator co_await()) {}

    bool await_ready()
    {
        _isReady = _awaiter.await_ready();
        return _isReady && !_life.IsOver();
    }

    template <class Promise> void await_suspend(std::coroutine_handle<Promise> frame)
    {
        if (_isReady)
            return frame.promise().EndHere();
        frame.promise().SleepDuring(_life);
        _awaiter.await_suspend(frame);
    }

    auto await_resume() { return _awaiter.await_resume(); }

private:
    Life _life;
    decltype(std::declval<Wait>().operator co_await()) _awaiter;
    bool _isReady = false;
};

template <class Wait> struct DuringWait {
    Life life;
    Wait wait;
    DuringAwaiter<Wait> operator co_await() && { return {life, std::move(wait)}; }
};

template <class Operation> auto During(const OwnerRef& owner, Operation&& operation)
{
    auto wait = AsWait(std::forward<Operation>(operation));
    return DuringWait<decltype(wait)>{owner->GetLife(), std::move(wait)};
}

}
