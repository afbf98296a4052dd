#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Indicators.h"
#include "game/rewards/RewardCells.h"

namespace Game {

class ModuleManager;

// The panel of the event that the board is about: how far it is to the next reward, and which that is.
class GameCheckPointsView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, picture); // where points fly to
    SLOT(Text, title);
    SLOT(Text, timeLeft);
    SLOT(ProgressBar, progress);
    SLOT(Image, point);
    SLOT(RewardCellsView, rewards);
    SLOT(RewardCellsView, won); // below it, before they fly to their counters
    SLOT(Image, completed);
};

void AddCheckPointsPanel(ModuleManager& modules);

}
