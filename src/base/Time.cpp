/*
 * Keeps the clocks as atomics that Advance moves on once per frame and the getters read. Begin
 * resets them and chooses the mode: a manual clock moves only by the seconds given to Advance and
 * Sleep, the other follows the system's steady clock. Each value is atomic by itself, but the set
 * does not change as one.
 */
#include "base/Time.h"

#include <atomic>
#include <chrono>
#include <ctime>

namespace Base {

static constexpr double longestFrame = 1 / 3.0; // in game time
static constexpr double ticksPerSecond = 1e7;
static constexpr int64_t ticksBefore1970 = 621'355'968'000'000'000;

namespace {

struct Clocks {
    std::atomic<bool> isManual{false};
    std::atomic<int64_t> wallClockStart{0};
    std::atomic<int64_t> frame{0};
    std::atomic<float> scale{1};
    std::atomic<double> delta{0}, now{0}, unscaledDelta{0};
    std::atomic<double> real{0};        // as the frame began
    std::atomic<double> systemStart{0}; // what the system's clock read when the loop was made
};

Clocks clocks;

double SystemSeconds()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

int64_t ReadTicks(clockid_t clock)
{
    timespec time{};
    clock_gettime(clock, &time);
    return int64_t(time.tv_sec) * int64_t(ticksPerSecond) + time.tv_nsec / 100;
}

}

float Time::Delta()
{
    return static_cast<float>(clocks.delta);
}
double Time::Now()
{
    return clocks.now;
}
float Time::Scale()
{
    return clocks.scale;
}
void Time::SetScale(float scale)
{
    clocks.scale = scale;
}
float Time::UnscaledDelta()
{
    return static_cast<float>(clocks.unscaledDelta);
}
int64_t Time::Frame()
{
    return clocks.frame;
}

double Time::RealAtFrame()
{
    return clocks.real;
}

double Time::RealSinceStart()
{
    return clocks.isManual ? clocks.real.load() : SystemSeconds() - clocks.systemStart;
}

int32_t Time::UptimeMs()
{
    double seconds = clocks.isManual ? clocks.real.load() : SystemSeconds();
    // The detour over 64 bits makes the value wrap: 2'147'483'648 ms, after almost 25 days,
    // becomes the smallest int32_t.
    return static_cast<int32_t>(static_cast<int64_t>(seconds * 1000));
}

int64_t Time::WallClockTicks()
{
    if (clocks.isManual)
        return clocks.wallClockStart + static_cast<int64_t>(clocks.real * ticksPerSecond);

    // The wall clock's reading at boot, worked out at the first call that gets here and kept from
    // then on, even across Begin and End.
    static const int64_t boot = ticksBefore1970 + ReadTicks(CLOCK_REALTIME) - ReadTicks(CLOCK_BOOTTIME);
    return boot + ReadTicks(CLOCK_BOOTTIME);
}

void Time::Begin(bool isManual, int64_t wallClockTicks)
{
    // Must come first, because it clears the mode that is set below.
    End();
    clocks.wallClockStart = wallClockTicks;
    clocks.systemStart = SystemSeconds();
    clocks.isManual = isManual;
}

void Time::Advance(double seconds)
{
    double real = clocks.isManual ? clocks.real + seconds : RealSinceStart();
    double passed = real - clocks.real;
    // The limit applies before the scale: a hitch of 2 s at scale 0.5 adds a sixth of a second to
    // game time, while the unscaled delta is 2.
    double counted = clocks.isManual ? passed : std::min(passed, longestFrame);
    clocks.real = real;
    clocks.unscaledDelta = passed;
    clocks.delta = counted * clocks.scale;
    clocks.now = clocks.now + clocks.delta;
    ++clocks.frame;
}

void Time::Sleep(double seconds)
{
    // Moves real time alone. The next Advance counts only its own seconds, so what was slept
    // enters no delta.
    if (clocks.isManual)
        clocks.real = clocks.real + seconds;
}

void Time::End()
{
    clocks.isManual = false;
    clocks.frame = 0;
    clocks.scale = 1;
    for (auto* clock : {&clocks.delta, &clocks.now, &clocks.unscaledDelta, &clocks.real})
        *clock = 0;
}

}
