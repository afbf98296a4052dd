/*
 * Combines several tasks into one wait. WhenAll lets all of them end before it awaits their
 * results, so an early failure can't cut the wait short; WhenAny races one Report for each task.
 */
#include "base/WhenAll.h"

#include "base/Cancel.h"

namespace Base {

Task<> WhenAll(std::vector<Task<>> tasks)
{
    for (const Task<>& task : tasks)
        co_await task.Ended();
    for (const Task<>& task : tasks)
        co_await task;
}

static Task<> Report(TaskEnd task, size_t number, Completion<size_t> first, CancelSource others)
{
    co_await Unless(others.GetToken(), task);
    // Calls off the other reports' waits.
    others.Cancel();
    first.Set(number);
}

Task<size_t> WhenAny(std::vector<TaskEnd> tasks)
{
    Completion<size_t> first;
    CancelSource others;
    for (size_t i = 0; i < tasks.size(); ++i)
        Report(tasks[i], i, first, others);
    return first.GetTask();
}

}
