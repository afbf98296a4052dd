#include "game/friends/Friends.h"

#include "game/friends/ConnectButton.h"
#include "game/friends/FriendRemovePopup.h"
#include "game/friends/FriendsInvitePopup.h"
#include "game/friends/FriendsWindow.h"
#include "game/friends/GameFriendsManager.h"
#include "game/friends/MyFriendsTab.h"
#include "game/friends/NewFriendsTab.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallFriends(IContext& game)
{
    game.Install<FacebookManager>();
    game.Install<GameFriendsManager>();
    for (auto add : {AddConnectButton, AddFriendRemovePopup, AddFriendsInvitePopups, AddFriendsWindow,
             AddMyFriendsTab, AddNewFriendsTab})
        add(*game.Get<ModuleManager>());
}

}
