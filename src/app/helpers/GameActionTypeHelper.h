#pragma once

#include "shared/GameActionType.h"

namespace Game::GameActionTypeHelper {

// The title of a mission or task with its numbers: the faces or the sum of the dice where it asks for a
// throw, else how often something has to be done, where that is above 0.
std::string GetTitleText(std::string_view title, GameActionType type, int64_t targetValue);

}
