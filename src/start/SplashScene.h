#pragma once

namespace Game {

// Shows the first picture. Meanwhile the game finds out to which release stage it belongs.
void BuildSplashScene();

}
