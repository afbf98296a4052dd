#pragma once

namespace Game {

class ModuleManager;

// Lets the animals that have moved in last stand in the park on the board.
void AddNeighbours(ModuleManager& modules);

}
