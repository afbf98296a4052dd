/*
 * Runs a task's work and settles its end, with an atomic state deciding between completion and a
 * simultaneous abort.
 */
#include "framework/tasks/Task.h"

namespace ZandorraSDK::Tasks {

void ITask::Abort()
{
    auto running = TaskState::Running;
    _state.compare_exchange_strong(running, TaskState::AbortRequested);
}

void ITask::Work()
{
    // Work aborted before its turn is never begun.
    if (_state != TaskState::Running)
        return;
    try {
        Run();
    } catch (...) {
        _error = std::current_exception();
        Console::Exception(_error, "Task");
    }
}

void ITask::Finish()
{
    if (IsCompleted() || IsAborted())
        return;
    auto running = TaskState::Running;
    // The exchange fails if an abort was requested in the meantime, even when the work itself has
    // run to its end.
    if (_state.compare_exchange_strong(running, TaskState::Completed)) {
        Complete.Invoke(*this);
    } else {
        _state = TaskState::Aborted;
        Aborted.Invoke(*this);
    }
}

}
