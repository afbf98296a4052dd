#include "base/WhenAll.h"

namespace Base {

Task<> WhenAll(std::vector<Task<>> tasks)
{
    for (const Task<>& task : tasks)
        co_await task.Ended();
    for (const Task<>& task : tasks)
        co_await task;
}

static Task<> Report(TaskEnd task, Completion<size_t> first, size_t number)
{
    co_await task;
    first.Set(number);
}

Task<size_t> WhenAny(std::vector<TaskEnd> tasks)
{
    Completion<size_t> first;
    for (size_t i = 0; i < tasks.size(); ++i)
        Report(tasks[i], first, i);
    return first.GetTask();
}

}
