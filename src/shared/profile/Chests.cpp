/*
 * Opens chests by drawing at most one item from each slot according to weight. The random
 * generator lives beside the saved state: Init restores it from there, and each opening writes it
 * back, so that draws go on where the last ones ended.
 */
#include "shared/profile/Chests.h"

#include "base/Find.h"
#include "base/Format.h"
#include "shared/WeightedDraw.h"

namespace Shared::Profile {

std::string ChestDrop::ToString() const
{
    return Format("I:{0}, P:{1}", Item, Probability);
}

void ChestManager::Init(List<ChestDto> chests, ChestState state)
{
    _chests = std::move(chests);
    _state = std::move(state);
    _random = Random(_state.Random);
    // Written back at once, so that GetState shows the generator in use even before a chest is
    // opened.
    _state.Random = _random.GetState();
}

std::optional<std::vector<ChestDrop>> ChestManager::TryOpenChest(std::string_view chestKey)
{
    const ChestDto* chest = FindBy(_chests, &ChestDto::Key, chestKey);
    if (!chest)
        return {};

    std::vector<ChestDrop> drops;
    for (const ChestSlotDto& slot : chest->Slots) {
        if (auto drop = Draw(slot))
            drops.push_back(*drop);
    }
    // Without this, a manager restored from the state would repeat the same draws.
    _state.Random = _random.GetState();
    return drops;
}

// A chest never drops another one.
std::optional<ChestDrop> ChestManager::Draw(const ChestSlotDto& slot)
{
    if (slot.SlotItems.empty())
        return {};

    auto isChest = [](const ChestSlotItemDto& item) {
        return GetItemType(item.Item.Template) == ItemType::Chest;
    };
    // The total must use the same weights as the draw. With items of 30 and 70 and a chest of 100,
    // it is 100, and the first item reports 0.3.
    int32_t total = 0;
    auto weightOf = [&](const ChestSlotItemDto& item) { return isChest(item) ? 0 : item.Probability; };
    for (const ChestSlotItemDto& item : slot.SlotItems)
        total += weightOf(item);

    if (const ChestSlotItemDto* item = DrawByWeight(_random, slot.SlotItems, weightOf).entry)
        return ChestDrop{item->Item, static_cast<double>(item->Probability) / total};
    // When the draw yields no entry, the first item drops with its bare weight as the probability,
    // unless it is a chest.
    const ChestSlotItemDto& first = slot.SlotItems[0];
    return isChest(first) ? std::nullopt : std::optional(ChestDrop{first.Item, double(first.Probability)});
}

}
