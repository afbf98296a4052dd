#pragma once

#include "shared/InventoryItem.h"

namespace Game {

// The inventory as the profile service tells it. The game's own plays ahead; where the two differ, the log
// says so.
class InventoryServerProcessor {
public:
    void SetItems(InventoryItems items) { _items = std::move(items); }
    int64_t GetItemAmount(const Item& item) const { return CountItems(_items, item); }

    void Apply(const InventoryDeltaDto& delta);
    void Compare(const InventoryItems& client) const;

private:
    InventoryItems _items;
};

}
