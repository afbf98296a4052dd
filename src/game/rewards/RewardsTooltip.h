#pragma once

#include "game/rewards/RewardCells.h"
#include "ui/core/TooltipView.h"

namespace Game {

class GameChestManager;

// A tooltip that shows what something will pay. Nobody can tap a chest there, so it shows what can be in it:
//
//     if (auto tooltip = _tooltips->ShowTooltip<RewardsTooltipView>({.Target = _view->safe->Object()}))
//         tooltip->SetItems(_items->ToRewards(safe.Rewards), _texts->Get("SAFE_OPENS_AT_HUNDRED"));
class RewardsTooltipView : public TooltipView, public Injectable {
public:
    SLOT(Text, message);
    SLOT(RewardCellsView, rewards);

    void SetItems(const Rewards& items, std::string_view words = {});

private:
    Inject<GameChestManager> _chests{this};
};

void AddRewardsTooltip(Views& views);

}
