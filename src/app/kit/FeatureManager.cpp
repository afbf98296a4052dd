/*
 * Tells whether a feature is open to the player. A remote switch can close it for good; otherwise
 * the experience item that carries the feature's name decides, by points or by having been opened.
 * Changes of such items are passed on through STATE_CHANGED.
 */
#include "app/kit/FeatureManager.h"

#include "base/Find.h"

namespace Game {

void FeatureManager::Initialize()
{
    Manager::Initialize();
    // Experience may be absent. FindUnlock then finds nothing, and the remote switch alone
    // decides.
    if (_experience)
        _experience->CHANGE_ITEM_STATE.Add(this, &FeatureManager::OnItemChanged);
}

FeatureStatus FeatureManager::IsFeatureAvailable(FeatureType feature) const
{
    if (!IsFeatureAvailableRemote(feature))
        return FeatureStatus::Disabled;
    const auto* unlock = FindUnlock(feature);
    if (!unlock)
        return FeatureStatus::Available;
    // Needs no check for null, as an unlock is only found where there is experience.
    const Profile::ProfileExperienceState& state = *_experience->GetState();
    // With a custom requirement points are never enough; the item itself must be among the
    // player's.
    bool isReached = state.Experience >= unlock->Points && !unlock->CustomRequirement;
    bool isOpened = FindBy(state.Items, &IPlayerExperience::ItemState::GroupKey, unlock->GroupKey);
    return isReached || isOpened ? FeatureStatus::Available : FeatureStatus::NotEnoughExperience;
}

bool FeatureManager::IsFeatureAvailableRemote(FeatureType feature) const
{
    return _switches->Get(NameOf(feature), true);
}

int32_t FeatureManager::GetUnlockExperience(FeatureType feature) const
{
    const auto* unlock = FindUnlock(feature);
    return unlock ? unlock->Points : 0;
}

const Profile::ProfileExperienceItemDto* FeatureManager::FindUnlock(FeatureType feature) const
{
    if (!_experience)
        return nullptr;
    return FindFirst(_experience->GetLevels(), [name = NameOf(feature)](const auto& item) {
        // Items refer to features by the enum's names, so renaming a member there cuts it off from
        // its item.
        return item.Type == Profile::ImprovementType::Feature && item.GroupKey == name;
    });
}

void FeatureManager::OnItemChanged(
    const Nested<IPlayerExperience::ItemState>&, const IPlayerExperience::ItemState& item)
{
    for (FeatureType feature : EnumValues<FeatureType>()) {
        if (item.Type == Profile::ImprovementType::Feature && item.GroupKey == NameOf(feature))
            STATE_CHANGED.Invoke(feature);
    }
}

}
