#pragma once

namespace Game {

// Card packs among what the player can win.
void AddPackReward();

}
