#include "game/items/OwedItems.h"

#include "framework/log/Log.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/items/ItemPlaces.h"
#include "game/items/Reward.h"

namespace Game {

// Keeps what an earlier game left as if it was won in this one, whose ids begin anew.
void OwedItems::Restore()
{
    auto left = _storage->Read<State>(StateFile::Owed).value_or(State());
    _state = {};
    for (OwedEntry& owed : left.Owed)
        Add(std::move(owed.Items), owed.VanDebits);
}

OwedId OwedItems::Add(ItemDefinitionList items, std::optional<int32_t> vanDebits)
{
    _state.Owed.push_back({.Id = ++_last, .Items = std::move(items), .VanDebits = vanDebits});
    Store();
    return _last;
}

void OwedItems::Pay(OwedId id)
{
    if (IsOwed(id))
        PAYING.Invoke(); // it may bring dice, and these a level that pays, too
    auto found = std::ranges::find(_state.Owed, id, &OwedEntry::Id);
    if (found == _state.Owed.end())
        return;
    if (found != _state.Owed.begin() && IsFineTooHigh(found->Items)) {
        Pay(_state.Owed.front().Id); // the services take a fine from all that was won before it
        return Pay(id);
    }
    OwedEntry owed = std::move(*found);
    _state.Owed.erase(found);
    Store();
    if (owed.VanDebits)
        _van->AddItems(owed.Items, *owed.VanDebits);
    else
        _items->AddItems(owed.Items);
}

// Whether these take more money away than the player has.
bool OwedItems::IsFineTooHigh(const ItemDefinitionList& items) const
{
    return std::ranges::any_of(items, [this](const ItemDefinition& item) {
        return GetItemType(item.Template) == ItemType::Money &&
               _inventory->GetItemAmount(item.Template) < -item.Amount;
    });
}

void OwedItems::Pay(const Rewards& rewards)
{
    for (const Reward& reward : rewards)
        Pay(reward.Owed);
}

void OwedItems::PayAll()
{
    while (!_state.Owed.empty()) {
        try {
            Pay(_state.Owed.front().Id);
        } catch (...) { // the other things are paid all the same
            Log::Exception(LogChannel::Inventory);
        }
    }
}

int64_t OwedItems::CountOwed(const Item& item) const
{
    int64_t count = 0;
    for (const OwedEntry& owed : _state.Owed) {
        for (const ItemDefinition& part : owed.Items)
            count += !owed.VanDebits && Match(part.Template, item) ? part.Amount : 0;
    }
    return count;
}

}
