#pragma once

#include "game/board/scene/CommunityChestView.h"
#include "game/board/scene/Park.h"
#include "ui/windows/ModuleContainer.h"

namespace Game {

// What lies on and around the board, with those who stroll and drive there.
class BoardEnvironment : public ModuleContainer {
public:
    SLOT(CommunityChestView, communityChest);
    SLOT(ParkView, park);
    SLOT(SceneObject, mobs);

    // Without the mobs the middle of the board is empty, too.
    void ShowBoardMobs(bool areShown)
    {
        mobs->SetActive(areShown);
        park->Object()->SetActive(areShown);
        communityChest->signs->SetActive(areShown);
    }
};

}
