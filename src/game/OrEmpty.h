#pragma once

#include "base/Namespaces.h"

namespace Game {

// Settings that nobody has made read as empty ones.
template <class Settings> const Settings& OrEmpty(const Settings* settings)
{
    static const Settings empty{};
    return settings ? *settings : empty;
}

}
