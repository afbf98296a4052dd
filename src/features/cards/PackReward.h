#pragma once

namespace Game {

// Adds card packs to the kinds of rewards.
void AddPackReward();

}
