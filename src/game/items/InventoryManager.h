#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "game/items/InventoryServerProcessor.h"
#include "server/states/GameStorageManager.h"
#include "server/states/IStateKeeper.h"

namespace Game {

class GameEventsManager;
class GameNotifyManager;
class GameSegmentsManager;
class OwedItems;
class RpcManager;
class ZandorraSegmentationManager;
struct RpcMove;

RECORD(StoredInventory, Record, (List<Poly<ItemDto>>) Items);

// What the player has: money, card packs, chests. It changes at once, without waiting for the profile
// service, which computes the same.
class InventoryManager : public Manager, public IStateKeeper<List<Poly<ItemDto>>>, public IStoredState {
public:
    using KnownAs = Interfaces<IStateKeeper<List<Poly<ItemDto>>>>;

    Event<> STATE_CHANGED;
    Event<const Item&, int64_t> ITEM_ADDED;
    Event<const Item&, int64_t> ITEM_REMOVED;

    void SetState(Fetched items) override; // if they are missing, the player gets what new players begin with

    // Amounts are positive.
    void AddItem(const Item& item, int64_t amount);
    void AddItems(const ItemDefinitionList& items);

    // Removes nothing and returns false if there isn't enough. With `overflow` it then removes all that there
    // is.
    bool TryRemoveItem(const Item& item, int64_t amount, bool overflow = false);

    const InventoryItems& GetItems() const { return _items; }
    int64_t GetItemAmount(const Item& item) const { return CountItems(_items, item); }
    int64_t GetServerItemAmount(const Item& item) const { return _server.GetItemAmount(item); }
    bool HasItem(const Item& item, int64_t amount) const { return GetItemAmount(item) >= amount; }
    bool HasItems(const ItemDefinitionList& items) const;

protected:
    void Initialize() override;

private:
    void Add(const Item& item, int64_t amount);
    void Insert(InventoryItem item);
    void Announce();
    void Apply(const DebitDeltaDto& debit, const CreditDeltaDto& credit);
    void Lose(const DebitDeltaDto& debit, std::string_view cause); // to other players
    void OnAnswered(const RpcMove& move);

    StateFile File() const override { return StateFile::Inventory; }
    void Restore() override;
    void Begin() override {} // other managers need the inventory before they begin
    std::function<std::string()> Text() const override;

    InventoryItems _items;
    InventoryServerProcessor _server;

    Inject<GameNotifyManager> _notify{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<GameStorageManager> _storage{this};
    Inject<GameEventsManager> _events{this};
    Inject<OwedItems> _owed{this};
    Inject<RpcManager> _rpc{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
