/*
 * Starts coroutines for a host and ends them with it. A Routine owns its frame only until it is
 * started; from then on the frame runs by itself, and the host's list and the handles share its
 * state through a TaskLink. Stopping goes through End of that state, which does nothing once an
 * outcome is decided.
 */
#include "base/Routine.h"

#include "base/Console.h"
#include "base/TypeName.h"

namespace Base {

RoutineState RoutineHandle::State() const
{
    // An outcome that is decided but not yet published still reads as running.
    switch (_routine ? _routine->GetOutcome() : Outcome::Ended) {
    case Outcome::Done:
        return RoutineState::Done;
    case Outcome::Failed:
        return RoutineState::Failed;
    case Outcome::Ended:
        return RoutineState::Stopped;
    default:
        return RoutineState::Running;
    }
}

static Task<> CallAfter(TaskOrigin owner, TaskEnd end, std::function<void()> function)
{
    co_await end;
    function();
}

void RoutineHandle::OnEnd(const OwnerRef& owner, std::function<void()> function) const
{
    CallAfter(TaskOrigin(*owner), {_routine}, std::move(function));
}

Routine::promise_type::promise_type(const TaskOrigin& origin)
    : Coroutine(new TaskValue<void>, std::coroutine_handle<promise_type>::from_promise(*this), origin)
{}

void Routine::promise_type::unhandled_exception()
{
    Coroutine::unhandled_exception();
    _state->LogError(); // whoever awaits it only learns that it failed
}

Routine::~Routine()
{
    // Reached when the routine was refused or dropped before its start; End then frees the frame.
    if (_coroutine)
        GetState()->End();
}

TaskLink Routine::Start()
{
    // Taken first, because the frame may finish and be gone before Start returns.
    TaskLink state = GetState();
    std::exchange(_coroutine, nullptr)->Start();
    return state;
}

Routine::Part Routine::operator co_await() &&
{
    return Part(Start());
}

Routine::Part::~Part()
{
    // Leave the list of waiters first, or End would wake a wait that is being destroyed.
    Leave();
    _task->End();
}

RoutineHost::~RoutineHost()
{
    while (!_routines.empty()) // what a freed routine held may start another one
        StopAll();
}

RoutineHandle RoutineHost::Start(Routine routine)
{
    RoutineHandle handle(routine.GetState());
    if (!MayRun()) {
        Console::Warn("a routine was refused because its object is inactive", TypeNameOf(*this));
        Routine refused = std::move(routine); // the handle reads as stopped on return
        return handle;
    }

    // Ended routines are swept out only when the list would have to grow, which keeps most starts
    // cheap.
    if (_routines.size() == _routines.capacity())
        std::erase_if(_routines, [](const TaskLink& held) { return held->IsOver(); });
    // Listed before its first step, so that a StopAll from inside that step reaches it.
    _routines.push_back(handle._routine);
    routine.Start(); // may end this host
    return handle;
}

void RoutineHost::Stop(const RoutineHandle& routine)
{
    if (routine._routine)
        routine._routine->End();
}

void RoutineHost::StopAll()
{
    // The list is emptied before the loop, since ending a routine may start another and change
    // _routines.
    for (const TaskLink& routine : std::exchange(_routines, {}))
        routine->End();
}

RoutineHost& RoutineHost::Shared()
{
    static auto& host = *new RoutineHost;
    return host;
}

}
