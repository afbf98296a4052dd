#pragma once

#include "framework/context/IContext.h"

namespace Game {

// A few tasks for one day, with a main prize for all of them.
void InstallChallenges(IContext& game);

// `InstallChallenges` calls:
void InstallChallengeAnalytics(IContext& game);

}
