#include "game/rewards/Rewards.h"

#include "framework/context/IContext.h"
#include "game/rewards/CollectAction.h"
#include "game/rewards/RewardPopup.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallRewards(IContext& game)
{
    AddCollectAnimation(Views::Get());
    AddRewardPopup(*game.Get<ModuleManager>());
}

}
