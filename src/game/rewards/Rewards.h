#pragma once

#include "framework/context/IContext.h"

namespace Game {

// How the player gets what was won. Four classes have similar names:
//
// - `RewardWindow` hands over rewards in a window of its own.
// - `RewardPopup`, in `game/attack`, tells what an attack or a bank heist has won. The board pays it.
// - `CollectRewardAction` hands over the rewards in the cells of a window that is open.
// - `CollectAction` shows how something that the board has paid flies to its counter. It pays nothing.
void InstallRewards(IContext& game);

}
