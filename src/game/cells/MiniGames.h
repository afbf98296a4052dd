#pragma once

namespace Game {

class ModuleManager;

// The windows of the games that cells begin.
void AddMiniGames(ModuleManager& modules);

}
