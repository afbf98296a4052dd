#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The tasks of the day.
void InstallMissions(IContext& game);

// `InstallMissions` calls:
void InstallMissionsAnalytics(IContext& game);

}
