/*
 * Plays a throw and the token's way, both by fixed times: the steps start dice, camera and cell
 * animations without waiting for their ends.
 */
#include "game/board/playback/ThrowSteps.h"

#include "app/PlayerModel.h"
#include "game/board/scene/BoardView.h"
#include "game/board/scene/CameraActions.h"
#include "game/board/scene/GameBoardManager.h"
#include "game/board/scene/ThrowDicesAction.h"

namespace Game {

// The dice go on rolling while the token sets off.
constexpr double timeThrowDicesDelay = 1;
constexpr float moveOutputDuration = 0.2f; // for each cell

Routine CubesOutputSubAction::Process()
{
    if (!_player->IsAuto())
        _actionManager->AddAction<FocusCameraOnTokenAction>(
            FocusOptions{.seconds = 0.5f, .clampEnd = true}, _board->PrewPosition());
    _actionManager->AddAction<ThrowDicesAction>(_output->Cubes);
    co_await Seconds(timeThrowDicesDelay);
}

// The camera arrives a little before the token.
Routine MoveOutputSubAction::Process()
{
    int32_t count = BoardHelper::GetCellsCount(_output->CellFrom, _output->CellTo);
    // For 5 cells the token needs 1 s and the camera 0.95 s.
    _boardView->camera->MoveCamera(
        _output->CellFrom, _output->CellTo, moveOutputDuration * float(count) * 0.95f);
    for (int32_t i = 1; i <= count; ++i) {
        int32_t cell = BoardHelper::GetCellsSum(_output->CellFrom, i);
        // Without IsStand even the last cell counts as one that the token passes.
        bool isLast = _output->IsStand && i == count;
        _board->MoveTokenToPosition(cell, false, isLast);
        const Ref<BaseCellView>& view = _board->GetCellView(cell);
        // Started without co_await, so that the 0.15 s in it do not lengthen the 0.2 s for each
        // cell.
        view->Start(view->AnimateContact(isLast));
        co_await Seconds(moveOutputDuration);
    }
}

}
