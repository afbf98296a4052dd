/*
 * Shows one step of a path as ahead, reached or passed, and builds its two looks. Both share the
 * tile and name their parts alike, so Show works on either, whichever kind of reward cells lies
 * inside.
 */
#include "game/rewards/PathStep.h"

#include "engine/assets/Build.h"

namespace Game {

using namespace Placement;

void PathStepView::Show(PathStepState state, const Rewards& items, std::string_view words)
{
    bool isReached = state == PathStepState::Reached, isPassed = state == PathStepState::Passed;
    SetActive(rays, isReached);
    SetActive(tick, isPassed);
    // Kept once, before the first change: if it were read again after a reached step, it would be
    // amber.
    if (!_tileColor)
        _tileColor = tile->GetColor();
    tile->SetColor(isReached ? Theme::amber : *_tileColor);
    // Fades the rewards alone; the tick lies outside this group and keeps its strength.
    content->SetAlpha(isPassed ? 0.35f : 1);
    rewards->SetItems(items);
    label->SetText(words);
}

static void BuildTile(Build& b, const Build::Children& rewards)
{
    b.Rays("rays", Centre(0, 26).Sized(360, 360), Theme::light);
    b.Panel("tile", Top(0).Sized(204, 200), {.color = Colors::white, .corners = 60, .edge = 14, .shadow = 8},
        [&] {
            b.Group("content", Centre(0, 10).Sized(180, 170), rewards);
            b.Image("tick", Centre(56, -50).Sized(76, 76), "icon_check");
        });
}

void PathStepView::Build(Engine::Build& b)
{
    BuildTile(b, [&] { b.Use<PaperRewardCellsView>("rewards", Size(180, 170)); });
    b.Panel("sign", Bottom(10).Sized(150, 56), {.color = Theme::azure, .corners = 28},
        [&] { b.Caption("label", Stretch(12, 4, 12, 4), 40); });
}

void PathStepView::BuildFloor(Engine::Build& b)
{
    BuildTile(b, [&] { b.Use<RewardLineView>("rewards", Centre(0, 6).Sized(170, 140)); });
    b.Medal("sign", Bottom(0).Sized(84, 84), [&] { b.Caption("label", Fill(), 46); });
}

}
