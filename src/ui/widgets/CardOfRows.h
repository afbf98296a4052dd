#pragma once

#include "engine/ui/ScrollView.h"

namespace Game {

// Makes the card around a list as high as its rows need, up to the height that the template gives it. A
// single row would look lost on a high one.
void FitCardToRows(const ScrollView& list, const Component& row, int32_t count, float highest);

}
