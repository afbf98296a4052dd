/*
 * Turns item definitions into what the player really gets and passes each on: dice to the dice
 * pool, inventory items to the inventory. Convert does the groundwork by opening event containers
 * and then resolving incomes with the player's segment and city. What has to wait is entered in
 * OwedItems, which calls AddItems when it is paid.
 */
#include "game/items/GameItemsManager.h"

#include "app/PlayerModel.h"
#include "base/Find.h"
#include "base/Waits.h"
#include "game/OrEmpty.h"
#include "game/events/GameEventsManager.h"
#include "game/items/InventoryManager.h"
#include "game/items/ItemPlaces.h"
#include "game/items/OwedItems.h"
#include "server/settings/GameSegmentsManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

ItemDefinitionList GameItemsManager::Convert(
    const ItemDefinitionList& items, std::optional<int32_t> city, bool useMerge) const
{
    const Profile::CommonSegmentDto& segment = OrEmpty(_segments->GetProfileSegment());
    PlayerIncome income{_settings->Get<SharedIncomeScopeDto>().Items, segment.IncomeKey,
        segment.DiceIncomeKey, city.value_or(_player->IncomeCity())};
    auto result = ItemDefinitionList::Empty();
    auto add = [&](const ItemDefinition& item) {
        // An item that can't be resolved is left out, so the result can be shorter than the input,
        // while a container can make it longer.
        if (auto resolved = income.Resolve(item))
            result.push_back(std::move(*resolved));
    };
    for (const ItemDefinition& item : items)
        std::ranges::for_each(_events->OpenEventContainer(item), add);
    return useMerge ? ItemsHelper::MergeItems(result) : result;
}

int64_t GameItemsManager::GetMoneyIncomeFactor() const
{
    const String& key = OrEmpty(_segments->GetProfileSegment()).IncomeKey;
    const auto& incomes = _settings->Get<SharedIncomeScopeDto>().Items;
    return Shared::GetMoneyIncomeFactor(
        OrEmpty(FindBy(incomes, &SharedIncomeDto::Key, key)), _player->City());
}

void GameItemsManager::AddItem(const ItemDefinition& given)
{
    for (const ItemDefinition& item : Convert({given})) {
        // The inventory throws on amounts below 1, so zero has to be skipped here and a loss
        // turned into a positive amount below.
        if (item.Amount == 0)
            continue;
        if (GetItemType(item.Template) == ItemType::Dice)
            _dices->AddDices(item.Amount);
        else if (!item.Template.Is<InventoryItemTemplate>())
            continue;
        else if (item.Amount > 0)
            _inventory->AddItem(item.Template, item.Amount);
        else
            _inventory->TryRemoveItem(item.Template, -item.Amount, true);
    }
}

void GameItemsManager::AddItems(const ItemDefinitionList& items, double delay)
{
    for (const ItemDefinition& item : Convert(items)) {
        ItemType type = GetItemType(item.Template);
        // Whatever has to wait is entered in `_owed` as the lambda is created, before the wait
        // starts.
        if (delay <= 0 || type == ItemType::CardPack || type == ItemType::Chest)
            AddItem(item);
        else
            Start([this, delay, id = _owed->Add({item})]() -> Routine {
                // PayAll may have paid the entry during this wait. Pay then finds no such id and
                // does nothing, so the items don't come twice.
                co_await Seconds(delay);
                _owed->Pay(id);
            });
    }
}

Rewards GameItemsManager::Owe(const ItemDefinitionList& items)
{
    Rewards rewards = ToRewards(items);
    for (Reward& reward : rewards)
        reward.Owed = _owed->Add({reward.Item});
    // Each reward gets an id of its own, so that its cell can pay it without touching the others.
    return rewards;
}

// Returns the place of an item in the order in which cells show items.
static int64_t PlaceInOrder(const ItemDefinition& item)
{
    constexpr ItemType order[] = {ItemType::Money, ItemType::Dice, ItemType::EventResource, ItemType::Booster,
        ItemType::CardPack, ItemType::Chest};
    // A type that isn't in the list gets 6, the length of the array, and so comes after chests,
    // which have 5.
    return std::ranges::find(order, GetItemType(item.Template)) - order;
}

Rewards GameItemsManager::ToRewards(const ItemDefinitionList& items) const
{
    ItemDefinitionList converted = Convert(items);
    std::ranges::stable_sort(converted, {}, PlaceInOrder);
    Rewards rewards;
    for (const ItemDefinition& item : converted)
        rewards.push_back({.Item = item});
    return rewards;
}

}
