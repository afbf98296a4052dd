#pragma once

namespace Game {

// Adds boosters to the kinds of rewards.
void AddBoosterReward();

}
