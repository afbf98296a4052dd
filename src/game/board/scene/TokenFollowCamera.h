#pragma once

#include "engine/scene/TouchCamera.h"

namespace Game {

// Leads the camera along a path around the board, on which each cell has its point.
class TokenFollowCamera : public Component {
public:
    using Needs = FocusHelper;

    // Both this and `MoveCamera` look one cell ahead.
    static Vec3 PointOf(int32_t cell);
    void MoveCamera(int32_t fromCell, int32_t toCell, float seconds);

    void OnLateUpdate() override;

private:
    double _startTime = 0;
    float _seconds = 0;
    float _start = 0, _way = 0; // as parts of the whole path
    bool _isMoving = false;
};

}
