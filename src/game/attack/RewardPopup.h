#pragma once

#include "game/board/ThrowBet.h"
#include "shared/Items.h"
#include "ui/windows/WindowData.h"

namespace Game {

enum class RewardPopupType { AttackSuccessful, AttackBlocked, BankHeist };

// Tells what an attack or a bank heist has won. The board pays it, not this popup.
struct RewardPopupData : GameWindowData<"RewardPopup"> {
    ItemDefinitionList Items; // multiplied already
    RewardPopupType RewardType = RewardPopupType::AttackSuccessful;

    // The opponent.
    std::string PlayerName, PlayerAvatar;
    int64_t UserId = 0;

    // Factors above 1 are shown one after the other.
    float BonusMultiplier = 1;
    ThrowBet Bet;
};
void AddRewardPopup(ModuleManager& modules);

}
