#pragma once

#include "shared/board/BoardGame.h"

// Shields, spies, event points and the objects of boosters lie on the board, at most one on a cell.
namespace Shared::Board {

bool IsCellFree(const BoardState& state, int32_t cell);

// Writes the objects for the log: "sh: 3 9 sp: 14 b: 5 20 ".
std::string GetObjectDebug(const BoardState& state);

// How a feature wants its objects to lie.
struct ObjectPlacement {
    List<int32_t>& Cells; // where they lie now
    int32_t Count;        // how many there shall be
    const List<CellGroupDto>& Groups;
    int32_t CurrentCell; // stays clear
    Shared::Random& Random;
    Nested<RandomState>* SavedRandom = nullptr; // of a feature with a generator of its own

    // Some features have the first cells written down.
    Map<int64_t, int32_t> GamePredefinedDto::* Script = nullptr;
    int64_t GamePredefinedState::* ScriptCounter = nullptr;
};

// Adds objects until there are enough of them and answers their cells. Stops early when no cell is free.
List<int32_t> PlaceObjects(BoardGame& game, const ObjectPlacement& placement);

// False when there was none on the cell.
bool TakeObject(List<int32_t>& cells, int32_t cell);

}
