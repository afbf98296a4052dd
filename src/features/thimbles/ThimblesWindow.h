#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The lift with the cups. `GameThimblesManager` opens it behind clouds.
struct EventThimblesWindowData : WindowData<WindowId::EventThimblesWindow> {
    static constexpr WindowTraits Traits{.Music = "mus_thimbles_theme", .KeepsNewsAway = true};

    std::string EventKey;
    bool AreCupsExplained = false; // they stay up as long as somebody tells what lies there
};
void AddThimblesWindow(ModuleManager& modules);

}
