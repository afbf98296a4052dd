#pragma once

#include "game/attack/GameAttackManager.h"
#include "game/board/ThrowBet.h"
#include "game/city/GameCityManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

class CityScene;

// An attack on the city that GameAttackManager has found. The window lies in front of the city's scene.
struct AttackWindowData : GameWindowData<"AttackWindow"> {
    static constexpr WindowTraits Traits{.KeepsNewsAway = true};

    Ref<CityScene> Scene;
    std::vector<CityItemInfo> Items;
    ThrowBet Bet;

    // The answer:
    std::optional<OtherOpponent> Wanted; // set if the player chose another opponent and threw nothing
    Rewards Won;                         // what was won beyond the smallest reward
};
void AddAttackWindow(ModuleManager& modules);

// Lets the player choose another opponent. The friends feature installs this popup.
struct SwitchOpponentPopupData : WindowData<"SwitchOpponentPopup"> {
    std::optional<OtherOpponent> Chosen; // the answer
};

}
