#pragma once

#include "base/Ref.h"

#include <atomic>
#include <coroutine>
#include <source_location>

// Coroutines that wait over frames.
//
//     Task<int> FriendsManager::Count()
//     {
//         auto answer = co_await _server->LoadFriends();
//         co_await Seconds(0.5);
//         co_return answer.Friends.size();
//     }
//
// A task starts at once and runs inside its caller up to its first real wait. It goes on whether or not
// anyone keeps its handle. One that is a method of a tracked object ends quietly at a wait during which the
// object's life ended; what must outlive its object is a free function. Coroutines take parameters by value;
// a lambda with captures must go through `Spawn`.
//
// To make a class awaitable, give it a `GetTask()`: a member function that answers a `Task`, usually that of
// a `Completion` which the class sets when it is done.
namespace Base {

class Coroutine;
class TaskWait;

// Thrown by a wait that was called off. A task that lets it pass ends quietly.
class Cancelled : public std::exception {
public:
    const char* what() const noexcept override { return "called off"; }
};

enum class Outcome : uint8_t {
    Pending,
    Decided, // taken by the first who completes it, not yet readable
    Done,
    Failed,
    Ended, // called off: stopped, or without an owner
};

// Tells a coroutine apart: the object whose method it is, or its place in the source.
struct TaskOrigin {
    template <class Owner>
    explicit TaskOrigin(const Owner& owner) : life(owner.GetLife()), owner(&typeid(owner))
    {}
    TaskOrigin(std::source_location place = {}) : place(place) {}

    std::string ToString() const; // for the log

    Life life;
    const std::type_info* owner = nullptr;
    std::source_location place;
};

// A running operation shares this state with its handles and waiters.
class TaskState {
public:
    TaskState() = default;
    TaskState(const TaskState&) = delete;
    virtual ~TaskState();

    Outcome GetOutcome() const { return _outcome.load(std::memory_order_acquire); }
    bool IsOver() const { return GetOutcome() >= Outcome::Done; }

    // Completing, from any thread: only who wins the claim may store a result, then publish it. Publishing
    // runs the waiters at once on the main thread and with the next frame elsewhere; the last one is left to
    // the caller to resume.
    bool Claim();
    std::coroutine_handle<> Publish(Outcome outcome);
    void Fail(std::exception_ptr error);

    // Calls the operation off. A coroutine that is running goes on to its next wait and is freed there.
    void End();

    // Throws unless there is a result.
    void Check();

    void LogError();

private:
    friend class Coroutine;
    friend class TaskLink;
    friend class TaskWait;

    std::coroutine_handle<> WakeWaiters();

    std::atomic<int32_t> _users{0};
    std::atomic<Outcome> _outcome{Outcome::Pending};
    std::atomic<bool> _isErrorKnown{false};
    std::exception_ptr _error;
    TaskOrigin _origin;
    Coroutine* _coroutine = nullptr; // none once it was freed, or for a Completion
    TaskWait* _firstWaiter = nullptr;
    TaskWait* _lastWaiter = nullptr;
};

template <class T> struct TaskValue final : TaskState {
    std::optional<T> value;
};
template <> struct TaskValue<void> final : TaskState {};

// A counted pointer to the shared part.
class TaskLink {
public:
    TaskLink() = default;
    explicit TaskLink(TaskState* state) : _state(state)
    {
        if (state)
            state->_users.fetch_add(1, std::memory_order_relaxed);
    }
    TaskLink(const TaskLink& other) : TaskLink(other._state) {}
    TaskLink(TaskLink&& other) noexcept : _state(std::exchange(other._state, nullptr)) {}
    TaskLink& operator=(TaskLink other) noexcept
    {
        std::swap(_state, other._state);
        return *this;
    }
    ~TaskLink()
    {
        if (_state && _state->_users.fetch_sub(1, std::memory_order_acq_rel) == 1)
            delete _state;
    }

    TaskState* Get() const { return _state; }
    TaskState* operator->() const { return _state; }
    explicit operator bool() const { return _state != nullptr; }
    bool IsOnlyUser() const { return _state->_users.load(std::memory_order_acquire) == 1; }

private:
    TaskState* _state = nullptr;
};

// The base of everything that a coroutine can wait for. It lies in the coroutine's frame: whoever frees the
// frame ends the wait.
class Awaiter {
public:
    Awaiter() = default;
    Awaiter(const Awaiter&) = delete;

    template <class Promise> void await_suspend(std::coroutine_handle<Promise> frame)
    {
        Suspend(frame.promise());
    }

    // Waits for an awaiter around this one, whose sleeper is asleep already.
    void JoinFor(Coroutine& sleeper)
    {
        _sleeper = &sleeper;
        Join();
    }

protected:
    ~Awaiter() = default;

    // Enters the list of whatever will wake the sleeper. Called on the main thread.
    virtual void Join() = 0;

    Coroutine* _sleeper = nullptr;

private:
    void Suspend(Coroutine& sleeper);
};

class TaskWait : public Awaiter {
public:
    explicit TaskWait(TaskLink task) : _task(std::move(task)) {}
    ~TaskWait() { Leave(); }

    bool await_ready() const { return !_task || _task->IsOver(); }

protected:
    void Join() override;
    void Leave();
    void CheckResult() const;

    TaskLink _task;

private:
    friend class TaskState;
    TaskWait* _previous = nullptr;
    TaskWait* _next = nullptr;
    bool _isListed = false;
};

// Whoever awaits a task by name looks at its result; whoever awaits a temporary one gets the result itself.
template <class T> class TaskAwaiter final : public TaskWait {
public:
    using TaskWait::TaskWait;

    T await_resume()
    {
        if constexpr (std::is_void_v<T>) {
            if (_task)
                _task->Check();
        } else {
            CheckResult();
            T& value = *static_cast<TaskValue<T>*>(_task.Get())->value;
            if constexpr (std::is_copy_constructible_v<T>) {
                if (!_task.IsOnlyUser())
                    return value;
            }
            return std::move(value);
        }
    }
};

template <class T> class TaskLook final : public TaskWait {
public:
    using TaskWait::TaskWait;

    const T& await_resume()
    {
        CheckResult();
        return *static_cast<TaskValue<T>*>(_task.Get())->value;
    }
};

// Awaits the end in any case and answers whether there is a result.
class TaskEndAwaiter final : public TaskWait {
public:
    using TaskWait::TaskWait;
    bool await_resume() const { return _task && _task->GetOutcome() == Outcome::Done; }
};

struct TaskEnd {
    TaskLink task;
    TaskEndAwaiter operator co_await() const { return TaskEndAwaiter(task); }
};

// An operation as a value that a wrapper such as `During` can hold.
template <class Operation> auto AsWait(Operation&& operation)
{
    if constexpr (requires { operation.GetTask(); })
        return operation.GetTask();
    else
        return std::decay_t<Operation>(std::forward<Operation>(operation));
}

template <class Wait> class OwnedAwaiter;

// The part of every coroutine that does not depend on its result.
class Coroutine {
public:
    Coroutine(const Coroutine&) = delete;

    struct Finale {
        bool await_ready() noexcept { return false; }
        template <class Promise>
        std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> frame) noexcept
        {
            return frame.promise().Finish();
        }
        void await_resume() noexcept {}
    };
    Finale final_suspend() noexcept { return {}; }
    void unhandled_exception();

    template <class Operation> auto await_transform(Operation&& operation)
    {
        if constexpr (requires { operation.GetTask(); })
            return OwnedAwaiter(*this, operation.GetTask());
        else
            return OwnedAwaiter(*this, std::forward<Operation>(operation));
    }

    // The first step of a coroutine that was made asleep.
    void Start()
    {
        Begin();
        _frame.resume();
    }

    // Awaiters call these on the main thread. Both answer false, and the frame is gone, if the coroutine has
    // been called off.
    bool FallAsleep();
    bool WakeUp();

    // Whether something else wanted to resume it while a condition of its own was being asked.
    bool WasCalled() const { return _wasCalled; }

    void Resume() { Continue().resume(); }
    std::coroutine_handle<> Continue(); // wakes it up, but leaves resuming to the caller
    void ResumeHere();                  // without leaving the worker's thread

    // If this life is over when the next wait ends, the coroutine ends too.
    void SleepDuring(Life life) { _during = life; }
    bool HasLostOwner() const { return _state->_origin.life.IsOver(); }
    void EndHere();

    // Keeps the lambda whose code the coroutine runs as long as the frame.
    void Keep(std::shared_ptr<void> closure) { _closure = std::move(closure); }

    static void FreeAll();

protected:
    Coroutine(TaskState* state, std::coroutine_handle<> frame, const TaskOrigin& origin = {});
    ~Coroutine();

    void Begin();

    TaskLink _state;

private:
    friend class TaskState;

    std::coroutine_handle<> Finish() noexcept;
    void Free();

    std::coroutine_handle<> _frame;
    std::shared_ptr<void> _closure;
    Life _during;
    Coroutine* _older = nullptr;
    Coroutine* _newer = nullptr;
    Outcome _outcome = Outcome::Done;
    bool _isListed = false;
    bool _isRunning = false;
    bool _wasCalled = false;
};

// One wait of a coroutine, which ends there if its owner is gone by then.
template <class Wait> class OwnedAwaiter {
public:
    template <class Operation>
    OwnedAwaiter(Coroutine& coroutine, Operation&& operation)
        : _coroutine(coroutine),
          _wait(std::forward<Operation>(operation).operator co_await())
    {}

    bool await_ready()
    {
        _isReady = _wait.await_ready();
        return _isReady && !_coroutine.HasLostOwner();
    }

    template <class Promise> void await_suspend(std::coroutine_handle<Promise> frame)
    {
        if (_isReady)
            _coroutine.EndHere();
        else
            _wait.await_suspend(frame);
    }

    decltype(auto) await_resume() { return _wait.await_resume(); }

private:
    Coroutine& _coroutine;
    Wait _wait;
    bool _isReady = false;
};

template <class Operation>
OwnedAwaiter(Coroutine&, Operation&&) -> OwnedAwaiter<decltype(std::declval<Operation>().operator co_await())>;

template <class T> class TaskPromise;

template <class T = void> class Task {
public:
    using promise_type = TaskPromise<T>;

    Task() = default; // counts as done, but has no result
    explicit Task(TaskLink state) : _state(std::move(state)) {}

    explicit operator bool() const { return bool(_state); }
    bool IsDone() const { return !_state || _state->IsOver(); }
    Outcome GetOutcome() const { return _state ? _state->GetOutcome() : Outcome::Done; }

    // The result of a finished task; throws what went wrong.
    decltype(auto) Result() const { return operator co_await().await_resume(); }

    auto operator co_await() const&
    {
        if constexpr (std::is_void_v<T>)
            return TaskAwaiter<T>(_state);
        else
            return TaskLook<T>(_state);
    }
    auto operator co_await() && { return TaskAwaiter<T>(std::move(_state)); }

    // `bool isDone = co_await task.Ended()` never throws.
    TaskEnd Ended() const { return {_state}; }

    const TaskLink& GetState() const { return _state; }

private:
    TaskLink _state;
};

template <class T> class TaskPromiseBase : public Coroutine {
public:
    Task<T> get_return_object() { return Task<T>(_state); }
    std::suspend_never initial_suspend()
    {
        Begin();
        return {};
    }

protected:
    TaskPromiseBase(std::coroutine_handle<> frame, const TaskOrigin& origin)
        : Coroutine(new TaskValue<T>, frame, origin)
    {}
};

template <class T> class TaskPromise final : public TaskPromiseBase<T> {
public:
    TaskPromise(const TaskOrigin& origin = std::source_location::current())
        : TaskPromiseBase<T>(std::coroutine_handle<TaskPromise>::from_promise(*this), origin)
    {}
    // For a coroutine that is a method of a tracked object.
    template <std::derived_from<Tracked> Owner, class... Args>
    TaskPromise(const Owner& owner, const Args&...) : TaskPromise(TaskOrigin(owner))
    {}
    // For `Spawn`, whose caller is the place.
    template <class Function> TaskPromise(Function&, std::source_location place) : TaskPromise(place) {}

    template <class Value = T> void return_value(Value&& value)
    {
        static_cast<TaskValue<T>*>(this->_state.Get())->value.emplace(std::forward<Value>(value));
    }
};

template <> class TaskPromise<void> final : public TaskPromiseBase<void> {
public:
    TaskPromise(const TaskOrigin& origin = std::source_location::current())
        : TaskPromiseBase(std::coroutine_handle<TaskPromise>::from_promise(*this), origin)
    {}
    template <std::derived_from<Tracked> Owner, class... Args>
    TaskPromise(const Owner& owner, const Args&...) : TaskPromise(TaskOrigin(owner))
    {}
    template <class Function> TaskPromise(Function&, std::source_location place) : TaskPromise(place) {}
    // For a function that works on behalf of somebody else.
    template <class... Args> TaskPromise(const TaskOrigin& origin, const Args&...) : TaskPromise(origin) {}
    void return_void() {}
};

// For a coroutine that serves tasks of all types instead of being a template. Its first parameter is the task
// that ends with it; by then the result must lie there.
struct CompletesTask {
    class promise_type final : public Coroutine {
    public:
        template <class... Others>
        promise_type(TaskLink& task, Others&...)
            : Coroutine(task.Get(), std::coroutine_handle<promise_type>::from_promise(*this))
        {}

        CompletesTask get_return_object() { return {}; }
        std::suspend_never initial_suspend()
        {
            Begin();
            return {};
        }
        void return_void() {}
    };
};

// Turns a callback into a task. Copies belong together; any thread may complete them, and the first one wins.
// When the last copy goes without a word, the task is called off.
template <class T = void> class Completion {
public:
    Completion() : _source(std::make_shared<Source>()) {}

    template <class Value = T>
        requires(!std::is_void_v<Value>)
    void Set(Value value) const
    {
        if (!_source->state->Claim())
            return;
        static_cast<TaskValue<T>*>(_source->state.Get())->value.emplace(std::move(value));
        _source->state->Publish(Outcome::Done).resume();
    }

    void Set() const
        requires std::is_void_v<T>
    {
        if (_source->state->Claim())
            _source->state->Publish(Outcome::Done).resume();
    }

    void Fail(std::exception_ptr error) const { _source->state->Fail(std::move(error)); }

    template <std::derived_from<std::exception> Error> void Fail(Error error) const
    {
        Fail(std::make_exception_ptr(std::move(error)));
    }

    // Completes with whatever the function answers or throws.
    template <class Function> void SetFrom(Function& function) const
    {
        try {
            if constexpr (std::is_void_v<T>) {
                function();
                Set();
            } else {
                Set(function());
            }
        } catch (const Cancelled&) {
            _source->state->End();
        } catch (...) {
            Fail(std::current_exception());
        }
    }

    bool IsDone() const { return _source->state->IsOver(); }
    Task<T> GetTask() const { return Task<T>(_source->state); }

private:
    struct Source {
        ~Source() { state->End(); }
        TaskLink state{new TaskValue<T>};
    };
    std::shared_ptr<Source> _source;
};

// Starts a coroutine lambda and keeps what it captured until it ends. The log knows it by the caller's place.
template <class Function>
auto Spawn(Function function, std::source_location place = std::source_location::current())
    -> decltype(function())
{
    co_return co_await function();
}

}
