#include "devtools/DeveloperTools.h"

#include "devtools/cheats/CheatManager.h"
#include "devtools/cheats/CheatPanel.h"
#include "devtools/console/ConsoleActivator.h"
#include "devtools/console/ConsoleWindow.h"
#include "engine/platform/App.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

// Calls what the part's file in `cheats/` ends with, so that a part is one file and one line here.
#define PART(Name)                                                                                           \
    [](IContext& game) {                                                                                     \
        void Install##Name##Cheats(IContext& game);                                                          \
        Install##Name##Cheats(game);                                                                         \
    }

static constexpr void (*parts[])(IContext& game) = {
    PART(Tutorial), // comes first, so that its rows lie above what a tutorial says
    PART(Player),
    PART(Game),
    PART(Config),
    PART(Window),
    PART(Service),

    // Features
    PART(Analytics),
    PART(Cards),
    PART(Challenges),
    PART(Friends),
    PART(Gifts),
    PART(Journal),
    PART(PiggyPath),
    PART(StampClub),
    PART(Thimbles),
    PART(Tournament),
};

void InstallDeveloperTools(IContext& game)
{
    if (App::Build().stage == ReleaseStage::Production)
        return;
    game.Install<CheatManager>();
    for (auto install : parts)
        install(game);
    AddCheatPanel(*game.Get<ModuleManager>());

    AddConsole(Views::Get());
    game.Install<ConsoleActivator>();
}

}
