/*
 * Installs the manager of the shields into the game's context.
 */
#include "game/shields/Shields.h"

#include "game/shields/GameShieldsManager.h"

namespace Game {

void InstallShields(IContext& game)
{
    game.Install<GameShieldsManager>();
}

}
