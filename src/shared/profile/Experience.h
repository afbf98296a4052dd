#pragma once

#include "shared/ClientEventBus.h"
#include "shared/Items.h"

namespace Shared::Profile {

using Shared::ImprovementType;

RECORD(ProfileExperienceItemInfoDto, Record,
    (String) Name,
    (String) Description,
    (String) Icon);

RECORD(ProfileExperienceCustomRequirement, Record, (int64_t) Dices);

// One level of a group of improvements.
RECORD(ProfileExperienceItemDto, Record,
    (String) Key,
    (String) GroupKey,
    (int32_t) Points, // the experience that reaches it
    (int32_t) Level,
    (String) ImprovementConfigKey,
    (ImprovementType) Type,
    (List<ItemDefinition>) Items,
    (Nested<ProfileExperienceItemInfoDto>) Info,
    (Nested<ProfileExperienceCustomRequirement>) CustomRequirement);

RECORD(ProfileExperienceItemState, Record,
    (String) GroupKey,
    (int32_t) Level,
    (ImprovementType) Type, // of the level that opened the group
    (String) ConfigKey);

RECORD(ProfileExperienceState, Record,
    (int32_t) Experience,
    (List<ProfileExperienceItemState>) Items);

// The rules of the player's experience. Every upgrade of the city earns some; it opens groups of improvements
// and raises their levels.
class ProfileExperienceManager : public Tracked {
public:
    static constexpr int32_t upgradeExperience = 1;

    Event<> CHANGED;
    Event<const Nested<ProfileExperienceItemState>&, const ProfileExperienceItemState&>
        ITEM_CHANGED; // old, new
    Event<const List<ItemDefinition>&> ITEMS_GRANTED;

    // `levels` are those of the player's segment.
    void Init(List<ProfileExperienceItemDto> levels, ProfileExperienceState state = {});

    // Hears of city upgrades from now on, from this bus only.
    void SetEventBus(ClientEventBus& bus);

    const ProfileExperienceState& GetState() const { return _state; }

    // Only a level reached with exactly its points grants its items.
    void SetExperience(int32_t experience);
    void AddExperience(int32_t experience) { SetExperience(_state.Experience + experience); }

    // Opens a group whose requirement the caller has found to be met. False when it is open or has none.
    bool OpenCustomGroup(std::string_view groupKey);

private:
    void OnCityUpgrade(const CityUpgradeEvent&) { AddExperience(upgradeExperience); }

    // The highest level of each group. Copies, because handlers may bring new settings while they are told.
    List<ProfileExperienceItemDto> GetReachedLevels() const;
    void Reach(const ProfileExperienceItemDto& level);

    List<ProfileExperienceItemDto> _levels;
    ProfileExperienceState _state;
    Ref<ClientEventBus> _bus;
};

}
