#pragma once

namespace Game {

// Boosters among what the player can win.
void AddBoosterReward();

}
