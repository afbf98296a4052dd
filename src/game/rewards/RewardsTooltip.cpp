/*
 * Fills a tooltip bubble with rewards, after the chest manager has turned them into a preview, and
 * with a line of text that is switched off when there are no words.
 */
#include "game/rewards/RewardsTooltip.h"

#include "game/items/GameChestManager.h"

namespace Game {

using namespace Placement;

void RewardsTooltipView::SetItems(const Rewards& items, std::string_view words)
{
    rewards->SetItems(_chests->Preview(items));
    message->SetText(words);
    SetActive(message, !words.empty());
}

static void BuildRewardsTooltip(Build& b)
{
    TooltipView::BuildBubble(b, [&] {
        b.Text("message", {});
        b.Use<TooltipRewardCellsView>("rewards", Size(540, 420));
    });
    // Lets taps through to what lies under the bubble.
    b.Root()->Get<CanvasGroup>()->blocksTouches = false;
}

void AddRewardsTooltip(Views& views)
{
    views.Add<RewardsTooltipView>(BuildRewardsTooltip);
}

}
