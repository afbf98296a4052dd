#pragma once

#include "base/Namespaces.h"

#include <concepts>

namespace Base {

// Work that is handed to another thread or a later moment. Unlike std::function it may own what it needs.
struct Job {
    virtual ~Job() = default;
    virtual void Run() = 0;
};

template <class Function> std::unique_ptr<Job> MakeJob(Function function)
{
    struct FunctionJob final : Job {
        explicit FunctionJob(Function&& function) : function(std::move(function)) {}
        void Run() override { function(); }
        Function function;
    };
    return std::make_unique<FunctionJob>(std::move(function));
}

// Runs on the main thread with the next frame's posted items, first in first out. Callable from any thread.
// Without a main loop the job is dropped.
void Post(std::unique_ptr<Job> job);

template <std::invocable Function> void Post(Function function)
{
    Post(MakeJob(std::move(function)));
}

}
