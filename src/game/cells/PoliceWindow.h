#pragma once

#include "base/List.h"
#include "game/board/ThrowBet.h"
#include "ui/windows/WindowData.h"

namespace Game {

// A few throws to get away from the police, as the rules have played them. The window only shows them; others
// credit the reward or take the fine.
struct PoliceWindowData : GameWindowData<"PoliceWindow"> {
    static constexpr WindowTraits Traits{.Music = "mus_police"};

    ThrowBet Bet;
    int64_t Penalty = 0;
    int32_t ThrowCount = 0;
    List<bool> Result;       // for each throw whether the player escapes with it
    int32_t DiceReward = 0;  // multiplied already
    bool HasBooster = false; // a ticket, which lets the player escape after a bad throw
};
void AddPoliceWindow(ModuleManager& modules);

}
