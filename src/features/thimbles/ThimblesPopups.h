#pragma once

#include "base/DateTime.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Announces a new event, and leads there.
struct EventThimblesIntroPopupData : GameWindowData<WindowId::EventThimblesIntroPopup> {
    std::string EventKey;
};

// Shows what each floor pays.
struct EventThimblesCheckpointsPopupData : WindowData<WindowId::EventThimblesCheckpointsPopup> {
    std::string EventKey;
};

struct EventThimblesEndPopupData : GameWindowData<WindowId::EventThimblesEndPopup> {};
struct EventThimblesInfoPopupData : WindowData<WindowId::EventThimblesInfoPopup> {};

// Exchanges the tokens that are left of an event.
struct EventThimblesConversionPopupData : GameWindowData<WindowId::EventThimblesConversionPopup> {
    std::string ResourceKey;
};

void AddThimblesPopups(ModuleManager& modules);

}
