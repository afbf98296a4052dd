#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "ui/windows/ModuleContainer.h"

namespace Game {

// The root of every window: what all of them have, and how they come and go.
class WindowView : public ModuleContainer {
public:
    using Needs = CanvasGroup;

    OPTIONAL(Graphic, veil); // behind the card, over the whole screen
    OPTIONAL(LayoutRect, card);
    OPTIONAL(Button, close); // a tap on the veil does the same

    void OnStart() override;
    void ShowVeil(bool isShown);

    // Takes no more touches, and is gone when the motion is over.
    void Leave();
};

}
