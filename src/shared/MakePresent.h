#pragma once

#include "base/Namespaces.h"

namespace Shared {

// Turns missing lists and maps into empty ones, as the services do: their states are compared with ours.
template <class... Values> void MakePresent(Values&... values)
{
    ((values.IsNull() ? void(values = Values::Empty()) : void()), ...);
}

}
