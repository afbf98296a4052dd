#pragma once

#include "sdk/friends/FriendInfo.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Asks before it removes a friend.
struct FriendRemovePopupData : WindowData<"FriendRemovePopup"> {
    FriendInfo Friend;
};
void AddFriendRemovePopup(ModuleManager& modules);

}
