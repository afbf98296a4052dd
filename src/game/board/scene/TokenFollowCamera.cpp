#include "game/board/scene/TokenFollowCamera.h"

#include "base/Numbers.h"
#include "base/Time.h"
#include "engine/scene/SceneObject.h"
#include "game/board/scene/BoardHelper.h"

namespace Game {

using namespace BoardHelper;

static float ProgressOf(int32_t cell)
{
    return float(cell) / (boardSize - 1);
}

// The path has two curves: by the left side to the far corner, and back by the right one. They keep to the
// cells' inner edge, so that more of the board is seen than of what lies around it.
static Vec3 PointAt(float progress)
{
    constexpr Vec3 path[] = {{0, 0, -3.2f}, {-3.9f, 0, -1.7f}, {-3.9f, 0, 1.7f}, {0, 0, 3.2f},
        {3.9f, 0, 1.7f}, {3.9f, 0, -1.7f}, {0, 0, -3.2f}};
    if (progress > 1)
        progress -= 1;
    bool isOnRight = progress > 0.5f;
    const Vec3* curve = path + (isOnRight ? 3 : 0);
    float t = 2 * progress - (isOnRight ? 1.f : 0.f), left = 1 - t;
    return left * left * left * curve[0] + 3 * left * left * t * curve[1] + 3 * left * t * t * curve[2] +
           t * t * t * curve[3];
}

Vec3 TokenFollowCamera::PointOf(int32_t cell)
{
    return PointAt(ProgressOf(GetNextCellId(cell)));
}

void TokenFollowCamera::MoveCamera(int32_t fromCell, int32_t toCell, float seconds)
{
    _start = ProgressOf(GetNextCellId(fromCell));
    float end = ProgressOf(GetNextCellId(toCell));
    _way = end - _start + (end < _start ? 1.f : 0.f);
    _startTime = Time::Now();
    _seconds = seconds;
    _isMoving = true;
}

void TokenFollowCamera::OnLateUpdate()
{
    if (!_isMoving)
        return;
    float time = _seconds > 0 ? Clamp01(float(Time::Now() - _startTime) / _seconds) : 1;
    _isMoving = time < 1;
    auto camera = Object()->Get<TouchCamera>();
    camera->Show(PointAt(_start + time * _way), camera->Zoom());
    camera->RecomputeBoundaries();
}

}
