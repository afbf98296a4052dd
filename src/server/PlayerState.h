#pragma once

#include "base/Record.h"

namespace Game {

RECORD(PlayerState, Record, (int32_t) City); // the number of the one that the player is building

}
