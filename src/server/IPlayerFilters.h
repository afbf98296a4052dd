#pragma once

#include "base/Json.h"

namespace Game {

// Tells whether the player belongs to those whom a part of the settings is for. Without it nobody does.
class IPlayerFilters {
public:
    virtual ~IPlayerFilters() = default;
    virtual void ResetDefaultCheckContext() = 0; // the next check looks at the player anew
    virtual bool CheckFilters(const Json& filters) = 0;
};

}
