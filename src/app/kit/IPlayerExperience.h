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
    Event<> CHANGE_PROGRESS;

    virtual const Profile::ProfileExperienceState* GetState() const = 0; // none until it is known
    virtual const List<Profile::ProfileExperienceItemDto>& GetSettings() const = 0;
    virtual float GetExperienceProgress() const = 0; // the part of the way to the next step
};

}
