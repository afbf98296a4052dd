#pragma once

#include "shared/Items.h"

namespace Shared::Board {

RECORD(CommunityChestState, Record,
    (int64_t) AvailableAt, // unix seconds that must have passed; 0: open
    (List<ItemDefinition>) Items,
    (int32_t) DebitCount);

}
