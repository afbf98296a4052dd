#pragma once

#include "game/items/Reward.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Hands over what the player has won:
//
//     _windows->ShowChain(RewardWindowData{.Items = _items->Owe(won)});
//
// The same window comes in several kinds, which configurations and analytics tell apart.
template <WindowName name> struct AnyRewardWindowData : GameWindowData<name> {
    Rewards Items;
    std::string Picture = "icon_reward";
    std::string Frame;                                   // of the picture: see `PictureFrame.h`
    std::string Title = "REWARD_WINDOW_CONGRATULATIONS"; // keys
    std::string Description;
};
using RewardWindowData = AnyRewardWindowData<"RewardWindow">;
using RewardCheckpointsEventWindowData = AnyRewardWindowData<"RewardCheckpointsEventWindow">;
using RewardMapPopupData = AnyRewardWindowData<"RewardMapPopup">;
using RewardVariationsPopupData = AnyRewardWindowData<"RewardVariationsPopup">;

void AddRewardWindows(ModuleManager& modules);

}
