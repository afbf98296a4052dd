#include "game/attack/Attack.h"

#include "game/attack/GameOpponentsManager.h"

namespace Game {

void InstallAttack(IContext& game)
{
    game.Install<GameOpponentsManager>();
}

}
