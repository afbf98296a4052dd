#pragma once

#include "base/DateTime.h"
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

struct EventThimblesEndPopupData : GameWindowData<"EventThimblesEndPopup"> {};
struct EventThimblesInfoPopupData : WindowData<"EventThimblesInfoPopup"> {};

// Exchanges the tokens that are left of an event.
struct EventThimblesConversionPopupData : GameWindowData<"EventThimblesConversionPopup"> {
    std::string ResourceKey;
};

void AddThimblesPopups(ModuleManager& modules);

}
