#pragma once

#include "game/attack/GameAttackManager.h"
#include "game/board/ThrowBet.h"
#include "game/city/GameCityManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

class CityScene;

// An attack on the city that GameAttackManager has found. The window lies before its scene.
struct AttackWindowData : GameWindowData<WindowId::AttackWindow> {
    static constexpr WindowTraits Traits{.KeepsNewsAway = true};

    Ref<CityScene> Scene;
    std::vector<CityItemInfo> Items;
    ThrowBet Bet;

    // How it has ended.
    std::optional<OtherOpponent> Wanted; // nothing was thrown, since the player would rather attack him
    Rewards Won;                         // beyond the smallest reward
};
void AddAttackWindow(ModuleManager& modules);

// Whom else the player may attack. It comes with the player's friends.
struct SwitchOpponentPopupData : WindowData<WindowId::SwitchOpponentPopup> {
    std::optional<OtherOpponent> Chosen; // the answer
};

}
