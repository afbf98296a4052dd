#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Shows what the player gets for inviting friends.
struct FriendsInvitePopupData : WindowData<WindowId::FriendsInvitePopup> {};
struct FriendsInviteInfoPopupData : WindowData<WindowId::FriendsInviteInfoPopup> {};
void AddFriendsInvitePopups(ModuleManager& modules);

}
