#pragma once

#include "base/Namespaces.h"

namespace Game {

// Lets missing settings read as empty ones.
template <class Settings> const Settings& OrEmpty(const Settings* settings)
{
    static const Settings empty{};
    return settings ? *settings : empty;
}

}
