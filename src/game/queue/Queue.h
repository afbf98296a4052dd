#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Windows that open by themselves, one after another.
void InstallQueue(IContext& game);

}
