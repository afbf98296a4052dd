#pragma once

#include "shared/Items.h"

namespace Game {

using OwedId = int32_t; // of what `OwedItems` will pay

// Something that the player gets, or may get, as a cell shows it.
struct Reward {
    ItemDefinition Item;   // none: nobody knows yet of which kind it will be
    int64_t MaxAmount = 0; // if it is above the item's amount, the player gets something between the two
    OwedId Owed = 0;       // to be paid when the player has seen it arrive
};
using Rewards = std::vector<Reward>;

// A chest that the player never owns: it stands for several rewards until they are collected.
struct ClientChestItemTemplate : ConsumableItemTemplate {
    Rewards Items;
    String ChestIconName;
    String ChestAnimationName;

    FIELDS(ConsumableItemTemplate, FIELD(ChestIconName), FIELD(ChestAnimationName))
};

}
