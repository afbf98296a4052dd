/*
 * Gathers what is paid into the chest and hands it out in one go, after which a cooldown must pass
 * before the next collection.
 */
#include "shared/board/CommunityChest.h"

#include "shared/MakePresent.h"

namespace Shared::Board {

void CommunityChestManager::Init(CommunityChestDto config, CommunityChestState state)
{
    _config = config;
    _state = std::move(state);
    MakePresent(_state.Items);
}

void CommunityChestManager::AddItems(const List<ItemDefinition>& items, int32_t debitCount)
{
    _state.Items.Append(items);
    _state.Items = ItemsHelper::MergeItems(_state.Items);
    _state.DebitCount += debitCount;
}

bool CommunityChestManager::IsAvailable(int64_t unixTime) const
{
    // The comparison is strict: with AvailableAt at 100 the chest opens at 101.
    return _state.AvailableAt == 0 || _state.AvailableAt < unixTime;
}

std::optional<List<ItemDefinition>> CommunityChestManager::Collect(int64_t unixTime)
{
    if (!IsAvailable(unixTime))
        return {};

    _state.AvailableAt = unixTime + _config.CooldownTime.Ticks() / TimeSpan::ticksPerSecond;
    _state.DebitCount = 0;
    // Leaves an empty list behind, so items added during the cooldown start a new pile.
    return std::exchange(_state.Items, List<ItemDefinition>::Empty());
}

}
