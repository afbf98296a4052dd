#pragma once

#include "ui/popups/SystemPopup.h"

namespace Game {

class AppStateManager;
class LocalizationManager;

// Which contents the game has to load.
RECORD(BundleCatalogVersionConfig, Record, (int32_t) Version);

// What the player is told when nothing is saved: because a file can't be read, the device is full, or else
// for this reason.
SystemPopupData NothingIsSaved(const LocalizationManager& texts, const std::string& reason);

// What happens in each state of the application.
void AddStartingStates(AppStateManager& states); // up to the lobby
void AddPlayingStates(AppStateManager& states);
void AddTroubleStates(AppStateManager& states); // and the way back from there

}
