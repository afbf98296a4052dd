/*
 * Replaces a container item with the items of its events that are on, its base items, or both;
 * other items pass through unchanged.
 */
#include "shared/profile/EventContainers.h"

#include "base/Find.h"

namespace Shared::Profile {

ItemDefinitionList OpenEventContainer(const ItemDefinition& item, const List<EventContainerDto>& containers,
    const std::function<bool(const String& eventKey)>& isOn)
{
    const auto* key = item.Template.As<EventContainerItemTemplate>();
    if (!key)
        return {item};
    const EventContainerDto* container = FindBy(containers, &EventContainerDto::Key, key->ContainerKey);
    // An unknown container gives nothing, not itself.
    if (!container)
        return {};
    ItemDefinitionList items;
    for (const EventDefinitionDto& event : container->EventDefinitions) {
        if (isOn(event.EventKey))
            items.Append(event.EventItems);
    }
    // Base items come last, after those of the events.
    if (container->MergeItems || items.empty())
        items.Append(container->BaseItems);
    return items;
}

}
