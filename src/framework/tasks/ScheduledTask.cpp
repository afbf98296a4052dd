/*
 * Carries a task from its work to exactly one closing event. The state is atomic, so an abort from
 * another thread and the completion can't both win.
 */
#include "framework/tasks/ScheduledTask.h"

namespace ZandorraSDK {

void ITask::Abort()
{
    auto running = ScheduledTaskState::Running;
    // Only a running task can be aborted; one that is over keeps its state.
    _state.compare_exchange_strong(running, ScheduledTaskState::AbortRequested);
}

void ITask::Work()
{
    if (_state != ScheduledTaskState::Running)
        return;
    try {
        Run();
    } catch (...) {
        // The state stays Running, so Finish completes a task that has thrown.
        _error = std::current_exception();
        Console::Exception(_error, "Task");
    }
}

void ITask::Finish()
{
    if (IsCompleted() || IsAborted())
        return;
    auto running = ScheduledTaskState::Running;
    if (_state.compare_exchange_strong(running, ScheduledTaskState::Completed)) {
        Complete.Invoke(*this);
    } else {
        _state = ScheduledTaskState::Aborted;
        Aborted.Invoke(*this);
    }
}

}
