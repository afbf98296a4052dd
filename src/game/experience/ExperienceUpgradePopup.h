#pragma once

#include "game/items/Reward.h"
#include "shared/profile/Experience.h"
#include "ui/windows/WindowData.h"

namespace Game {

using ExperienceLevel = Profile::ProfileExperienceItemDto;

// Celebrates a level that the player has just reached, and hands over what it pays.
struct ExperienceUpgradePopupData : GameWindowData<"ExperienceUpgradePopup"> {
    ExperienceLevel Level;
    Rewards Items;
};
void AddExperienceUpgradePopup(ModuleManager& modules);

}
