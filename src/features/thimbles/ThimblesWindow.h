#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The lift with the cups. `GameThimblesManager::OpenWindow` opens it behind clouds.
struct EventThimblesWindowData : WindowData<"EventThimblesWindow"> {
    static constexpr WindowTraits Traits{.Music = "mus_thimbles_theme", .KeepsNewsAway = true};

    std::string EventKey;
    bool AreCupsExplained = false; // the cups stay up while a tutorial explains what lies there
};
void AddThimblesWindow(ModuleManager& modules);

}
