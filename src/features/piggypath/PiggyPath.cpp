#include "features/piggypath/PiggyPath.h"

#include "features/piggypath/PiggyPathWindow.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallPiggyPath(IContext& game)
{
    AddPiggyPathWindows(*game.Get<ModuleManager>());
}

}
