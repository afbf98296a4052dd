#pragma once

#include "base/Post.h"

namespace Base {

class Schedule;

struct MainLoopOptions {
    bool manual = false; // all clocks move only with the frames' steps, and no thread is started
    // Where a manual wall clock begins: noon of 1 January 2024.
    int64_t wallClockTicks = 638'397'072'000'000'000;
};

// The loop drives posted calls, coroutines and delays, frame by frame. There is one at a time; the thread
// that makes it is the main thread. Its end frees all that still waits, without running any of it.
class MainLoop {
public:
    explicit MainLoop(MainLoopOptions options = {});
    MainLoop(const MainLoop&) = delete;
    ~MainLoop();

    // Runs one frame, for programs without an engine. The seconds count only in manual mode.
    void Step(double seconds = 0);

    // The parts of a frame, for an engine that has steps of its own between them.
    void AdvanceClocks(double seconds);
    void RunPosted(); // with a manual loop the workers' jobs too
    void RunWaits();  // routines and tasks, then delays
    void RunAfterLate();
    void RunEndOfFrame();

    // Real time that passes without a frame. Only manual clocks must be told.
    void Sleep(double seconds);

    // Without a loop every thread counts as the main one.
    static bool IsMainThread();

private:
    friend class Timer;
    friend class TaskState;
    friend struct Workers;

    static Schedule& GetSchedule();
    static bool IsClosing();
    static bool HasWorkers();

    std::unique_ptr<Schedule> _schedule;
};

}
