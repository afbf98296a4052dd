#pragma once

#include "features/tournament/TourneysManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The player among the rivals: how many points everybody has, and what each place pays. After the end it
// leads to the prize.
struct TournamentWindowData : WindowData<"TournamentWindow"> {
    TourneyVisualInfo Tourney;
};
void AddTournamentWindow(ModuleManager& modules);

}
