#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Game {

class ModuleManager;

// How many dice the player has and when more come, or how long throws are free.
class DiceProgressView : public Component {
public:
    SLOT(Image, icon);
    SLOT(CanvasGroup, stock);
    SLOT(Text, amount);
    SLOT(Text, refill);
    SLOT(CanvasGroup, freeTime);
    SLOT(Text, time);

    void CountTo(int64_t amount, int64_t limit);

private:
    int64_t _shown = 0;
};

void AddDiceProgress(ModuleManager& modules);

}
