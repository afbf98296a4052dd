/*
 * Follows the service's deltas in a list of its own and checks the game's list against it. Apply
 * replaces entries whole instead of adding amounts. Compare changes nothing and stops at the first
 * difference, which it logs.
 */
#include "game/items/InventoryServerProcessor.h"

#include "framework/log/Log.h"

namespace Game {

void InventoryServerProcessor::Apply(const InventoryDeltaDto& delta)
{
    for (const InventoryDeltaRecordDto& record : delta) {
        // A record carries the new amount, not the change: if 300 are held and an update says 250,
        // the old entry goes and 250 remain.
        if (record.State != InventoryState::Created) {
            auto old = FindItem(_items, AsTemplate(record.Item));
            if (old != _items.end())
                _items.erase(old);
        }
        if (record.State == InventoryState::Deleted)
            continue;
        if (auto item = InventoryItem::Of(record.Item))
            _items.push_back(std::make_shared<InventoryItem>(*item));
    }
}

void InventoryServerProcessor::Compare(const InventoryItems& client) const
{
    // With equal sizes, it is enough to walk through the client's items: an extra entry on the
    // other side would show up as a wrong count.
    if (_items.size() != client.size())
        return Log::Warning(LogChannel::Game, "SyncInventoryItems: {} {}", _items.size(), client.size());

    for (const auto& held : client) {
        const Item& item = held->Template;
        int64_t own = CountItems(client, item);
        int64_t other = CountItems(_items, item);
        if (FindItem(_items, item) == _items.end())
            return Log::Warning(LogChannel::Game, "SyncInventory: can't find {}", item.KindName());
        if (own != other)
            return Log::Warning(LogChannel::Game, "SyncInventory{}Amount: {} {} {}",
                IsConsumable(item) ? "Consumable" : "Standalone", item.KindName(), own, other);
    }
}

}
