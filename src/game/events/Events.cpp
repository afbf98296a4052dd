/*
 * Puts the manager of day-long events into the game's context.
 */
#include "game/events/Events.h"

#include "game/events/GameEventsManager.h"

namespace Game {

void InstallEvents(IContext& game)
{
    game.Install<GameEventsManager>();
}

}
