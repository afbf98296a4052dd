#pragma once

#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

enum class RewardPopupType { AttackSuccessful, AttackBlocked, BankHeist };

// What the player has won from another one.
struct RewardPopupData : GameWindowData<WindowId::RewardPopup> {
    ItemDefinitionList Items; // multiplied already
    RewardPopupType RewardType = RewardPopupType::AttackSuccessful;
    std::string PlayerName; // of the other one

    // Shown one after the other, as far as they are above 1.
    float BonusMultiplier = 1;
    int32_t Multiplier = 1;
    bool IsMaxMultiplier = false;
};
void AddRewardPopup(ModuleManager& modules);

}
