#include "game/checkpoints/CheckPoints.h"

#include "game/board/playback/BoardSteps.h"
#include "game/checkpoints/CheckPointSteps.h"
#include "game/checkpoints/CheckPointsPanel.h"
#include "game/checkpoints/CheckpointsEventInfoPopup.h"
#include "game/checkpoints/CheckpointsEventWindow.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallCheckPoints(IContext& game)
{
    game.Install<GameCheckPointsManager>();
    for (auto add : {AddCheckPointsPanel, AddCheckpointsEventInfoPopup, AddCheckpointsEventWindow})
        add(*game.Get<ModuleManager>());
    game.Get<BoardSteps>()->Add<EventPointsCollectOutputSubAction>();
}

}
