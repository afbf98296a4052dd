/*
 * Lets the panel open the window for removing a friend, describes the configuration of the friends
 * list, and adds a switch for fake friends.
 */
#include "devtools/cheats/Cheats.h"
#include "features/friends/FriendRemovePopup.h"
#include "features/friends/GameFriendsManager.h"

namespace Game {

namespace {

class FriendsCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        // The friend is made up here, so the window can be shown without a real one.
        AddWindow([] {
            return FriendRemovePopupData{.Friend = {.UID = 12345678, .Name = "Ada", .Experience = 120}};
        });
        AddConfig<FriendListSettings>("friends_settings");
    }

    std::vector<Cheat> GetRows() override
    {
        return {{CheatCategory::Common, CheatPlace::Everywhere, "Use fake Friends",
            CheatSwitch{[this] { return _friends->UseFakeFriends; },
                [this](bool isFake) { _friends->UseFakeFriends = isFake; }}}};
    }

    Inject<GameFriendsManager> _friends{this};
};

}

void InstallFriendsCheats(IContext& game)
{
    game.Install<FriendsCheats>();
}

}
