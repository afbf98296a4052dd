#pragma once

#include "shared/Items.h"

namespace Shared {

// An item as offers and tournaments write it: a type word with its keys, such as "Booster__x2".
RECORD(ItemText, Record,
    (String) Id,
    (int64_t) Amount);

// Throws std::invalid_argument where the id names no item.
ItemDefinition CreateItemDefinition(const ItemText& text);

}
