#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// The tasks of the day, and the rewards of the week, which their medals reach.
struct DailyQuestsWindowData : WindowData<"DailyQuestsWindow"> {
    static constexpr WindowTraits Traits{.KeepsHud = true};
};
void AddDailyQuestsWindow(ModuleManager& modules);

}
