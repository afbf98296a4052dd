#pragma once

#include "features/tournament/TourneysManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The player among his rivals: how far everybody has come, and what each place pays. At the end it leads to
// his prize.
struct TournamentWindowData : WindowData<WindowId::TournamentWindow> {
    TourneyVisualInfo Tourney;
};
void AddTournamentWindow(ModuleManager& modules);

}
