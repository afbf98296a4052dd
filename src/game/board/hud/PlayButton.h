#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

// The big button that throws the dice. Dice that the player wins fly here.
class PlayButtonView : public Component {
public:
    SLOT(Button, button);
};

void AddPlayButton(ModuleManager& modules);

}
