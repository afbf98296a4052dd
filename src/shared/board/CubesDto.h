#pragma once

#include "base/Record.h"

namespace Shared::Board {

// The faces of each die. One that is listed twice is twice as likely.
RECORD(CubesDto, Record, (List<List<int32_t>>) Values);

// The aim of a throw.
ENUM(PlayStrategyType,
    (Default),
    (IncreaseDices),      // cells that may give dice, and shields
    (IgnoreEventPoints)); // cells without event points

// What is put on the board before a throw, in this order unless a throw asks for another one.
ENUM(PrepareLogicType, (Shields), (SpyHunt), (EventPoints), (Booster));

ENUM(CubesStrategyType,
    (Random),
    (CheatCellTypes)); // the cells that were cheated for, in development builds

}
