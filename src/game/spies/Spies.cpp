#include "game/spies/Spies.h"

#include "engine/assets/Views.h"
#include "game/spies/GameSpyHuntManager.h"
#include "game/spies/SpyTooltip.h"

namespace Game {

void InstallSpies(IContext& game)
{
    game.Install<GameSpyHuntManager>();
    AddSpyTooltip(Views::Get());
}

}
