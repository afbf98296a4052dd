#pragma once

namespace Game {

class ModuleManager;

// Shows on the lobby's panel how far the player has come.
void AddCheckPointsPanel(ModuleManager& modules);

}
