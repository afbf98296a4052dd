#pragma once

#include "shared/Items.h"

namespace Shared::Profile {

RECORD(EventDefinitionDto, Record,
    (String) EventKey,
    (List<ItemDefinition>) EventItems); // while the event is on

// An item that gives other things while certain events are on.
RECORD(EventContainerDto, Record,
    (String) Key,
    (bool) MergeItems, // the base items come in any case, not only when no event adds any
    (List<ItemDefinition>) BaseItems,
    (List<EventDefinitionDto>) EventDefinitions);

// What an item gives now: itself, if it is no container. One opens once, whatever its amount.
ItemDefinitionList OpenEventContainer(const ItemDefinition& item, const List<EventContainerDto>& containers,
    const std::function<bool(const String& eventKey)>& isOn);

}
