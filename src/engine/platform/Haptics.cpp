/*
 * Each kind of vibration becomes one log line and adds one to a shared counter; the vibrator flag
 * is handed out by reference and has no effect on the calls.
 */
#include "engine/platform/Haptics.h"

#include "base/Console.h"

namespace Engine::Haptics {

static int32_t callCount = 0;
static bool hasVibrator = false;

static void Note(std::string_view call)
{
    ++callCount;
    Console::Log(call, "haptics");
}

bool& HasVibrator()
{
    return hasVibrator;
}

void Vibrate(int32_t milliseconds)
{
    Note(fmt::format("vibrate for {} ms", milliseconds));
}

void Pop()
{
    Note("pop");
}

void Peek()
{
    Note("peek");
}

void Nope()
{
    Note("nope");
}

int32_t CallCount()
{
    return callCount;
}

void Reset()
{
    callCount = 0;
    hasVibrator = false;
}

}
