#pragma once

#include "shared/Items.h"

namespace Game {

// Without it no event is active.
class IGameEvents {
public:
    virtual ~IGameEvents() = default;
    virtual bool IsEventActive(const String& resourceKey) const = 0;
    virtual ItemDefinitionList OpenEventContainer(const ItemDefinition& container) const = 0;
};

}
