/*
 * Sums counters and the random position, so different states may share one hash.
 */
#include "shared/board/GameState.h"

namespace Shared::Board {

int64_t GetStateHashCode(const GameState& state)
{
    int32_t position = state.Random->Seed + state.Random->Iteration + state.Random->SubIteration;
    return state.Circle + state.Cell + state.ThrowsCount + position;
}

}
