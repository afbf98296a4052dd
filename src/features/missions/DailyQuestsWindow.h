#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The day's tasks, and the rewards that their medals bring in the course of the week.
struct DailyQuestsWindowData : WindowData<WindowId::DailyQuestsWindow> {
    static constexpr WindowTraits Traits{.KeepsHud = true};
};
void AddDailyQuestsWindow(ModuleManager& modules);

}
