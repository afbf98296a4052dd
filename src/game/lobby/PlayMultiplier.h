#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace Game {

class ModuleManager;

// The button that raises the bet, and a bubble that explains the new one. Other games with a bet use it too.
class PlayMultiplierView : public Component {
public:
    SLOT(Button, button);
    SLOT(Text, factor);
    SLOT(CanvasGroup, bubble);
    SLOT(Text, words);

    bool IsMaxMultiplier() const { return _isMax; }
    void SetMultiplier(int32_t multiplier, bool isMax, bool isFree = false);
    void ShowBubble(std::string_view text);
    Tween FadeIn();

private:
    Routine HideBubble();

    bool _isMax = false;
    RoutineHandle _hiding;
};

void AddPlayMultiplier(ModuleManager& modules);

}
