#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// What the player gets for friends whom he brings along.
struct FriendsInvitePopupData : WindowData<WindowId::FriendsInvitePopup> {};
struct FriendsInviteInfoPopupData : WindowData<WindowId::FriendsInviteInfoPopup> {};
void AddFriendsInvitePopups(ModuleManager& modules);

}
