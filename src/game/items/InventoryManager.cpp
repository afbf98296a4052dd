/*
 * Keeps two views of the player's items: `_items`, which the game changes itself, and `_server`,
 * which follows the deltas in messages and answers. SetState fills both alike, from the stored
 * file or from a fetched list. Items come in through Add and leave through TryRemoveItem; Announce
 * then tells the listeners and stores the result. After an answer the two views are compared,
 * provided that the owed items are settled and the RPC manager isn't ahead.
 */
#include "game/items/InventoryManager.h"

#include "app/kit/ZandorraSegmentationManager.h"
#include "framework/log/Log.h"
#include "game/OrEmpty.h"
#include "game/events/GameEventsManager.h"
#include "game/items/OwedItems.h"
#include "server/RpcManager.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSegmentsManager.h"

namespace Game {

void InventoryManager::Initialize()
{
    Manager::Initialize();
    _rpc->ANSWERED.Add(this, &InventoryManager::OnAnswered);
    _notify->Handle<Profile::InventoryUpdateNotifyMessage>(
        this, [this](const auto& message) { Apply(*message.DebitDelta, *message.CreditDelta); });
    _notify->Handle<Profile::BankHeistNotifyMessage>(
        this, [this](const auto& message) { Lose(*message.DebitDelta, "ProcessBankHeist"); });
    _notify->Handle<Profile::SpyHuntNotifyMessage>(
        this, [this](const auto& message) { Lose(*message.DebitDelta, "ProcessSpyHunt"); });
    _segmentation->COLLECT_FIELDS.Add(
        this, [this](CustomFields& fields) { fields.Put("cash", GetItemAmount(MoneyItem())); });
}

void InventoryManager::Lose(const DebitDeltaDto& debit, std::string_view cause)
{
    for (const ItemDefinition& loss : GetLosses(debit)) {
        Log::Info(LogChannel::Game, "{}: {} {}", cause, NameOf(GetItemType(loss.Template)), loss.Amount);
        // Paying first brings owed money within reach of the loss: with 300 held and 400 owed, a
        // loss of 500 leaves 200 rather than 0 with 400 still to come.
        if (!HasItem(loss.Template, loss.Amount) && _owed->HasBegun())
            _owed->PayAll(); // the service takes as much as it can, also of what is still on its way here
        TryRemoveItem(loss.Template, loss.Amount, true);
    }
}

void InventoryManager::Apply(const DebitDeltaDto& debit, const CreditDeltaDto& credit)
{
    _server.Apply(debit.InventoryDelta);
    _server.Apply(credit.InventoryDelta);
}

void InventoryManager::OnAnswered(const RpcMove& move)
{
    if (const auto* answer = move.Answer.As<InventoryDeltaResponse>())
        Apply(*answer->DebitDelta, *answer->CreditDelta);
    // While something is still owed or ahead, the two views differ for good reason, and a
    // comparison would only fill the log with warnings.
    if (_owed->IsSettled() && !_rpc->IsAhead())
        _server.Compare(_items);
}

void InventoryManager::SetState(Fetched items)
{
    _items.clear();
    for (const Poly<ItemDto>& record : items) {
        // A record that can't be made into an item is left out.
        if (auto item = InventoryItem::Of(record))
            Insert(std::move(*item));
    }
    // Null and empty differ: null means that no inventory is known and brings the default items,
    // while an empty list is a player who has nothing.
    if (items.IsNull()) {
        for (const ItemDefinition& item : OrEmpty(_segments->GetProfileSegment()).DefaultItems)
            Add(item.Template, item.Amount);
    }
    _server.SetItems(_items);
    Announce();
}

void InventoryManager::Announce()
{
    STATE_CHANGED.Invoke();
    _storage->Store(*this);
}

void InventoryManager::Restore()
{
    auto stored = _storage->Read<StoredInventory>(File());
    SetState(stored ? std::move(stored->Items) : Fetched());
}

std::function<std::string()> InventoryManager::Text() const
{
    // Begins with Empty() rather than null. Otherwise an empty inventory would be read back as a
    // missing one, and Restore would hand out the default items again.
    StoredInventory inventory{.Items = List<Poly<ItemDto>>::Empty()};
    for (const auto& held : _items)
        inventory.Items.push_back(held->ToRecord());
    // The records are gathered now and the JSON is made when the function is called, so the text
    // shows the inventory as it was at the call of Text.
    return [inventory] { return ToJson(inventory, JsonLayout::Indented); };
}

void InventoryManager::AddItem(const Item& item, int64_t amount)
{
    Add(item, amount);
    Announce();
}

void InventoryManager::AddItems(const ItemDefinitionList& items)
{
    // Uses Add rather than AddItem, so that a whole list is announced and stored once.
    for (const ItemDefinition& item : items)
        Add(item.Template, item.Amount);
    Announce();
}

static void CheckAmount(int64_t amount)
{
    if (amount < 1)
        throw std::out_of_range(fmt::format("An inventory can't take {} of an item", amount));
}

void InventoryManager::Add(const Item& item, int64_t amount)
{
    CheckAmount(amount);
    int64_t before = GetItemAmount(item);
    const auto* resource = item.As<EventResourceItemTemplate>();
    // Resources of an event that isn't active are dropped without an error, and ITEM_ADDED isn't
    // raised.
    if (resource && !_events->IsEventActive(resource->ResourceKey))
        return;

    // Items that aren't consumable don't stack: an amount of 3 makes three entries of 1 and raises
    // ITEM_ADDED three times. A consumable has one entry that carries the whole amount.
    if (!IsConsumable(item)) {
        for (; amount > 0; --amount) {
            auto one = InventoryItem::Of(item, 1);
            if (!one)
                return;
            Insert(std::move(*one));
            Log::Info(LogChannel::Inventory, "Added {}", NameOf(GetItemType(item)));
            ITEM_ADDED.Invoke(item, 1);
        }
        return;
    }

    // Compares by subtraction because the sum itself could overflow. With 5 left up to the
    // maximum, an amount of 5 fits and 6 throws.
    if (before > std::numeric_limits<int64_t>::max() - amount)
        throw std::overflow_error(fmt::format("{} and {} are too many for an inventory", before, amount));
    if (auto held = FindItem(_items, item); held != _items.end())
        (*held)->Amount += amount;
    else if (auto first = InventoryItem::Of(item, amount))
        Insert(std::move(*first));
    else
        return;
    Log::Info(LogChannel::Inventory, "Added {}, delta: {}, amount: {}", NameOf(GetItemType(item)), amount,
        before + amount);
    ITEM_ADDED.Invoke(item, amount);
}

void InventoryManager::Insert(InventoryItem item)
{
    _items.push_back(std::make_shared<InventoryItem>(std::move(item)));
}

bool InventoryManager::TryRemoveItem(const Item& item, int64_t amount, bool overflow)
{
    CheckAmount(amount);
    int64_t before = GetItemAmount(item);
    auto held = FindItem(_items, item);
    // With 300 held, asking for 500 fails, or takes 300 if `overflow` is set. A consumable without
    // an entry fails even then, as there is nothing to subtract from; any other item that is
    // missing counts as removed.
    if ((before < amount && !overflow) || (IsConsumable(item) && held == _items.end()))
        return false;

    amount = std::min(amount, before);
    // A consumable that is used up stays in the list with amount 0, and the next Add finds that
    // entry again.
    if (IsConsumable(item)) {
        (*held)->Amount -= amount;
        Log::Info(LogChannel::Inventory, "Removed {}, delta: {}, amount: {}", NameOf(GetItemType(item)),
            amount, before - amount);
        ITEM_REMOVED.Invoke(item, amount);
    } else {
        // The item is looked up anew in each round, because erasing makes `held` unusable.
        for (; amount > 0 && HasItem(item, 1); --amount) {
            _items.erase(FindItem(_items, item));
            Log::Info(LogChannel::Inventory, "Removed {}", NameOf(GetItemType(item)));
            ITEM_REMOVED.Invoke(item, 1);
        }
    }
    Announce();
    return true;
}

bool InventoryManager::HasItems(const ItemDefinitionList& items) const
{
    // Each entry is compared with the full amount held, apart from the other entries, so equal
    // items have to be merged before the call. An empty list gives true.
    return std::ranges::all_of(
        items, [this](const ItemDefinition& item) { return HasItem(item.Template, item.Amount); });
}

}
