#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The album, and what fills it.
void InstallCards(IContext& game);

}
