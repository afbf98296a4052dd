#pragma once

#include "engine/ui/InfiniteScroll.h"
#include "features/friends/FriendRow.h"

namespace Game {

class ModuleManager;

// The player's place among friends, in the region and in the world.
class MyFriendsTab : public Component {
public:
    Event<> SHOWN;

    SLOT(Tabs, rankings);
    SLOT(InfiniteScroll, list);
    TEMPLATE(FriendRow, ranked);
    TEMPLATE(FriendRow, pal);
    SLOT(LayoutRect, empty);
    SLOT(Text, reason); // why the list is empty

    void OnEnable() override { SHOWN.Invoke(); }
};

void AddMyFriendsTab(ModuleManager& modules);

}
