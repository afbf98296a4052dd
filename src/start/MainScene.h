#pragma once

namespace Game {

// The whole game.
void BuildMainScene();

}
