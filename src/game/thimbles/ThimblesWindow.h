#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The lift with the cups. `GameThimblesManager` opens it behind clouds.
struct EventThimblesWindowData : WindowData<WindowId::EventThimblesWindow> {
    static constexpr WindowTraits Traits{.Music = "mus_thimbles_theme", .KeepsNewsAway = true};

    std::string EventKey;
};
void AddThimblesWindow(ModuleManager& modules);

}
