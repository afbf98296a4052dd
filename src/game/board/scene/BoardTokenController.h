#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Fields.h"

namespace Game {

class BaseCellView;

// The player's token. It stands on a cell and looks where it goes on.
class BoardTokenController : public Component {
public:
    SLOT(Transform, model);

    void MoveInstantly(const BaseCellView& cell);
    Tween MoveSmoothly(const BaseCellView& cell); // lets the token hop to the cell

    Tween Appear(const BaseCellView& cell); // lets the token fall from the sky
};

}
