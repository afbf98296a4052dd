/*
 * Turns experience into levels of improvement groups and announces what changed. A city upgrade on
 * the bus adds experience, the highest reached level of each group is picked, and Reach stores it
 * and raises the events for that group. Groups with a custom requirement enter Reach through
 * OpenCustomGroup instead. CHANGED comes last, when the state is complete.
 */
#include "shared/profile/Experience.h"

#include "base/Find.h"
#include "shared/MakePresent.h"

namespace Shared::Profile {

void ProfileExperienceManager::Init(List<ProfileExperienceItemDto> levels, ProfileExperienceState state)
{
    _levels = std::move(levels);
    _state = std::move(state);
    MakePresent(_state.Items);
}

// Leaves the former bus first, or upgrades on both would earn experience.
void ProfileExperienceManager::SetEventBus(ClientEventBus& bus)
{
    if (_bus)
        _bus->CITY_UPGRADE.Remove(this, &ProfileExperienceManager::OnCityUpgrade);
    _bus = &bus;
    bus.CITY_UPGRADE.Add(this, &ProfileExperienceManager::OnCityUpgrade);
}

void ProfileExperienceManager::SetExperience(int32_t experience)
{
    // Stored first, because GetReachedLevels and Reach both read it. Less experience never lowers
    // a level, since Reach only goes up.
    _state.Experience = experience;
    for (const ProfileExperienceItemDto& level : GetReachedLevels())
        Reach(level);
    CHANGED.Invoke();
}

List<ProfileExperienceItemDto> ProfileExperienceManager::GetReachedLevels() const
{
    // Finds the top level of each group first, then collects the matching entries in settings
    // order. With levels at 0, 10 and 20 points and 15 experience, only the second is answered.
    Map<String, int32_t> highest;
    for (const ProfileExperienceItemDto& level : _levels) {
        if (level.Points > _state.Experience)
            continue;
        const int32_t* known = highest.Find(level.GroupKey);
        highest[level.GroupKey] = known ? std::max(*known, level.Level) : level.Level;
    }
    List<ProfileExperienceItemDto> reached;
    for (const ProfileExperienceItemDto& level : _levels) {
        const int32_t* top = highest.Find(level.GroupKey);
        if (top && *top == level.Level && level.CustomRequirement.IsNull())
            reached.push_back(level);
    }
    return reached;
}

void ProfileExperienceManager::Reach(const ProfileExperienceItemDto& level)
{
    Nested<ProfileExperienceItemState> old;
    ProfileExperienceItemState* group =
        FindBy(_state.Items, &ProfileExperienceItemState::GroupKey, level.GroupKey);
    if (!group) {
        group = &_state.Items.emplace_back();
        group->GroupKey = level.GroupKey;
        group->Type = level.Type;
    } else if (group->Level < level.Level) {
        // Taken before the change for the event below; it stays null for a group that has just
        // opened.
        old = *group;
    } else {
        // A level already held raises no events, so repeated calls grant nothing twice.
        return;
    }
    group->Level = level.Level;
    group->ConfigKey = level.ImprovementConfigKey;

    // Passes a copy, as a handler may change the list that group points into.
    ITEM_CHANGED.Invoke(old, ProfileExperienceItemState(*group));
    // Going from 9 to 11 experience raises a level at 10 points but grants no items; stopping at
    // 10 grants them. Custom groups skip this test.
    bool grantsItems = !level.CustomRequirement.IsNull() || _state.Experience == level.Points;
    if (grantsItems && !level.Items.empty())
        ITEMS_GRANTED.Invoke(level.Items);
}

bool ProfileExperienceManager::OpenCustomGroup(std::string_view groupKey)
{
    const ProfileExperienceItemDto* level = FindBy(_levels, &ProfileExperienceItemDto::GroupKey, groupKey);
    if (!level || level->CustomRequirement.IsNull() ||
        FindBy(_state.Items, &ProfileExperienceItemState::GroupKey, groupKey))
        return false;

    // The copy outlives a handler that replaces _levels during Reach.
    Reach(ProfileExperienceItemDto(*level));
    CHANGED.Invoke();
    return true;
}

}
