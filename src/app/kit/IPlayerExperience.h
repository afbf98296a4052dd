#pragma once

#include "base/Event.h"
#include "shared/profile/Experience.h"

namespace Game {

// What the player has reached, and what each step opens. Whoever keeps the player's experience installs it.
class IPlayerExperience {
public:
    virtual ~IPlayerExperience() = default;

    // (old, new) of a group that was opened, which is missing before, or has reached a higher level.
    using ItemState = Profile::ProfileExperienceItemState;
    Event<const Nested<ItemState>&, const ItemState&> CHANGE_ITEM_STATE;

    virtual const Profile::ProfileExperienceState* GetState() const = 0;
    virtual const List<Profile::ProfileExperienceItemDto>& GetLevels() const = 0; // missing until it is known
};

}
