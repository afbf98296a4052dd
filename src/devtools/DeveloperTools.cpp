#include "devtools/DeveloperTools.h"

#include "devtools/cheats/CheatManager.h"
#include "devtools/cheats/CheatPanel.h"
#include "devtools/cheats/GameCheats.h"
#include "devtools/cheats/PlayerCheats.h"
#include "devtools/cheats/TourneyCheats.h"
#include "devtools/cheats/WindowCheats.h"
#include "devtools/console/ConsoleActivator.h"
#include "devtools/console/ConsoleWindow.h"
#include "engine/platform/App.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallDeveloperTools(IContext& game)
{
    if (App::Build().stage == ReleaseStage::Production)
        return;
    game.Install<PlayerCheats>();
    game.Install<GameCheats>();
    game.Install<TourneyCheats>();
    game.Install<WindowCheats>();
    game.Install<CheatManager>();
    AddCheatPanel(*game.Get<ModuleManager>());

    AddConsole(Views::Get());
    game.Install<ConsoleActivator>();
}

}
