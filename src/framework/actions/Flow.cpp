/*
 * Runs the action's work as a routine: success at once if it never waits, otherwise its end calls
 * Complete.
 */
#include "framework/actions/Flow.h"

namespace ZandorraSDK {

bool Flow::Do()
{
    RoutineHandle routine = Start(Run());
    if (routine.State() == RoutineState::Done)
        return true;
    if (!IsComplete()) // it may have called everything off
        routine.OnEnd(this, [this, routine] { Complete(routine.State() == RoutineState::Done); });
    return false;
}

}
