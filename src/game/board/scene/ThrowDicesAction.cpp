/*
 * Starts the sound and vibrations of a throw, then waits while the dice roll at a place derived
 * from the token's.
 */
#include "game/board/scene/ThrowDicesAction.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "base/Numbers.h"
#include "base/Rotation.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/scene/BoardView.h"

namespace Game {

Routine ThrowDicesAction::Run()
{
    AudioHelper::TriggerPlay(AudioTrigger::BoardDiceThrow);
    VibrationHelper::TriggerPlay(VibrationTrigger::BoardDiceFall1, 0.3);
    VibrationHelper::TriggerPlay(VibrationTrigger::BoardDiceFall2, 0.5);
    Vec3 place = CalculateDicesPosition(_boardView->token->GetTransform()->Position());
    co_await _boardView->dice->ThrowDices(_dices, place, _progress->IsUnlimitDice());
}

Vec3 ThrowDicesAction::CalculateDicesPosition(const Vec3& token)
{
    constexpr float radius = 1.45f; // between the chest and the cells
    Vec3 towardsToken = Normalized(Vec3(token.x, 0, token.z));
    // Sides lie on the diagonals. A token at (3, 0, 3) rounds to one directly; (4, 0, 1) rounds to
    // the x axis, a corner, and is turned by 45 degrees.
    Vec3 side = Normalized(glm::roundEven(towardsToken));
    if (side.x == 0 || side.z == 0)
        side = Rotation::About({0, 1, 0}, 45) * side;
    // Mixing shortens the vector, so it is normalized again before scaling.
    return Normalized(Mix(towardsToken, side, 0.7f)) * radius;
}

}
