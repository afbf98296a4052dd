#pragma once

#include "framework/context/IContext.h"

namespace Game {

// Lets the managers begin with the states that they were given.
void InitGameManagers(IContext& context);

}
