#pragma once

#include "base/Namespaces.h"

namespace Base {

// The program's clocks, readable from any thread. Those of the game stand still within a frame.
class Time {
public:
    // Game time in seconds: scaled, and after a long hitch in real time no more than a third per frame.
    static float Delta();
    static double Now();
    static float Scale();
    static void SetScale(float scale);

    // Seconds that really passed: in the last frame, and since the main loop was made.
    static float UnscaledDelta();
    static double RealSinceStart();

    static int64_t Frame();

    // Milliseconds of a clock that never jumps but wraps around.
    static int32_t UptimeMs();

    // 100 ns since year 1, UTC, unless a manual main loop stands in for it. The program reads the system's
    // clock once. From then on time passes as it really does, also while the device sleeps, and whatever the
    // clock is set to.
    static int64_t WallClockTicks();

private:
    friend class MainLoop;
    friend class Schedule;
    static void Begin(bool isManual, int64_t wallClockTicks);
    static void Advance(double seconds);
    static void Sleep(double seconds);
    static void End();
    static double RealAtFrame(); // stands still within a frame
};

}
