#pragma once

#include "shared/Items.h"

// What the services tell of a player's inventory.
namespace Shared {

RECORD(ItemDto, Record, (std::optional<DateTime>) ExpiresAt);

RECORD(MoneyItemDto, ItemDto, (MoneyItemTemplate) Template, (int64_t) Amount);
RECORD(EventResourceItemDto, ItemDto, (EventResourceItemTemplate) Template, (int64_t) Amount);
RECORD(BoosterItemDto, ItemDto, (BoosterItemTemplate) Template);
RECORD(ChestItemDto, ItemDto, (ChestItemTemplate) Template);
RECORD(SkinItemDto, ItemDto, (SkinItemTemplate) Template);
RECORD(CardPackItemDto, ItemDto, (CardPackItemTemplate) Template);
RECORD(FreeUpgradeItemDto, ItemDto, (FreeUpgradeItemTemplate) Template);
RECORD(FortuneWheelItemDto, ItemDto, (FortuneWheelItemTemplate) Template);

KINDS(ItemDto, MoneyItemDto, EventResourceItemDto, BoosterItemDto, ChestItemDto, SkinItemDto, CardPackItemDto,
    FreeUpgradeItemDto, FortuneWheelItemDto);

Item AsTemplate(const Poly<ItemDto>& item);

ENUM(InventoryState, (Created, 0), (Updated, 1), (Deleted, 2));

RECORD(InventoryDeltaRecordDto, Record,
    (Poly<ItemDto>) Item,
    (InventoryState) State,
    (std::optional<int64_t>) DeltaValue);

using InventoryDeltaDto = List<InventoryDeltaRecordDto>;

// One side of a change: what was taken, or what was given.
RECORD(AssetsDeltaDto, Record,
    (InventoryDeltaDto) InventoryDelta,
    (List<ItemDefinition>) IncomeItems);

RECORD(DebitDeltaDto, AssetsDeltaDto);  // what was taken
RECORD(CreditDeltaDto, AssetsDeltaDto); // what was given

// The items that are less now, as positive amounts.
ItemDefinitionList GetLosses(const DebitDeltaDto& delta);

}
