#pragma once

namespace Game {

class AppStateManager;

// What happens in each state of the application.
void AddStartingStates(AppStateManager& states); // up to the lobby
void AddPlayingStates(AppStateManager& states);
void AddTroubleStates(AppStateManager& states); // and the way back from there

}
