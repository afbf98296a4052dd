#pragma once

#include "base/Task.h"
#include "framework/Manager.h"
#include "framework/context/IContext.h"
#include "framework/tasks/ScheduledTask.h"

#include <deque>
#include <mutex>

namespace ZandorraSDK {

// Runs functions later, on the main thread or on a worker. No feature uses it; write a `Routine`, and use
// `Workers::Run` for what takes long.
//
//     auto sum = _scheduler->Execute([numbers] { return Sum(numbers); }, TaskThreadExecute::Background);
//     sum->Complete.Add(this, &Ledger::OnSummed);
//
// Background work runs one after another, never side by side.
class TaskScheduler : public Manager {
public:
    // Runs the function, but not before the next frame. Callable from any thread.
    template <class Function>
    auto Execute(Function work, TaskThreadExecute thread = TaskThreadExecute::Main, double delaySeconds = 0)
    {
        auto task = std::make_shared<ScheduledTask<std::invoke_result_t<Function&>>>(std::move(work), thread);
        Run(task, delaySeconds);
        return task;
    }

    // Runs the task when those queued before it are over.
    void QueueTask(std::shared_ptr<ITask> task);

    // Aborts the task if it is running already. False if it was never queued, or is over.
    bool TryDequeue(const std::shared_ptr<ITask>& task);

    // Waits for the background work that has begun and drops the rest.
    void Dispose() override;

private:
    // Keeps a worker from telling a scheduler that has ended.
    struct Gate {
        std::mutex isRunning;
        bool isClosed = false;
    };

    Task<> Run(std::shared_ptr<ITask> task, double delaySeconds = 0);
    Task<> RunOnWorker(std::shared_ptr<ITask> task);
    Task<> RunQueue();

    std::shared_ptr<Gate> _gate = std::make_shared<Gate>();
    Task<> _lastOnWorker;
    std::deque<std::shared_ptr<ITask>> _queue; // the running one first
    std::atomic<bool> _isDisposed = false;
};

class TaskExtension : public IExtension {
public:
    void Extend(IContext& context) override;
};

}
