/*
 * Reads star levels and a quick comparison number from the saved board.
 */
#include "shared/board/BoardState.h"

namespace Shared::Board {

int32_t GetStarLevel(const BoardState& state, int32_t cell)
{
    for (const StarsGroupState& group : state.Stars->Groups) {
        if (const int32_t* level = group.CellLevels.Find(cell))
            return *level;
    }
    return 0;
}

int64_t GetStateHashCode(const BoardState& state)
{
    // A plain sum: different numbers prove different states, but equal ones do not prove equal
    // states.
    int32_t position = state.Random->Seed + state.Random->Iteration + state.Random->SubIteration;
    return state.Circle + state.Cell + state.ThrowsCount + position;
}

}
