#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/board/GamePlayButtonManager.h"

namespace Game {

class ModuleManager;

// The big button that throws the dice. Dice that the player wins fly here.
class PlayButtonView : public Component {
public:
    SLOT(CanvasGroup, shine); // shines behind the button while throws are free
    SLOT(Button, button);
    SLOT(CanvasGroup, roll); // these three stand on the button, one at a time
    SLOT(CanvasGroup, stop);
    SLOT(CanvasGroup, free);
    SLOT(Text, word);
    SLOT(Text, hint); // says that the button can be held
    SLOT(LayoutRect, arrow);
    SLOT(Image, ring); // runs out while it is held

    void Show(PlayButtonMode mode, PlayButtonState state);
    void ShowHint(bool isShown);
    void ShowHold(bool isHeld); // sparks fly if it is held long enough
    void ShowSparks();
    void TurnArrow();
};

void AddPlayButton(ModuleManager& modules);

}
