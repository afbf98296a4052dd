/*
 * Installs the manager that decides when to ask for an opinion, then adds the rating and settings
 * windows.
 */
#include "game/settings/Settings.h"

#include "game/settings/RateUsManager.h"
#include "game/settings/RateUsWindow.h"
#include "game/settings/SettingsWindow.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallSettings(IContext& game)
{
    game.Install<RateUsManager>();
    for (auto add : {AddRateUsWindows, AddSettingsWindow})
        add(*game.Get<ModuleManager>());
}

}
