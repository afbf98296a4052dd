#pragma once

#include "sdk/shop/logics/Stamps.h"
#include "ui/windows/WindowData.h"

namespace Game {

// Cards that fill with balls, one for each purchase.
struct EventStampClubWindowData : WindowData<"EventStampClubWindow"> {
    StampsInfo Info;
};
void AddStampClubWindow(ModuleManager& modules);

}
