/*
 * Times events and coroutine tasks, with the setup before the timing loop left out of the result.
 * One benchmark sends an event to 100 listeners, and another carries a value from a completion
 * through an awaiting task. The last two step a manual loop by hand, once with tasks that wait for
 * the next frame and once with tasks that sleep.
 */
#include "base/Event.h"
#include "base/MainLoop.h"
#include "base/Waits.h"

#include <benchmark/benchmark.h>

using namespace Base;

namespace {

struct Listener : Tracked {
    void OnRaised(int value) { sum += value; }
    int64_t sum = 0;
};

Task<> WaitForever(int64_t& resumed)
{
    // The count goes up after the await returns, so the first run up to the wait adds nothing.
    for (;; ++resumed)
        co_await NextFrame();
}

Task<int> AddOne(Task<int> value)
{
    // The await binds tighter than the plus: a completion set to 1 gives 2.
    co_return co_await std::move(value) + 1;
}

}

static void RaiseEventWith100Handlers(benchmark::State& state)
{
    std::vector<Listener> listeners(100);
    Event<int> event;
    // The event is given the listeners' addresses, so the vector has its full size beforehand and
    // must not grow afterwards.
    for (Listener& listener : listeners)
        event.Add(&listener, &Listener::OnRaised);
    for (auto _ : state)
        event.Invoke(1);
    benchmark::DoNotOptimize(listeners[99].sum);
}
BENCHMARK(RaiseEventWith100Handlers);

// A task made, awaited, resumed by a completion and freed.
static void CompleteAwaitedTask(benchmark::State& state)
{
    MainLoop loop({.manual = true});
    for (auto _ : state) {
        Completion<int> completion;
        // The task is made while the completion is still unset, so it has to wait. No loop step
        // lies between Set and Result, so the task must have finished by the time Set returns.
        Task<int> sum = AddOne(completion.GetTask());
        completion.Set(1);
        benchmark::DoNotOptimize(sum.Result());
    }
}
BENCHMARK(CompleteAwaitedTask);

// A frame in which so many tasks are resumed and wait again.
static void ResumeTasksEveryFrame(benchmark::State& state)
{
    MainLoop loop({.manual = true});
    int64_t resumed = 0;
    for (int64_t i = 0; i < state.range(0); ++i)
        WaitForever(resumed);
    for (auto _ : state)
        loop.Step(0.016);
    state.SetItemsProcessed(resumed);
}
BENCHMARK(ResumeTasksEveryFrame)->Arg(1)->Arg(100)->Arg(10'000);

// A frame in which nobody is due.
static void StepWithSleepingTasks(benchmark::State& state)
{
    MainLoop loop({.manual = true});
    // A billion seconds is over 31 years, so no task wakes during the run.
    for (int i = 0; i < 10'000; ++i)
        Spawn([]() -> Task<> { co_await RealSeconds(1e9); });
    for (auto _ : state)
        loop.Step(0.016);
}
BENCHMARK(StepWithSleepingTasks);
