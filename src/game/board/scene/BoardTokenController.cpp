/*
 * Puts a token on a cell's `tokenPlace` at once, by a hop or by a fall. The component's own
 * transform carries the position and only `model` turns, so hop and turn are separate tweens.
 */
#include "game/board/scene/BoardTokenController.h"

#include "base/Rotation.h"
#include "game/board/scene/BaseCellView.h"
#include "game/board/scene/BoardHelper.h"

namespace Game {

void BoardTokenController::MoveInstantly(const BaseCellView& cell)
{
    Tween::KillAll(GetTransform());
    GetTransform()->SetPosition(cell.tokenPlace->Position());
    model->SetLocalRotation(BoardHelper::GetCellDirection(cell.id));
}

Tween BoardTokenController::MoveSmoothly(const BaseCellView& cell)
{
    // Shared by both tweens, so whoever waits for the returned hop has waited for the turn, too.
    constexpr float seconds = 0.4f / 3;
    Tween::Rotate(model, Rotation::ToEuler(BoardHelper::GetCellDirection(cell.id)), seconds);
    return Tween::Jump(GetTransform(), cell.tokenPlace->Position(), 0.5f, 1, seconds);
}

Tween BoardTokenController::Appear(const BaseCellView& cell)
{
    // Sets the heading as well, which the fall itself leaves alone.
    MoveInstantly(cell);
    Object()->SetActive(true);
    GetTransform()->Translate({0, 6, 0});
    return Tween::Move(GetTransform(), cell.tokenPlace->Position(), 0.73f).With(Ease::InQuad);
}

}
