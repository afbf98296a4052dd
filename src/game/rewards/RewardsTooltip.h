#pragma once

#include "game/rewards/RewardCells.h"
#include "ui/core/TooltipView.h"

namespace Game {

// A tooltip that shows what something will pay:
//
//     if (auto tooltip = _tooltips->ShowTooltip<RewardsTooltipView>({.Target = _view->safe->Object()}))
//         tooltip->SetItems(_chests->Preview(safe.Rewards), _texts->Get("SAFE_OPENS_AT_HUNDRED"));
class RewardsTooltipView : public TooltipView {
public:
    SLOT(Text, message);
    SLOT(RewardCellsView, rewards);

    void SetItems(const Rewards& items, std::string_view words = {});
};

void AddRewardsTooltip(Views& views);

}
