#pragma once

#include "shared/InventoryItem.h"

namespace Game {

// The inventory as the profile service reports it. The game changes its own without waiting for that; where
// the two differ, the log says so.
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
