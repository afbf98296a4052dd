#pragma once

#include "shared/Items.h"

namespace Shared::Board {

RECORD(CommunityChestState, Record,
    (int64_t) AvailableAt, // unix seconds; 0: now
    (List<ItemDefinition>) Items,
    (int32_t) DebitCount);

}
