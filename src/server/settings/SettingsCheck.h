#pragma once

#include "base/Poly.h"

namespace Game {

// Takes out the entries that a designer has only begun, and those that only a later version of the game
// understands.
void LeaveOutDrafts(SharedRecord& settings);

// Where these settings hold a value that the rules can't play with: "Items[7].Laws". None if they can be
// played.
std::optional<std::string> FindFault(const SharedRecord& settings);

}
