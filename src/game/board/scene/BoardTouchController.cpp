#include "game/board/scene/BoardTouchController.h"

#include "base/Time.h"
#include "engine/scene/Collider.h"
#include "game/board/scene/BaseCellView.h"
#include "game/cells/CommunityChestView.h"

namespace Game {

void BoardTouchController::OnUpdate()
{
    auto touches = Object()->Get<TouchInput>()->Touches();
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
    if (touch.phase == TouchPhase::Ended && std::exchange(_isPressed, false) &&
        distance(_start, touch.position) <= maxWay && Time::Now() - _startTime < maxSeconds)
        Tap(_start);
}

void BoardTouchController::Tap(Vec2 point)
{
    Ref<SceneObject> hit = Raycast(Object()->Get<Camera>()->ScreenRay(point)).object;
    if (!hit)
        return;
    if (auto cell = hit->FindAbove<BaseCellView>())
        ON_CELLVIEW_CLICK.Invoke(cell);
    else if (hit->FindAbove<CommunityChestView>())
        ON_COMMUNITY_CHEST_CLICK.Invoke();
}

}
