#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Four taps open the panel with shortcuts, four others the log. Whoever plays in production gets neither.
void InstallDeveloperTools(IContext& game);

}
