#pragma once

#include "engine/ui/InfiniteScroll.h"
#include "features/friends/FriendRow.h"
#include "game/rewards/RewardCells.h"

namespace Game {

class ModuleManager;

// Requests from players who want to be friends, suggestions, and ways to find others.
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
    SLOT(Text, reason); // why the list is empty
    SLOT(Button, invite);
    SLOT(RewardLineView, reward); // for the next friends who are invited

    void OnEnable() override { SHOWN.Invoke(); }
};

void AddNewFriendsTab(ModuleManager& modules);

}
