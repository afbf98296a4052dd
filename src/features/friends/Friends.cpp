/*
 * Puts the friends feature into the game: its managers and analytics, then its windows, tabs and
 * buttons, and last its entries in the lobby. The module manager and the lobby menus are used at
 * once and without a test, so both have to be installed before.
 */
#include "features/friends/Friends.h"

#include "features/friends/ConnectButton.h"
#include "features/friends/FriendRemovePopup.h"
#include "features/friends/FriendsInvitePopup.h"
#include "features/friends/FriendsWindow.h"
#include "features/friends/GameFriendsManager.h"
#include "features/friends/MyFriendsTab.h"
#include "features/friends/NewFriendsTab.h"
#include "features/friends/ReferralManager.h"
#include "features/friends/SwitchOpponentPopup.h"
#include "game/lobby/LobbyMenus.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallFriends(IContext& game)
{
    game.Install<GameFriendsManager>();
    game.Install<ReferralManager>();
    InstallFriendsAnalytics(game);
    // The functions must share one signature to stand in this list.
    for (auto add : {AddConnectButton, AddFriendRemovePopup, AddFriendsInvitePopups, AddFriendsWindow,
             AddMyFriendsTab, AddNewFriendsTab, AddSwitchOpponentPopup})
        add(*game.Get<ModuleManager>());
    auto& menus = *game.Get<LobbyMenus>();
    // The button knows the window only by its id, and its news are the friend requests that
    // GameFriendsManager counts.
    menus.Add(LobbyMenuButton{.Place = 40,
        .Picture = "icon_friends",
        .Caption = "LOBBY_FRIENDS",
        .Click = "LobbyFriends",
        .Window = FriendsWindowData::Id(),
        .News = BubbleNotificationType::FriendsRequests,
        .Feature = FeatureType::Friends,
        .After = TutorialType::NewDistrict,
        .Link = UILinkKey::GameMenu_FriendsButton});
    menus.Add(LobbyMenuEntry{80, "icon_join_us", "MENU_JOIN_US", FriendsInvitePopupData::Id()});
}

}
