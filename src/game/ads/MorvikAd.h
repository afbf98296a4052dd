#pragma once

#include "framework/actions/ActionBase.h"

namespace Game {

class BoardView;
class ModuleManager;

// Lets the bird come and offer what an advertisement pays.
void AddMorvikAd(ModuleManager& modules);

// Sends the bird away, until there is a reason to come again. For whoever needs a clear view of the board.
class MorvikAdHideAction : public ActionBase {
    bool Do() override;

    Inject<BoardView> _board{this};
};

}
