#include "features/missions/Missions.h"

#include "features/missions/DailyQuestsWindow.h"
#include "features/missions/GameMissionsManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallMissions(IContext& game)
{
    game.Install<GameMissionsManager>();
    InstallMissionsAnalytics(game);
    AddDailyQuestsWindow(*game.Get<ModuleManager>());
}

}
