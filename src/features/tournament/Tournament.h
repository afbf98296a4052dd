#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Races against other players.
void InstallTournament(IContext& game);

// `InstallTournament` calls:
void InstallTourneyAnalytics(IContext& game);

}
