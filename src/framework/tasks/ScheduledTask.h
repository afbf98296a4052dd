#pragma once

#include "base/Enum.h"
#include "framework/events/OneListener.h"

namespace ZandorraSDK {

ENUM(ScheduledTaskState, (Running), (AbortRequested), (Aborted), (Completed));
ENUM(TaskThreadExecute, (Main), (Background));

// Work for the scheduler, which runs it once. Both events come on the main thread, and after one of them
// there is no other.
class ITask : public Tracked {
public:
    ITask(const ITask&) = delete;

    SafeOneListener<ITask&> Complete;
    SafeOneListener<ITask&> Aborted;

    // May be called from any thread. Work that has begun is not interrupted, but ends as aborted.
    void Abort();

    ScheduledTaskState State() const { return _state; }
    bool IsCompleted() const { return _state == ScheduledTaskState::Completed; }
    bool IsAborted() const { return _state == ScheduledTaskState::Aborted; }

    // The error that the work has thrown. Such a task completes, too.
    const std::exception_ptr& Error() const { return _error; }

protected:
    explicit ITask(TaskThreadExecute thread) : _thread(thread) {}
    virtual void Run() = 0;

private:
    friend class TaskScheduler;

    void Work();   // on whatever thread
    void Finish(); // on the main one

    TaskThreadExecute _thread;
    std::atomic<ScheduledTaskState> _state = ScheduledTaskState::Running;
    std::exception_ptr _error;
};

template <class T = void> class ScheduledTask final : public ITask {
public:
    explicit ScheduledTask(std::function<T()> work, TaskThreadExecute thread = TaskThreadExecute::Main)
        : ITask(thread),
          _work(std::move(work))
    {}

    const T& Result() const { return _result; }

private:
    void Run() override { _result = _work(); }

    std::function<T()> _work;
    T _result{};
};

template <> class ScheduledTask<void> final : public ITask {
public:
    explicit ScheduledTask(std::function<void()> work, TaskThreadExecute thread = TaskThreadExecute::Main)
        : ITask(thread),
          _work(std::move(work))
    {}

private:
    void Run() override { _work(); }

    std::function<void()> _work;
};

}
