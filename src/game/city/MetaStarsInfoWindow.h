#pragma once

#include "ui/windows/WindowData.h"

namespace Game {

// Explains what the stars from the city are good for.
struct MetaStarsInfoWindowData : WindowData<"MetaStarsInfoWindow"> {};
void AddMetaStarsInfoWindow(ModuleManager& modules);

}
