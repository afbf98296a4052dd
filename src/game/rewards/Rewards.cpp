/*
 * Sets up the rewards: the table of kinds first, then the views, then the windows. Features that
 * add kinds of their own must do so after this call, because `BeginTable` discards the rows that
 * are already there.
 */
#include "game/rewards/Rewards.h"

#include "framework/context/IContext.h"
#include "game/rewards/ChestView.h"
#include "game/rewards/ChooseOneRewardPopup.h"
#include "game/rewards/CollectAction.h"
#include "game/rewards/OpenChestRewardWindow.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardKind.h"
#include "game/rewards/RewardWindow.h"
#include "game/rewards/RewardsTooltip.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallRewards(IContext& game)
{
    RewardKind::BeginTable();
    for (auto add : {AddChestView, AddCollectAnimation, AddRewardCells, AddRewardsTooltip})
        add(Views::Get());
    for (auto add : {AddChooseOneRewardPopup, AddOpenChestRewardWindow, AddRewardWindows})
        add(*game.Get<ModuleManager>());
}

}
