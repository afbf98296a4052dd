#pragma once

#include "game/board/ThrowBet.h"
#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

enum class RewardPopupType { AttackSuccessful, AttackBlocked, BankHeist };

// What the player has won from another one.
struct RewardPopupData : GameWindowData<WindowId::RewardPopup> {
    ItemDefinitionList Items; // multiplied already
    RewardPopupType RewardType = RewardPopupType::AttackSuccessful;

    // The other one.
    std::string PlayerName, PlayerAvatar;
    int64_t UserId = 0;

    // Shown one after the other, as far as they are above 1.
    float BonusMultiplier = 1;
    ThrowBet Bet;
};
void AddRewardPopup(ModuleManager& modules);

}
