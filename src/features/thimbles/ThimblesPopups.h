#pragma once

#include "base/DateTime.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Tells of a new event, and leads there.
struct EventThimblesIntroPopupData : GameWindowData<WindowId::EventThimblesIntroPopup> {
    std::string EventKey;
};

// What each floor pays.
struct EventThimblesCheckpointsPopupData : WindowData<WindowId::EventThimblesCheckpointsPopup> {
    std::string EventKey;
};

struct EventThimblesEndPopupData : GameWindowData<WindowId::EventThimblesEndPopup> {};
struct EventThimblesInfoPopupData : WindowData<WindowId::EventThimblesInfoPopup> {};

// Trades the tokens that are left of an event.
struct EventThimblesConversionPopupData : GameWindowData<WindowId::EventThimblesConversionPopup> {
    std::string ResourceKey;
};

void AddThimblesPopups(ModuleManager& modules);

}
