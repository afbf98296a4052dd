#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Shows what the player gets for inviting friends.
struct FriendsInvitePopupData : WindowData<"FriendsInvitePopup"> {};
struct FriendsInviteInfoPopupData : WindowData<"FriendsInviteInfoPopup"> {};
void AddFriendsInvitePopups(ModuleManager& modules);

}
