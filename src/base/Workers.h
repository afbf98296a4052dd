#pragma once

#include "base/Post.h"
#include "base/Task.h"

namespace Base {

// Threads for slow work: files, pictures, checksums. Jobs must not wait for each other. With a manual main
// loop they run on the main thread, among its posted items.
struct Workers {
    // Callable from any thread. A job that throws fails its task.
    template <class Function> static auto Run(Function function)
    {
        Completion<std::invoke_result_t<Function&>> completion;
        auto task = completion.GetTask();
        Start(MakeJob(
            [completion, function = std::move(function)]() mutable { completion.SetFrom(function); }));
        return task;
    }

    static void Start(std::unique_ptr<Job> job);

private:
    friend class MainLoop;
    static void Stop(); // ends the running jobs, drops the others
};

class ThreadSwitch final : public Awaiter {
public:
    explicit ThreadSwitch(bool toMain) : _toMain(toMain) {}
    bool await_ready() const;
    void await_resume() const {}
    void JoinFor(Coroutine&) = delete; // what runs on a worker can't be called off by `Unless`

    template <class Promise> void await_suspend(std::coroutine_handle<Promise> frame)
    {
        if (_toMain)
            return Awaiter::await_suspend(frame);
        Workers::Start(MakeJob([&sleeper = frame.promise()] { sleeper.ResumeHere(); }));
    }

private:
    void Join() override { _sleeper->Resume(); }

    bool _toMain;
};

struct ThreadWait {
    bool toMain;
    ThreadSwitch operator co_await() const { return ThreadSwitch(toMain); }
};

// `co_await OnWorker()`: the rest of the task runs beside the main thread, up to `co_await OnMain()` or any
// other real wait, which always ends on the main thread.
inline ThreadWait OnWorker()
{
    return {false};
}
inline ThreadWait OnMain()
{
    return {true};
}

}
