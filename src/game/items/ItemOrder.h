#pragma once

#include "shared/Items.h"

namespace Game {

// Money first, chests last.
void SortItemsByPriority(ItemDefinitionList& items);

// Several packs of a kind become entries of their own, to be opened one by one.
ItemDefinitionList ExtractCardPacks(const ItemDefinitionList& items);

}
