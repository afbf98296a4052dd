/*
 * Declares the function that registers this popup with a ModuleManager.
 */
#pragma once

#include "game/attack/AttackWindow.h"

namespace Game {

void AddSwitchOpponentPopup(ModuleManager& modules);

}
