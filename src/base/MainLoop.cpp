#include "base/MainLoop.h"

#include "base/Console.h"
#include "base/Schedule.h"
#include "base/Time.h"
#include "base/Workers.h"

#include <atomic>
#include <deque>
#include <mutex>

namespace Base {

static constexpr int mostPostedPerFrame = 10'000;

namespace {

// Outlives the loop, because other threads may still post when it ends.
struct PostedJobs {
    std::mutex mutex;
    std::deque<std::unique_ptr<Job>> jobs;
    bool isOpen = false;

    std::unique_ptr<Job> Take()
    {
        std::lock_guard lock(mutex);
        if (jobs.empty())
            return nullptr;
        auto job = std::move(jobs.front());
        jobs.pop_front();
        return job;
    }

    void Open()
    {
        std::lock_guard lock(mutex);
        isOpen = true;
    }

    void Close()
    {
        std::deque<std::unique_ptr<Job>> dropped; // not under the lock: what they hold may post
        std::lock_guard lock(mutex);
        isOpen = false;
        dropped.swap(jobs);
    }
};

PostedJobs& Posted()
{
    static auto& posted = *new PostedJobs;
    return posted;
}

MainLoop* current = nullptr;
std::atomic<bool> hasLoop{false};
std::atomic<bool> hasWorkers{false};
std::atomic<bool> isClosing{false};
thread_local bool isMainThread = false;

}

void Post(std::unique_ptr<Job> job)
{
    auto& posted = Posted();
    std::lock_guard lock(posted.mutex);
    if (posted.isOpen)
        posted.jobs.push_back(std::move(job));
}

MainLoop::MainLoop(MainLoopOptions options) : _schedule(std::make_unique<Schedule>())
{
    if (hasLoop)
        throw std::logic_error("there is a main loop already");
    Time::Begin(options.manual, options.wallClockTicks);
    Posted().Open();
    current = this;
    isMainThread = true;
    hasWorkers = !options.manual;
    hasLoop = true;
}

MainLoop::~MainLoop()
{
    isClosing = true;
    hasWorkers = false;
    Workers::Stop();
    Posted().Close();
    Coroutine::FreeAll();
    isClosing = false;
    hasLoop = false;
    isMainThread = false;
    current = nullptr;
    Time::End();
}

void MainLoop::Step(double seconds)
{
    AdvanceClocks(seconds);
    RunPosted();
    RunWaits();
    RunAfterLate();
    RunEndOfFrame();
}

void MainLoop::AdvanceClocks(double seconds)
{
    Time::Advance(seconds);
    _schedule->Collect({Clock::Frames, Clock::Game, Clock::Real, Clock::GameDelay, Clock::RealDelay});
}

void MainLoop::Sleep(double seconds)
{
    Time::Sleep(seconds);
}

void MainLoop::RunPosted()
{
    for (int i = 0; i < mostPostedPerFrame; ++i) {
        auto job = Posted().Take();
        if (!job)
            return;
        try {
            job->Run();
        } catch (...) {
            Console::CaughtException("posted call");
        }
    }
}

void MainLoop::RunWaits()
{
    _schedule->Ring();
}

void MainLoop::RunAfterLate()
{
    _schedule->Collect({Clock::AfterLate});
    _schedule->Ring();
}

void MainLoop::RunEndOfFrame()
{
    _schedule->Collect({Clock::EndOfFrame});
    _schedule->Ring();
}

bool MainLoop::IsMainThread()
{
    return isMainThread || !hasLoop.load(std::memory_order_relaxed);
}

bool MainLoop::IsClosing()
{
    return isClosing;
}

bool MainLoop::HasWorkers()
{
    return hasWorkers;
}

Schedule& MainLoop::GetSchedule()
{
    if (!current)
        throw std::logic_error("a timed wait needs a main loop");
    return *current->_schedule;
}

}
