#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The player's friends, and how to find them.
void InstallFriends(IContext& game);

// `InstallFriends` calls:
void InstallFriendsAnalytics(IContext& game);

}
