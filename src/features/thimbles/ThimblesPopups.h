#pragma once

#include "game/rewards/PathStep.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Announces a new event, and leads there.
struct EventThimblesIntroPopupData : GameWindowData<"EventThimblesIntroPopup"> {
    std::string EventKey;
};

// Shows what each floor pays.
struct EventThimblesCheckpointsPopupData : WindowData<"EventThimblesCheckpointsPopup"> {
    std::string EventKey;
};

// Its view is known to the lesson that explains the floors.
class ThimbleFloorView : public Component {
public:
    SLOT(PathStepView, step);
    SLOT(Button, lock);
};

class EventThimblesCheckpointsPopupView : public Component {
public:
    SLOT(Text, timer);
    SLOT(ThimbleFloorView, main);
    SLOT(LayoutRect, floors);
    TEMPLATE(ThimbleFloorView, floor);
    SLOT(Button, close);
};

struct EventThimblesEndPopupData : GameWindowData<"EventThimblesEndPopup"> {};
struct EventThimblesInfoPopupData : WindowData<"EventThimblesInfoPopup"> {};

// Exchanges the tokens that are left of an event.
struct EventThimblesConversionPopupData : GameWindowData<"EventThimblesConversionPopup"> {
    std::string ResourceKey;
};

void AddThimblesPopups(ModuleManager& modules);

}
