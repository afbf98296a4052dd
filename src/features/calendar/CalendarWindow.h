#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// A page with a gift for each day. One tap takes today's, then the window closes by itself.
struct CalendarWindowData : WindowData<"CalendarWindow"> {};
void AddCalendarWindow(ModuleManager& modules);

}
