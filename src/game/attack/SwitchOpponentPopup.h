#pragma once

#include "game/attack/GameAttackManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Whom else the player may attack.
struct SwitchOpponentPopupData : WindowData<WindowId::SwitchOpponentPopup> {
    std::optional<OtherOpponent> Chosen; // the answer
};
void AddSwitchOpponentPopup(ModuleManager& modules);

}
