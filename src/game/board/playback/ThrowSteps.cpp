#include "game/board/playback/ThrowSteps.h"

namespace Game {

constexpr double timeThrowDicesDelay = 1; // the dice go on rolling
constexpr double moveOutputDuration = 0.2;
constexpr int32_t boardSize = 36;

Routine CubesOutputSubAction::Process(const Board::CubesOutput&)
{
    co_await Seconds(timeThrowDicesDelay);
}

Routine MoveOutputSubAction::Process(const Board::MoveOutput& output)
{
    for (int32_t cell = output.CellFrom; cell != output.CellTo;) {
        cell = (cell + 1) % boardSize;
        co_await Seconds(moveOutputDuration);
    }
}

}
