#pragma once

#include "base/Task.h"

// Coroutines that belong to something: an object on the screen, or the program.
//
//     Routine ChestView::Shake()
//     {
//         for (int i = 0; i < 3; ++i) {
//             Tilt(i % 2 ? 5 : -5);
//             co_await Seconds(0.1);
//         }
//     }
//     ...
//     _shake = Start(Shake());
namespace Base {

enum class RoutineState { Running, Done, Stopped, Failed };

// Awaiting it gives true if the routine came to its end, and false, never an error, if it did not.
class RoutineHandle {
public:
    RoutineHandle() = default; // reads as stopped
    explicit RoutineHandle(TaskLink routine) : _routine(std::move(routine)) {}

    RoutineState State() const;
    bool IsRunning() const { return State() == RoutineState::Running; }

    // Calls once the routine has ended, however it did, unless the owner's life ends before; at once if it
    // has.
    void OnEnd(const OwnerRef& owner, std::function<void()> function) const;

    TaskEndAwaiter operator co_await() const { return TaskEndAwaiter(_routine); }

private:
    friend class RoutineHost;
    TaskLink _routine;
};

// A routine that has not begun. A host starts it; awaited directly it runs as a part of the awaiting
// coroutine and ends with it.
class [[nodiscard]] Routine {
public:
    class promise_type final : public Coroutine {
    public:
        promise_type(const TaskOrigin& origin = std::source_location::current());
        template <std::derived_from<Tracked> Owner, class... Args>
        promise_type(const Owner& owner, const Args&...) : promise_type(TaskOrigin(owner))
        {}
        Routine get_return_object() { return Routine(this); }
        std::suspend_always initial_suspend() { return {}; }
        void return_void() {}
        void unhandled_exception();

    private:
        friend class Routine;
    };

    Routine(Routine&& other) noexcept : _coroutine(std::exchange(other._coroutine, nullptr)) {}
    ~Routine();

    class Part;
    Part operator co_await() &&;

private:
    friend class RoutineHost;

    explicit Routine(promise_type* coroutine) : _coroutine(coroutine) {}
    TaskLink GetState() const { return _coroutine->_state; }
    TaskLink Start();

    promise_type* _coroutine;
};

class Routine::Part final : public TaskWait {
public:
    using TaskWait::TaskWait;
    ~Part();
    bool await_resume() const { return _task->GetOutcome() == Outcome::Done; }
};

// Ends its routines when it ends. A copy has none.
class RoutineHost {
public:
    RoutineHost() = default;
    RoutineHost(const RoutineHost&) {}
    RoutineHost& operator=(const RoutineHost&) { return *this; }
    virtual ~RoutineHost();

    // Runs the first step inside the call.
    RoutineHandle Start(Routine routine);

    // Keeps what the lambda captured until its routine ends.
    template <class Function>
        requires std::same_as<std::invoke_result_t<Function&>, Routine>
    RoutineHandle Start(Function function)
    {
        auto kept = std::make_shared<Function>(std::move(function));
        Routine routine = (*kept)();
        routine._coroutine->Keep(kept);
        return Start(std::move(routine));
    }

    // A routine that stops itself runs on to its next wait.
    void Stop(const RoutineHandle& routine);
    void StopAll();

    // For routines that survive every scene.
    static RoutineHost& Shared();

protected:
    // An inactive host refuses new routines, with a warning.
    virtual bool MayRun() const { return true; }

private:
    std::vector<TaskLink> _routines;
};

}
