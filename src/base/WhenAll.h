#pragma once

#include "base/Task.h"

namespace Base {

// Waits until all have ended, even after a failure, then answers their results in order or the first error.
template <class T> auto WhenAll(std::vector<Task<T>> tasks) -> Task<std::vector<T>>
{
    for (const Task<T>& task : tasks)
        co_await task.Ended();

    std::vector<T> results;
    results.reserve(tasks.size());
    for (Task<T>& task : tasks)
        results.push_back(co_await std::move(task));
    co_return results;
}

Task<> WhenAll(std::vector<Task<>> tasks);

template <class T, std::same_as<Task<T>>... Others> auto WhenAll(Task<T> first, Others... others)
{
    return WhenAll(std::vector<Task<T>>{std::move(first), std::move(others)...});
}

template <class T> Task<T> AsTask(Task<T> task)
{
    return task;
}
template <class Wait> Task<> AsTask(Wait wait)
{
    co_await std::move(wait);
}

// The number of the first one to end, in whatever way. The others go on.
//
//     bool isLate = co_await WhenAny(answer, Seconds(5)) == 1;
Task<size_t> WhenAny(std::vector<TaskEnd> tasks);

template <class... Operations> Task<size_t> WhenAny(const Operations&... operations)
{
    return WhenAny(std::vector<TaskEnd>{AsTask(AsWait(operations)).Ended()...});
}

}
