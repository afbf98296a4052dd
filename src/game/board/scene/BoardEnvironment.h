#pragma once

#include "game/cells/CommunityChestView.h"
#include "ui/windows/ModuleContainer.h"

namespace Game {

// What lies on and around the board, with those who stroll and drive there.
class BoardEnvironment : public ModuleContainer {
public:
    SLOT(CommunityChestView, communityChest);
    SLOT(SceneObject, mobs);

    // The middle is empty without them.
    void ShowBoardMobs(bool areShown)
    {
        mobs->SetActive(areShown);
        communityChest->signs->SetActive(areShown);
    }
};

}
