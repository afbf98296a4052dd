#pragma once

#include "base/Task.h"

namespace Base {

// Tells whether an operation is still wanted. An empty token is never cancelled.
class CancelToken {
public:
    CancelToken() = default;

    bool IsCancelled() const { return _state && _state->IsOver(); }
    void Check() const
    {
        if (IsCancelled())
            throw Cancelled();
    }

    const TaskLink& GetState() const { return _state; }

private:
    friend class CancelSource;
    explicit CancelToken(TaskLink state) : _state(std::move(state)) {}

    TaskLink _state;
};

// Copies cancel the same tokens. Dropping it cancels nothing.
class CancelSource {
public:
    // May be called from any thread. On the main one the waits end inside the call.
    void Cancel() const
    {
        if (_state->Claim())
            _state->Publish(Outcome::Done).resume();
    }

    bool IsCancelled() const { return _state->IsOver(); }
    CancelToken GetToken() const { return CancelToken(_state); }

private:
    TaskLink _state{new TaskValue<void>};
};

template <class Wait> class UnlessAwaiter final : public TaskWait {
public:
    UnlessAwaiter(const CancelToken& token, Wait wait)
        : TaskWait(token.GetState()),
          _awaiter(std::move(wait).operator co_await())
    {}

    bool await_ready() { return IsCancelled() || _awaiter.await_ready(); }

    auto await_resume()
    {
        Leave();
        if (IsCancelled())
            throw Cancelled();
        return _awaiter.await_resume();
    }

private:
    bool IsCancelled() const { return _task && _task->IsOver(); }

    void Join() override
    {
        if (IsCancelled())
            return _sleeper->Resume();
        if (_task)
            TaskWait::Join();
        _awaiter.JoinFor(*_sleeper);
    }

    decltype(std::declval<Wait>().operator co_await()) _awaiter;
};

template <class Wait> struct UnlessWait {
    CancelToken token;
    Wait wait;
    UnlessAwaiter<Wait> operator co_await() && { return {token, std::move(wait)}; }
};

// `co_await Unless(token, Seconds(5))` throws `Cancelled` as soon as the token is cancelled. To bind the wait
// to an owner too, put it into a `During`.
template <class Operation> auto Unless(CancelToken token, Operation&& operation)
{
    auto wait = AsWait(std::forward<Operation>(operation));
    return UnlessWait<decltype(wait)>{std::move(token), std::move(wait)};
}

}
