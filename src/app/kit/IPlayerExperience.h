#pragma once

#include "base/Event.h"
#include "shared/profile/Experience.h"

namespace Game {

// What the player has reached, and what each step opens. Whoever keeps the player's experience installs it.
class IPlayerExperience {
public:
    virtual ~IPlayerExperience() = default;

    using ItemState = Profile::ProfileExperienceItemState;

    // The player has opened a group or reached a higher level of it. Tells its old state, which is missing if
    // it was opened, and its new one.
    Event<const Nested<ItemState>&, const ItemState&> CHANGE_ITEM_STATE;

    virtual const Profile::ProfileExperienceState* GetState() const = 0;
    virtual const List<Profile::ProfileExperienceItemDto>& GetLevels() const = 0; // missing until it is known
};

}
