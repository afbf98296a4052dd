#pragma once

#include "engine/scene/Fields.h"

namespace Game {

// What lies around the board, with those who stroll and drive there.
class BoardEnvironment : public Component {
public:
    SLOT(Transform, communityChest); // stands in the middle of the board
    SLOT(SceneObject, mobs);

    void ShowBoardMobs(bool areShown) { mobs->SetActive(areShown); }
};

}
