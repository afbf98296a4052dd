/*
 * Fills the table of steps with those for dice and movement, and marks the outcomes that need
 * none.
 */
#include "game/board/playback/BoardSteps.h"

#include "game/board/playback/ThrowSteps.h"
#include "shared/board/EngineBoosters.h"
#include "shared/board/EventPoints.h"
#include "shared/board/Shields.h"
#include "shared/board/SpyHunts.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/PayingCells.h"
#include "shared/board/cells/ShootingGalleryCell.h"

namespace Game {

using namespace Board;

// A skipped outcome gets a kind whose Make is null, so Find() tells it from an unknown one. Add()
// overwrites, so a step added later for such an outcome takes over.
BoardSteps::BoardSteps()
{
    Add<CubesOutputSubAction>();
    Add<MoveOutputSubAction>();

    // These outcomes have no step, because other steps show what has come of them.
    Skip<RandomOutput, DebugOutput, CircleChangedOutput, StartOutput, BusinessOutput, BribeOutput,
        DarkScamOutput, ShootingGalleryTargetsOutput, ShieldStateChangedOutput, SpyHuntStateChangedOutput,
        EventPointsStateChangedOutput, BoosterObjectsStateChangedOutput>();
}

}
