#pragma once

#include "game/experience/SkillsManager.h"
#include "ui/windows/WindowData.h"

namespace Game {

// What one of the player's skills does, and when it gets better.
struct ExperienceProgressDetailPopupData : WindowData<"ExperienceProgressDetailPopup"> {
    Game::Skill Skill;
};
void AddExperienceProgressDetailPopup(ModuleManager& modules);

}
