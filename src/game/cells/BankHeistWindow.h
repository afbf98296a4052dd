#pragma once

#include "game/board/ThrowBet.h"
#include "shared/board/CellDto.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A bank heist as the rules have played it. The window only shows it; others credit what it brings.
struct BankHeistWindowData : GameWindowData<"BankHeistWindow"> {
    static constexpr WindowTraits Traits{.KeepsNewsAway = true};

    List<String> ResultKeys;                    // what is in each bag, in the order of opening
    Map<String, ItemDefinitionList> RewardsAll; // what each kind of bag wins, multiplied already
    String RewardKey;
    Board::DarkScamBankHeistDto BankHeist; // how many bags there are of each kind
    ThrowBet Bet;

    // The owner of the bank. Without a name it belongs to nobody.
    std::string PlayerName, PlayerAvatar;
    int64_t UserId = 0;
};
void AddBankHeistWindow(ModuleManager& modules);

}
