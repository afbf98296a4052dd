/*
 * Answers questions about event currencies and containers from two sources: the thimbles manager
 * tells which events are on, and the settings hold what is known of events and containers.
 */
#include "game/thimbles/GameEventsManager.h"

#include "base/Find.h"
#include "game/thimbles/GameThimblesManager.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

using namespace Profile;

bool GameEventsManager::IsEventActive(const String& resourceKey) const
{
    return std::ranges::any_of(_thimbles->GetThimbles(), [&](const ThimbleDto& thimble) {
        return _thimbles->GetEvent(thimble.EventKey).ResourceKeys.Contains(resourceKey);
    });
}

std::string GameEventsManager::GetEventResourceIcon(const String& resourceKey) const
{
    // Searches the events in the settings, not the current thimbles, so an icon can be found
    // without a running event. The first match wins; without one, the key itself is returned as
    // the icon.
    const auto* event = FindFirst(_settings->Get<ThimbleEventScopeDto>().Items,
        [&](const ThimbleEventDto& event) { return event.ResourceKeys.Contains(resourceKey); });
    return std::string(event ? GameThimblesManager::GetUIData(*event).CurrencyIcon : resourceKey);
}

ItemDefinitionList GameEventsManager::OpenEventContainer(const ItemDefinition& item) const
{
    // The namespace must be written out, because the plain name would find this method. The
    // callback counts an event as on while some thimble carries its key.
    return Profile::OpenEventContainer(
        item, _settings->Get<EventContainerScopeDto>().Items, [this](const String& eventKey) {
            return FindBy(_thimbles->GetThimbles(), &ThimbleDto::EventKey, eventKey) != nullptr;
        });
}

}
