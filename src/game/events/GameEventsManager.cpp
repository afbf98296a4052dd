#include "game/events/GameEventsManager.h"

#include "clients/profile/SettingsScopes.h"
#include "game/thimbles/GameThimblesManager.h"
#include "sdk/time/INtpTimer.h"
#include "server/RpcManager.h"

namespace Game {

using namespace Profile;

std::optional<ActiveEventDto> GameEventsManager::GetDay() const
{
    if (_rpc->Settings.Online)
        return {};
    CalendarClock clock = ClockOf(_settings->Get<CommonScopeDto>());
    DateTime today = clock.GetDailyPivot(_clock->GetTime().dateTime);
    return ActiveEventDto{.StartsAt = today, .FinishAt = today + clock.GetDayDuration()};
}

bool GameEventsManager::IsOpen(const ActiveEventDto& active) const
{
    return active.FinishAt - _clock->GetTime().dateTime >= active.ActivationThreshold;
}

bool GameEventsManager::IsEventActive(const String& resourceKey) const
{
    return std::ranges::any_of(_thimbles->GetThimbles(), [&](const ThimbleDto& thimble) {
        return _thimbles->GetEvent(thimble.EventKey).ResourceKeys.Contains(resourceKey);
    });
}

std::string GameEventsManager::GetEventResourceIcon(const String& resourceKey) const
{
    const auto* event = FindFirst(_settings->Get<ThimbleEventScopeDto>().Items,
        [&](const ThimbleEventDto& event) { return event.ResourceKeys.Contains(resourceKey); });
    return std::string(event ? GameThimblesManager::GetUIData(*event).CurrencyIcon : resourceKey);
}

ItemDefinitionList GameEventsManager::OpenEventContainer(const ItemDefinition& item) const
{
    return Profile::OpenEventContainer(
        item, _settings->Get<EventContainerScopeDto>().Items, [this](const String& eventKey) {
            return FindBy(_thimbles->GetThimbles(), &ThimbleDto::EventKey, eventKey) != nullptr;
        });
}

}
