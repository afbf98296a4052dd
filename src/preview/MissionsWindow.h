/*
 * Ties the missions window's data, which has no fields, to its window id and declares its
 * registration.
 */
#pragma once

#include "ui/windows/WindowData.h"

namespace Preview {

struct MissionsData : WindowData<WindowId::DailyQuestsWindow> {};
void AddMissionsWindow(ModuleManager& modules);

}
