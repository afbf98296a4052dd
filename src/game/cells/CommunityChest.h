#pragma once

namespace Game {

class ModuleManager;

// Lets the van on the board show how much is in it, and open with a tap.
void AddCommunityChest(ModuleManager& modules);

}
