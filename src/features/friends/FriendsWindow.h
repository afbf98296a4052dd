#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The player's friends, and those who want to be.
struct FriendsWindowData : WindowData<"FriendsWindow"> {};
void AddFriendsWindow(ModuleManager& modules);

}
