#pragma once

#include "base/Find.h"
#include "game/items/Reward.h"
#include "server/states/StateKeeper.h"
#include "shared/Items.h"

namespace Game {

class GameItemsManager;
class InventoryManager;
class IVan;

RECORD(OwedEntry, Record,
    (int32_t) Id,
    (ItemDefinitionList) Items,
    (std::optional<int32_t>) VanDebits); // only for what goes into the van: how many payments it stands for

RECORD(OwedState, Record, (List<OwedEntry>) Owed);

// What the player has won but hasn't seen arrive yet. The player gets it whatever happens to the animation
// that brings it: at once when the game ends, and at the next start after a sudden end.
class OwedItems : public StateKeeper<OwedState, StateFile::Owed> {
public:
    Event<> PAYING; // something will be paid, and is still owed now

    OwedId Add(ItemDefinitionList items, std::optional<int32_t> vanDebits = {});
    void Pay(OwedId id);              // does nothing if that was paid before
    void Pay(const Rewards& rewards); // for rewards that no animation will bring
    void PayAll();
    bool IsOwed(OwedId id) const { return FindBy(_state.Owed, &OwedEntry::Id, id); }
    int64_t CountOwed(const Item& item) const; // without what goes into the van

    const State* GetState() const override { return &_state; }
    bool IsSettled() const override { return _state.Owed.empty(); }
    void Dispose() override { PayAll(); }

private:
    void Restore() override;
    void OnBegin(State) override { PayAll(); }
    bool IsFineTooHigh(const ItemDefinitionList& items) const;

    State _state;
    OwedId _last = 0;

    Inject<GameItemsManager> _items{this};
    Inject<InventoryManager> _inventory{this};
    Inject<IVan> _van{this};
};

}
