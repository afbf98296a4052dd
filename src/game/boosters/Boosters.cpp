#include "game/boosters/Boosters.h"

#include "game/board/playback/BoardSteps.h"
#include "game/boosters/BoosterPill.h"
#include "game/boosters/BoosterReward.h"
#include "game/boosters/BoosterSteps.h"
#include "game/boosters/EventBoosterAnnouncePopup.h"
#include "game/boosters/FreeThrowsManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallBoosters(IContext& game)
{
    game.Install<FreeThrowsManager>();
    AddBoosterReward();
    for (auto add : {AddBoosterPill, AddEventBoosterAnnouncePopup})
        add(*game.Get<ModuleManager>());
    game.Get<BoardSteps>()->Add<BoosterObjectUnlimitedDicesCollectSubAction>();
}

}
