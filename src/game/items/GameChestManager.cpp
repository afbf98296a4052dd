/*
 * Opens the player's chests and previews what they can hold. OpenChest looks up the settings,
 * checks the inventory, draws through `_rules`, then takes the chest away, stores the state, tells
 * the profile service and hands the drops to the caller. Preview draws nothing: it turns each slot
 * into sure items, a range of amounts or a placeholder.
 */
#include "game/items/GameChestManager.h"

#include "base/Find.h"
#include "framework/log/Log.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "server/ProfileServer.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

void GameChestManager::OnBegin(State newest)
{
    _rules.Init(_settings->Get<ChestScopeDto>().Items, std::move(newest));
}

const ChestDto* GameChestManager::FindChest(const Item& chest) const
{
    // Gives null both for an item that is no chest and for a chest key without settings. Preview
    // relies on this to tell chests from plain items.
    const auto* item = chest.As<ChestItemTemplate>();
    return item ? FindBy(_settings->Get<ChestScopeDto>().Items, &ChestDto::Key, item->ChestKey) : nullptr;
}

ItemDefinitionList GameChestManager::OpenChest(const Item& chest)
{
    const ChestDto* settings = FindChest(chest);
    if (!settings || !_inventory->HasItem(chest, 1))
        return {};
    // The draw comes before the chest is taken away, so the player keeps it when the rules refuse
    // to open it.
    auto drops = _rules.TryOpenChest(settings->Key);
    if (!drops)
        return {};
    _inventory->TryRemoveItem(chest, 1);
    Store();
    Log::Info(LogChannel::Game, "OpenChest: {}", settings->Key);
    _profileServer->OpenChest(settings->Key);

    ItemDefinitionList items;
    for (const ChestDrop& drop : *drops)
        items.push_back(drop.Item);
    return items;
}

Rewards GameChestManager::Preview(const Rewards& rewards) const
{
    ItemDefinitionList certain;
    Rewards drawn;
    for (const Reward& reward : rewards) {
        const ChestDto* chest = FindChest(reward.Item.Template);
        if (chest)
            std::ranges::for_each(chest->Slots, [&](const auto& slot) { AddSlot(certain, drawn, slot); });
        else
            certain.push_back(reward.Item);
    }

    // ToRewards knows nothing of ranges and placeholders, so the drawn rewards skip it and follow
    // the sorted ones in the order of their slots.
    Rewards open = _items->ToRewards(certain);
    open.insert(open.end(), drawn.begin(), drawn.end());
    return open;
}

void GameChestManager::AddSlot(ItemDefinitionList& certain, Rewards& drawn, const ChestSlotDto& slot) const
{
    ItemDefinitionList items;
    for (const ChestSlotItemDto& item : slot.SlotItems)
        items.push_back(item.Item);
    // The items of a slot must not be merged here: money of 100 and of 300 would become one entry,
    // and the range between them would be lost.
    items = _items->Convert(items, {}, false);

    std::set<ItemType> types;
    for (const ItemDefinition& item : items)
        types.insert(GetItemType(item.Template));
    // If no type occurs twice, the items are shown as they are. An empty slot ends here too, with
    // 0 equal to 0, so the minimum and maximum below have something to point to. Money 100, money
    // 300 and dice give 2 types for 3 items, hence a blank reward; money 100 and 300 alone give
    // one reward from 100 to 300.
    if (types.size() == items.size())
        certain.insert(certain.end(), items.begin(), items.end());
    else if (types.size() > 1)
        drawn.push_back({});
    else if (types.contains(ItemType::Booster)) // the chest can hold any booster
        drawn.push_back({.Item = {BoosterItemTemplate(), 1}});
    else
        drawn.push_back({.Item = *std::ranges::min_element(items, {}, &ItemDefinition::Amount),
            .MaxAmount = std::ranges::max_element(items, {}, &ItemDefinition::Amount)->Amount});
}

}
