/*
 * Opens the popup by the tourney's id alone; its mediator finds the rest.
 */
#pragma once

#include "base/String.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Explains what brings points.
struct TournamentInfoPopupData : WindowData<"TournamentInfoPopup"> {
    String TourneyId;
};
void AddTournamentInfoPopup(ModuleManager& modules);

}
