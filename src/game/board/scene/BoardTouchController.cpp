/*
 * Turns raw touches into taps, and taps into events. `OnUpdate` follows a single finger and hands
 * a short, still press to `Tap`, which casts a ray through the camera and raises the event of what
 * it hits. A mediator, registered by `AddBoardTouch`, answers taps on cells with a tooltip.
 */
#include "game/board/scene/BoardTouchController.h"

#include "app/settings/LocalizationManager.h"
#include "base/Time.h"
#include "engine/scene/Collider.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BaseCellView.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/CommunityChestView.h"
#include "game/board/scene/MorvikAdView.h"
#include "game/rewards/FlyRewardsAction.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void BoardTouchController::OnUpdate()
{
    auto touches = Object()->Get<TouchInput>()->Touches();
    // Forgetting the press spoils the tap for good: once the second finger leaves, the first is
    // past `Began` and cannot start another.
    if (touches.size() != 1) {
        _isPressed = false;
        return;
    }

    const Touch& touch = touches.front();
    if (touch.phase == TouchPhase::Began) {
        _start = touch.position;
        _startTime = Time::Now();
        _isPressed = true;
    }
    constexpr float maxWay = 50, maxSeconds = 1;
    // `exchange` clears the press even when the way or the time turns out too long for a tap.
    if (touch.phase == TouchPhase::Ended && std::exchange(_isPressed, false) &&
        distance(_start, touch.position) <= maxWay && Time::Now() - _startTime < maxSeconds)
        Tap(_start);
}

void BoardTouchController::Tap(Vec2 point)
{
    Ref<SceneObject> hit = Raycast(Object()->Get<Camera>()->ScreenRay(point)).object;
    if (!hit)
        return;
    // Comes before the check of `onlyMascot`, since the mascot must answer during a throw, too.
    if (hit->FindAbove<MorvikAdView>())
        return ON_SUPER_REWARD_CLICK.Invoke();
    if (onlyMascot)
        return;
    // The ray may hit a mere part of a cell, so the view is sought among the parents.
    if (auto cell = hit->FindAbove<BaseCellView>())
        ON_CELLVIEW_CLICK.Invoke(cell);
    else if (hit->FindAbove<CommunityChestView>())
        ON_COMMUNITY_CHEST_CLICK.Invoke();
}

// --- What it explains

namespace {

class BoardTouchMediator : public Mediator<BoardTouchController> {
    void Bind() override { _view->ON_CELLVIEW_CLICK.Add(this, &BoardTouchMediator::Explain); }

    void Explain(const Ref<BaseCellView>& cell)
    {
        // The additional view is fetched only from a cell that cannot take another one.
        if (_states->Current() != GameState::Idle || cell->CanAddAdditionalView())
            return;
        const std::string& hint = cell->GetAdditionalView()->hint;
        if (!hint.empty())
            _tooltips->ShowTooltip(
                {.WorldPosition = PlaceOnCanvas(*cell->GetTransform()), .Height = 0.7f}, _texts->Get(hint));
    }

    Inject<GameStateManager> _states{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<LocalizationManager> _texts{this};
};

}

void AddBoardTouch(ModuleManager& modules)
{
    modules.Add<BoardTouchMediator>();
}

}
