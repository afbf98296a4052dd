#pragma once

#include "base/Poly.h"

namespace Game {

// Where these settings hold a value that the rules can't play with: "Items[7].Laws". None if they can be
// played.
std::optional<std::string> FindFault(const SharedRecord& settings);

}
