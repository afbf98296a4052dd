/*
 * Keeps the skins a player owns, grouped by type, and pays for complete blocks of them. Init comes
 * first, since the other methods match keys against the settings and state it stores. Adding or
 * removing finds the skin's type in the settings and changes that group, and the size of the group
 * then decides which blocks count as complete.
 */
#include "shared/profile/Skins.h"

#include "base/Find.h"
#include "shared/MakePresent.h"

namespace Shared::Profile {

void SkinsManager::Init(SkinsConfig config, SkinsState state)
{
    _config = std::move(config);
    _state = std::move(state);
    MakePresent(_state.SkinGroups);
}

bool SkinsManager::TrySelectSkin(SkinType type, std::string_view skinKey)
{
    SkinGroup* group = _state.SkinGroups.Find(type);
    if (!group || !FindBy(group->SkinItems, &SkinGroupItem::SkinKey, skinKey))
        return false;

    group->SelectedSkinKey = skinKey;
    return true;
}

const SkinDto* SkinsManager::TryAddSkin(std::string_view skinKey)
{
    const SkinDto* skin = FindBy(_config.Skins, &SkinDto::Key, skinKey);
    if (!skin)
        return nullptr;
    // Reached only with a known key, so an unknown skin leaves the groups as they are.
    SkinGroup& group = _state.SkinGroups[skin->Type];
    if (FindBy(group.SkinItems, &SkinGroupItem::SkinKey, skinKey))
        return nullptr;

    group.SkinItems.push_back({.SkinKey = skin->Key});
    if (group.SkinItems.size() == 1)
        group.SelectedSkinKey = skin->Key;
    return skin;
}

const SkinDto* SkinsManager::TryRemoveSkin(std::string_view skinKey)
{
    const SkinDto* skin = FindBy(_config.Skins, &SkinDto::Key, skinKey);
    SkinGroup* group = skin ? _state.SkinGroups.Find(skin->Type) : nullptr;
    bool isRemoved = group && group->SkinItems.RemoveWhere(
                                  [&](const SkinGroupItem& item) { return item.SkinKey == skinKey; }) > 0;
    return isRemoved ? skin : nullptr;
}

std::optional<List<ItemDefinition>> SkinsManager::TryCompleteBlock(SkinType type, int32_t blockIndex)
{
    const SkinRewardDto* reward = FindFirst(_config.Rewards, [&](const SkinRewardDto& reward) {
        return reward.Type == type && reward.BlockIndexFrom <= blockIndex &&
               blockIndex <= reward.BlockIndexTill;
    });
    SkinGroup* group = _state.SkinGroups.Find(type);
    if (!reward || !group || _config.RewardBlockSize == 0)
        return {};
    // Whole division drops the unfinished block: 7 skins in blocks of 3 make 2, so indexes 0 and 1
    // can be claimed and 2 cannot. The claim is remembered by the reward's key, so it stays taken
    // when skins are removed later.
    int32_t completeBlocks = group->SkinItems.Count() / _config.RewardBlockSize;
    if (blockIndex >= completeBlocks || group->RewardTaken.Contains(reward->Key))
        return {};

    group->RewardTaken.push_back(reward->Key);
    return reward->Items;
}

}
