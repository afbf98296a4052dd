#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Indicators.h"
#include "game/rewards/RewardCells.h"

namespace Game {

// The panel of the event on the board, with the next reward and the way there.
class GameCheckPointsView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, picture); // points fly here
    SLOT(Text, title);
    SLOT(Text, timeLeft);
    SLOT(ProgressBar, progress);
    SLOT(Image, point);
    SLOT(RewardCellsView, rewards);
    SLOT(Image, gift);          // in place of more rewards than can be told apart there
    SLOT(RewardCellsView, won); // rewards that were just won; they fly from here to their counters
    SLOT(Image, completed);
};

void AddCheckPointsView(Views& views);

}
