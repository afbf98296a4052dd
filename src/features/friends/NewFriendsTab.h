#pragma once

#include "engine/ui/InfiniteScroll.h"
#include "features/friends/FriendRow.h"
#include "game/rewards/RewardCells.h"

namespace Game {

class ModuleManager;

// Who wants to be the player's friend, who may be one, and how to find others.
class NewFriendsTab : public Component {
public:
    Event<> SHOWN;

    SLOT(Text, myCode);
    SLOT(Button, copy);
    SLOT(InputField, code); // a friend's
    SLOT(Button, clear);
    SLOT(Button, find);
    SLOT(InfiniteScroll, list);
    TEMPLATE(Text, heading);
    TEMPLATE(FriendRow, request);
    TEMPLATE(FriendRow, suggestion);
    SLOT(LayoutRect, empty);
    SLOT(Text, reason); // why it is
    SLOT(Button, invite);
    SLOT(RewardLineView, reward); // for the next friends who come

    void OnEnable() override { SHOWN.Invoke(); }
};

void AddNewFriendsTab(ModuleManager& modules);

}
