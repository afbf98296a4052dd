/*
 * Runs jobs on a few threads that share one queue, or posts them to the main loop when that has no
 * workers. Threads start with the first job and sleep in Take until there is work or a stop. Stop
 * must not be called from a job, since a thread can't join itself.
 */
#include "base/Workers.h"

#include "base/Console.h"
#include "base/MainLoop.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Base {

namespace {

class Pool {
public:
    void Add(std::unique_ptr<Job> job)
    {
        std::lock_guard lock(_mutex);
        if (_isStopping)
            return;
        if (_threads.empty()) {
            // An unknown count is reported as 0 and gives 2 threads; 8 cores give 4.
            for (unsigned i = std::clamp(std::thread::hardware_concurrency(), 2u, 4u); i > 0; --i)
                _threads.emplace_back([this] { Work(); });
        }
        _jobs.push_back(std::move(job));
        _changed.notify_one();
    }

    void Stop()
    {
        std::deque<std::unique_ptr<Job>> dropped;
        std::vector<std::thread> threads;
        {
            std::lock_guard lock(_mutex);
            _isStopping = true;
            dropped.swap(_jobs);
            threads.swap(_threads);
        }
        // Waking, joining and dropping jobs happen without the lock: Take needs it to see the
        // flag, and a job's destructor may call Add.
        _changed.notify_all();
        for (std::thread& thread : threads)
            thread.join();
        dropped.clear();

        std::lock_guard lock(_mutex);
        // Reset only after the joins, or a thread could miss the stop and sleep on. The next Add
        // starts new threads.
        _isStopping = false;
    }

private:
    void Work()
    {
        while (auto job = Take()) {
            try {
                job->Run();
            } catch (...) {
                Console::CaughtException("worker");
            }
        }
    }

    std::unique_ptr<Job> Take()
    {
        std::unique_lock lock(_mutex);
        _changed.wait(lock, [&] { return _isStopping || !_jobs.empty(); });
        if (_isStopping)
            return nullptr;
        auto job = std::move(_jobs.front());
        _jobs.pop_front();
        return job;
    }

    std::mutex _mutex;
    std::condition_variable _changed;
    std::deque<std::unique_ptr<Job>> _jobs;
    std::vector<std::thread> _threads;
    bool _isStopping = false;
};

Pool& Threads()
{
    // Never destroyed, because destroying a thread that wasn't joined ends the program.
    static auto& pool = *new Pool;
    return pool;
}

}

void Workers::Start(std::unique_ptr<Job> job)
{
    if (MainLoop::HasWorkers())
        Threads().Add(std::move(job));
    else
        Post(std::move(job));
}

void Workers::Stop()
{
    Threads().Stop();
}

bool ThreadSwitch::await_ready() const
{
    return _toMain == MainLoop::IsMainThread();
}

}
