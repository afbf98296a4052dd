#pragma once

#include "base/Find.h"
#include "server/states/StateKeeper.h"
#include "shared/Items.h"

namespace Game {

class GameItemsManager;
class IVan;
struct Reward;

RECORD(OwedEntry, Record,
    (int32_t) Id,
    (ItemDefinitionList) Items,
    (std::optional<int32_t>) VanDebits); // they go into the van, for so many payments

RECORD(OwedState, Record, (List<OwedEntry>) Owed);

// What the player has won but hasn't seen arrive yet. It is his, whatever happens to the show that brings it:
// whoever leaves the game gets it at once, and after a sudden end the next start pays it.
class OwedItems : public StateKeeper<OwedState, StateFile::Owed> {
public:
    using Id = int32_t;

    Id Add(ItemDefinitionList items, std::optional<int32_t> vanDebits = {});
    void Pay(Id id); // once; nothing happens if that has been done
    void Pay(const std::vector<Reward>& rewards); // which nobody will show
    void PayAll();
    bool IsOwed(Id id) const { return FindBy(_state.Owed, &OwedEntry::Id, id); }
    int64_t CountOwed(const Item& item) const; // to the player himself

    const State* GetState() const override { return &_state; }
    bool IsSettled() const override { return _state.Owed.empty(); }
    void Dispose() override { PayAll(); }

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;

    State _state;
    Id _last = 0;

    Inject<GameItemsManager> _items{this};
    Inject<IVan> _van{this};
};

}
