#pragma once

#include "base/String.h"
#include "ui/windows/WindowData.h"

namespace Game {

// The player among his rivals: how far everybody has come, and what each place pays. At the end it leads to
// his prize.
struct TournamentWindowData : WindowData<WindowId::TournamentWindow> {
    String TourneyId;
};
void AddTournamentWindow(ModuleManager& modules);

}
