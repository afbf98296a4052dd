#pragma once

#include "engine/scene/TouchCamera.h"
#include "framework/actions/Flow.h"

namespace Game {

class BoardView;
class GameBoardManager;
class GameCameraManager;

// Glides from the whole board to the token.
class FocusBoardAction : public Flow {
    Routine Run() override;

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
};

// Shows the whole board while a light goes round it, then glides to the token. No feature uses it; it is
// meant for a player who comes back from the city for the first time.
class FirstMetaExitVFXAction : public Flow {
    Routine Run() override;

    Inject<BoardView> _boardView{this};
    Inject<GameCameraManager> _camera{this};
};

// Glides to a cell, and lasts as long as that takes.
class FocusCameraOnTokenAction : public Flow {
public:
    // Without a zoom the camera stays as near as it is. Without a cell it goes to that of the token.
    explicit FocusCameraOnTokenAction(FocusOptions options, std::optional<int32_t> cell = {})
        : _options(options),
          _cell(cell)
    {}

private:
    Routine Run() override;

    FocusOptions _options;
    std::optional<int32_t> _cell;

    Inject<GameBoardManager> _board{this};
    Inject<GameCameraManager> _camera{this};
};

// Glides to any place. No feature uses it; to look at a cell use `FocusCameraOnTokenAction`.
class MoveCameraAction : public Flow {
public:
    MoveCameraAction(const Vec3& target, FocusOptions options, float delay = 0)
        : _target(target),
          _options(options),
          _delay(delay)
    {}

private:
    Routine Run() override;
    void Dispose() override;

    Vec3 _target;
    FocusOptions _options;
    float _delay;

    Inject<GameCameraManager> _camera{this};
};

}
