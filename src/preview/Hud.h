#pragma once

namespace Game {
class ModuleManager;
}

namespace Preview {

// The view "Hud": counters and buttons around the board.
void AddHud(Game::ModuleManager& modules);

}
