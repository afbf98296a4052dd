#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Cards that fill with balls, one for each purchase.
void InstallStampClub(IContext& game);

}
