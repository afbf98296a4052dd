/*
 * Hooks boosters into the game: the manager of free throws, the reward kind and the step that uses
 * that manager.
 */
#include "game/boosters/Boosters.h"

#include "game/board/playback/BoardSteps.h"
#include "game/boosters/BoosterReward.h"
#include "game/boosters/BoosterSteps.h"
#include "game/boosters/FreeThrowsManager.h"

namespace Game {

void InstallBoosters(IContext& game)
{
    game.Install<FreeThrowsManager>();
    AddBoosterReward();
    game.Get<BoardSteps>()->Add<BoosterObjectUnlimitedDicesCollectSubAction>();
}

}
