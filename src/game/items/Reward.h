#pragma once

#include "game/items/OwedItems.h"

namespace Game {

// Something that the player gets, or may get, as a cell shows it.
struct Reward {
    ItemDefinition Item;        // none: it may be of several kinds
    int64_t MaxAmount = 0;      // above the item's own amount: any between them
    OwedItems::Id Owed = 0; // to be paid when the player has seen it arrive
};
using Rewards = std::vector<Reward>;

}
