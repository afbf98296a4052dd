/*
 * Delays tasks by frames and time, then runs them on the main thread or in a chain on workers, and
 * finishes them after that. Queued tasks take the same path, one at a time.
 */
#include "framework/tasks/TaskScheduler.h"

#include "base/Time.h"
#include "base/Waits.h"
#include "base/Workers.h"

namespace ZandorraSDK {

Task<> TaskScheduler::Run(std::shared_ptr<ITask> task, double delaySeconds)
{
    if (_isDisposed) {
        Console::Warn("Try to call disposed taskScheduler", "TaskScheduler");
        co_return;
    }
    double start = Time::RealSinceStart();
    // At least one frame passes even with a delay of 0, and an abort cuts the rest of the delay
    // short.
    do
        co_await NextFrame();
    while (task->State() == ScheduledTaskState::Running && Time::RealSinceStart() - start < delaySeconds);

    if (task->_thread == TaskThreadExecute::Main)
        task->Work();
    else
        co_await RunOnWorker(task);
    task->Finish();
}

Task<> TaskScheduler::RunOnWorker(std::shared_ptr<ITask> task)
{
    Completion<> end;
    // Each call leaves its own end for the next one and waits for the one before, which makes a
    // chain in the order of the calls.
    auto before = std::exchange(_lastOnWorker, end.GetTask());
    co_await before.Ended();
    // The worker holds its own share of the gate, which must outlast the scheduler.
    co_await Workers::Run([task, gate = _gate] {
        std::lock_guard lock(gate->isRunning);
        if (!gate->isClosed)
            task->Work();
    });
    end.Set();
}

void TaskScheduler::QueueTask(std::shared_ptr<ITask> task)
{
    if (std::ranges::find(_queue, task) != _queue.end())
        return;
    _queue.push_back(std::move(task));
    // A running task stays at the front until it is over, so a size of 1 means that no loop is
    // under way.
    if (_queue.size() == 1)
        RunQueue();
}

Task<> TaskScheduler::RunQueue()
{
    while (!_queue.empty()) {
        co_await Run(_queue.front());
        _queue.pop_front();
    }
}

bool TaskScheduler::TryDequeue(const std::shared_ptr<ITask>& task)
{
    auto found = std::ranges::find(_queue, task);
    if (found == _queue.end())
        return false;
    // The front one must stay, because RunQueue pops it afterwards and would otherwise drop its
    // successor.
    if (found == _queue.begin())
        task->Abort();
    else
        _queue.erase(found);
    return true;
}

void TaskScheduler::Dispose()
{
    _isDisposed = true;
    std::lock_guard lock(_gate->isRunning);
    _gate->isClosed = true;
}

void TaskExtension::Extend(IContext& context)
{
    context.Install<TaskScheduler>("taskScheduler");
}

}
