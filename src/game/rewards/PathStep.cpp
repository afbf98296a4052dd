#include "game/rewards/PathStep.h"

#include "engine/assets/Build.h"

namespace Game {

using namespace Placement;

void PathStepView::Show(PathStepState state, const Rewards& items, std::string_view words)
{
    bool isReached = state == PathStepState::Reached, isPassed = state == PathStepState::Passed;
    SetActive(rays, isReached);
    SetActive(tick, isPassed);
    if (!_tileColor)
        _tileColor = tile->GetColor();
    tile->SetColor(isReached ? Theme::amber : *_tileColor);
    content->SetAlpha(isPassed ? 0.35f : 1);
    rewards->SetItems(items);
    label->SetText(words);
}

void PathStepView::Build(Engine::Build& b)
{
    b.Rays("rays", Centre(0, 26).Sized(360, 360), Theme::light);
    b.Panel("tile", Top(0).Sized(204, 200), {.color = Colors::white, .corners = 60, .edge = 14, .shadow = 8},
        [&] {
            b.Group("content", Centre(0, 10).Sized(180, 170),
                [&] { b.Use<PaperRewardCellsView>("rewards", Size(180, 170)); });
            b.Image("tick", Centre(56, -50).Sized(76, 76), "icon_check");
        });
    b.Panel("sign", Bottom(10).Sized(150, 56), {.color = Theme::azure, .corners = 28},
        [&] { b.Caption("label", Stretch(12, 4, 12, 4), 40); });
}

}
