#pragma once

#include "shared/Items.h"

namespace Shared::Profile {

ENUM(SkinType, (Tokens, 1), (Shields, 2), (Dices, 3));

RECORD(SkinDto, Record,
    (String) Key,
    (SkinType) Type);

// The reward for completing one of some blocks, counted from 0.
RECORD(SkinRewardDto, Record,
    (String) Key,
    (SkinType) Type,
    (int32_t) BlockIndexFrom,
    (int32_t) BlockIndexTill, // inclusive
    (List<ItemDefinition>) Items);

struct SkinsConfig {
    List<SkinDto> Skins;
    List<SkinRewardDto> Rewards;
    int32_t RewardBlockSize = 0; // how many skins of a type make a block
};

RECORD(SkinGroupItem, Record,
    (String) SkinKey,
    (bool) Selected); // set by the services only

RECORD(SkinGroup, Record,
    (String) SelectedSkinKey,
    (List<SkinGroupItem>) SkinItems,
    (List<String>) RewardTaken);

RECORD(SkinsState, Record, (Map<SkinType, SkinGroup>) SkinGroups);

// The rules of the player's skins: one of each type is selected, and every block of them has its reward.
class SkinsManager {
public:
    void Init(SkinsConfig config, SkinsState state = {});
    const SkinsState& GetState() const { return _state; }

    bool TrySelectSkin(SkinType type, std::string_view skinKey);

    // Answer the skin's settings; none when nothing changed. The first skin of a type is selected at once.
    const SkinDto* TryAddSkin(std::string_view skinKey);
    const SkinDto* TryRemoveSkin(std::string_view skinKey);

    // Claims the reward of a complete block. One that covers several blocks can be claimed once.
    std::optional<List<ItemDefinition>> TryCompleteBlock(SkinType type, int32_t blockIndex);

private:
    SkinsConfig _config;
    SkinsState _state;
};

}
