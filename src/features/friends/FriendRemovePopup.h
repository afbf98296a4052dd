#pragma once

#include "sdk/friends/FriendInfo.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Asks before a friend is none any more.
struct FriendRemovePopupData : WindowData<WindowId::FriendRemovePopup> {
    FriendInfo Friend;
};
void AddFriendRemovePopup(ModuleManager& modules);

}
