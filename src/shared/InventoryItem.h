#pragma once

#include "shared/Inventory.h"

namespace Shared {

// Money and what else counts as an amount, or one thing of those that don't.
struct InventoryItem {
    Item Template;
    int64_t Amount = 1;
    std::optional<DateTime> ExpiresAt;

    // Reads an item as the services and the device keep it. None, and a warning, for kinds that no inventory
    // takes.
    static std::optional<InventoryItem> Of(const Poly<ItemDto>& record);
    static std::optional<InventoryItem> Of(const Item& item, int64_t amount);
    Poly<ItemDto> ToRecord() const;
};

// Shared while both sides agree on them.
using InventoryItems = std::vector<std::shared_ptr<InventoryItem>>;

bool IsConsumable(const Item& item);
bool IsStandalone(const Item& item); // what is neither turns into other items

// Throws for an item that can't be kept at all.
int64_t CountItems(const InventoryItems& items, const Item& item);
InventoryItems::const_iterator FindItem(const InventoryItems& items, const Item& item);

}
