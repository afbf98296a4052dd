#pragma once

#include "game/cells/CommunityChestView.h"

namespace Game {

// What lies around the board, with those who stroll and drive there.
class BoardEnvironment : public Component {
public:
    SLOT(CommunityChestView, communityChest);
    SLOT(SceneObject, mobs);

    void ShowBoardMobs(bool areShown) { mobs->SetActive(areShown); }
};

}
