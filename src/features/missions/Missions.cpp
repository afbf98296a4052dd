/*
 * Adds the daily tasks to the game: their manager, the analytics, the window and the lobby button
 * that opens it. The button uses the same badge and feature types as GameMissionsManager, so both
 * speak of the same tasks.
 */
#include "features/missions/Missions.h"

#include "features/missions/DailyQuestsWindow.h"
#include "features/missions/GameMissionsManager.h"
#include "game/lobby/LobbyMenus.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallMissions(IContext& game)
{
    game.Install<GameMissionsManager>();
    InstallMissionsAnalytics(game);
    AddDailyQuestsWindow(*game.Get<ModuleManager>());
    game.Get<LobbyMenus>()->Add(LobbyMenuButton{.Place = 10,
        .Picture = "icon_task",
        .Caption = "LOBBY_TASKS",
        .Click = "LobbyDailyTasks",
        .Window = DailyQuestsWindowData::Id(),
        .News = BubbleNotificationType::DailyQuests,
        .Feature = FeatureType::DailyTasks,
        .After = TutorialType::Police,
        .Link = UILinkKey::GameMenu_TasksButton});
}

}
