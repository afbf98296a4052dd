/*
 * Installs the managers of the friends feature, then hands the module manager to each function
 * that adds a part of its interface. These functions must share one signature, since the braced
 * list they stand in has a single element type.
 */
#include "game/friends/Friends.h"

#include "game/friends/ConnectButton.h"
#include "game/friends/FriendRemovePopup.h"
#include "game/friends/FriendsInvitePopup.h"
#include "game/friends/FriendsWindow.h"
#include "game/friends/GameFriendsManager.h"
#include "game/friends/MyFriendsTab.h"
#include "game/friends/NewFriendsTab.h"
#include "game/friends/ReferralManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallFriends(IContext& game)
{
    game.Install<FacebookManager>();
    game.Install<GameFriendsManager>();
    game.Install<ReferralManager>();
    for (auto add : {AddConnectButton, AddFriendRemovePopup, AddFriendsInvitePopups, AddFriendsWindow,
             AddMyFriendsTab, AddNewFriendsTab})
        add(*game.Get<ModuleManager>());
}

}
