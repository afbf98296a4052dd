/*
 * Joins the spy hunt to the game by installing its manager, its tooltip view and the step that
 * plays back a caught spy.
 */
#include "game/spies/Spies.h"

#include "engine/assets/Views.h"
#include "game/board/playback/BoardSteps.h"
#include "game/spies/GameSpyHuntManager.h"
#include "game/spies/SpySteps.h"
#include "game/spies/SpyTooltip.h"

namespace Game {

void InstallSpies(IContext& game)
{
    game.Install<GameSpyHuntManager>();
    AddSpyTooltip(Views::Get());
    game.Get<BoardSteps>()->Add<SpyHuntCollectOutputSubAction>();
}

}
