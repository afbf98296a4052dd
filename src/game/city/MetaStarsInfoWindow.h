#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Explains what becomes of the stars that the city brings.
struct MetaStarsInfoWindowData : WindowData<WindowId::MetaStarsInfoWindow> {};
void AddMetaStarsInfoWindow(ModuleManager& modules);

}
