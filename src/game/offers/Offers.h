#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Which offers come by themselves, and when.
void InstallOffers(IContext& game);

}
