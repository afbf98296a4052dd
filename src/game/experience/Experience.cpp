/*
 * Installs the managers of experience and skills, then adds the level medal, which all three
 * dialogs use in their builders, to the views and the dialogs themselves to the module manager.
 */
#include "game/experience/Experience.h"

#include "game/experience/ExperienceProgressDetailPopup.h"
#include "game/experience/ExperienceProgressWindow.h"
#include "game/experience/ExperienceUpgradePopup.h"
#include "game/experience/LevelMedal.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/experience/SkillsManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallExperience(IContext& game)
{
    game.Install<PlayerExperienceManager>();
    game.Install<SkillsManager>();
    AddLevelMedal(Views::Get());
    for (auto add :
        {AddExperienceUpgradePopup, AddExperienceProgressWindow, AddExperienceProgressDetailPopup})
        add(*game.Get<ModuleManager>());
}

}
