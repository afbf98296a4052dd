#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Events in which the player lifts one of the porter's three cups.
void InstallThimbles(IContext& game);

// `InstallThimbles` calls:
void InstallThimblesAnalytics(IContext& game);
void InstallThimblesTutorials(IContext& game);

}
