#pragma once

#include "framework/context/IContext.h"

namespace Game {

// A present for each day on which the player opens the game.
void InstallCalendar(IContext& game);

// `InstallCalendar` calls:
void InstallCalendarAnalytics(IContext& game);

}
