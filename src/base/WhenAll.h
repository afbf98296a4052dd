#pragma once

#include "base/Task.h"

#include <vector>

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

// The number of the first one to end, in whatever way. The others go on.
Task<size_t> WhenAny(std::vector<TaskEnd> tasks);

template <class... Results> Task<size_t> WhenAny(const Task<Results>&... tasks)
{
    return WhenAny(std::vector<TaskEnd>{tasks.Ended()...});
}

}
