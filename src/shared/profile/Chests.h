#pragma once

#include "shared/Items.h"
#include "shared/Random.h"

namespace Shared::Profile {

RECORD(ChestSlotItemDto, Record,
    (int32_t) Probability, // a weight
    (ItemDefinition) Item);

RECORD(ChestSlotDto, Record, (List<ChestSlotItemDto>) SlotItems);

RECORD(ChestDto, Record,
    (String) Key,
    (List<ChestSlotDto>) Slots,
    (String) Icon,
    (String) Animation);

RECORD(ChestScopeDto, Record, (List<ChestDto>) Items);

RECORD(ChestState, Record, (Nested<RandomState>) Random);

struct ChestDrop {
    ItemDefinition Item;
    double Probability = 0; // its share of all weights

    std::string ToString() const; // "I:MoneyItemTemplate 50, P:0.7"
};

// The rules of chests: each of their slots drops one item.
class ChestManager {
public:
    void Init(List<ChestDto> chests, ChestState state = {});
    const ChestState& GetState() const { return _state; }

    // None when there is no such chest.
    std::optional<std::vector<ChestDrop>> TryOpenChest(std::string_view chestKey);

private:
    std::optional<ChestDrop> Draw(const ChestSlotDto& slot);

    List<ChestDto> _chests;
    ChestState _state;
    Random _random;
};

}
