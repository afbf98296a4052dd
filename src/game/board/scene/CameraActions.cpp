/*
 * Flows that glide the camera over the board. Starting a glide and waiting for it are separate
 * steps, so each flow decides itself how much of the motion it lasts.
 */
#include "game/board/scene/CameraActions.h"

#include "base/Waits.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/GameCameraManager.h"

namespace Game {

Routine FocusBoardAction::Run()
{
    co_await Seconds(0.8);
    _camera->FocusCameraOnCell(_board->CurrentPosition(), {.zoom = _camera->CurrentConfig().CamZoomOnToken,
                                                              .seconds = 0.8f,
                                                              .ease = Ease::InOutSine,
                                                              .clampEnd = true});
    // Half of the glide's 0.8 seconds, so the flow ends while the camera still moves.
    co_await Seconds(0.4);
}

Routine FirstMetaExitVFXAction::Run()
{
    constexpr float seconds = 1;
    _camera->FocusCameraOnTarget({}, {.zoom = _camera->CurrentConfig().CamZoomMax, .seconds = seconds});
    co_await Seconds(seconds);
    for (const Ref<BaseCellView>& cell : _boardView->cells) {
        cell->Shine();
        co_await Seconds(0.08);
    }
    // Closes the circle after 36 cells at 0.08 seconds each, about 2.9 seconds in all.
    _boardView->cells[0]->Shine();
    AddAction<FocusBoardAction>();
}

Routine FocusCameraOnTokenAction::Run()
{
    if (!_options.zoom)
        _options.zoom = _camera->CurrentCamZoom();
    // The token's cell is read when the flow runs, not when it was created.
    _camera->FocusCameraOnCell(_cell.value_or(_board->CurrentPosition()), _options);
    co_await Seconds(_options.seconds.value_or(0));
}

Routine MoveCameraAction::Run()
{
    // Comes before the delay, so that the player's touch is off during the wait as well.
    _camera->Touch()->SetEnabled(false);
    co_await Seconds(_delay);
    _camera->FocusCameraOnTarget(_target, _options);
    co_await Seconds(_options.seconds.value_or(0));
}

void MoveCameraAction::Dispose()
{
    // `Run` itself never switches the touch on again.
    _camera->Touch()->SetEnabled(true);
}

}
