#pragma once

namespace Game {

// The first picture. Behind it the game finds out to which release stage it belongs.
void BuildSplashScene();

}
