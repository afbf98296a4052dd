/*
 * Holds what is stored of a player's city: levels, damage and who caused it.
 */
#pragma once

#include "base/Record.h"

namespace Shared::City {

RECORD(CityItemState, Record,
    (String) Key,
    (int32_t) Level,
    (int32_t) MaxUpgradedLevel, // the highest ever
    (bool) Damaged,
    (std::optional<int64_t>) AttackerUserId);

RECORD(CityState, Record, (List<CityItemState>) Items);

}
