/*
 * Answers when the present day starts and ends, which events the player has joined and what their
 * currencies and containers mean now. These methods store nothing: each answer is worked out from
 * the settings, the clock and the joined events. Questions about currencies and containers go
 * through HasJoined.
 */
#include "game/events/GameEventsManager.h"

#include "clients/profile/SettingsScopes.h"
#include "game/events/GameThimbleUIData.h"
#include "game/events/IJoinedEvents.h"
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
    // With a threshold of one hour, an event with 50 minutes left is closed.
    return active.FinishAt - _clock->GetTime().dateTime >= active.ActivationThreshold;
}

bool GameEventsManager::HasJoined(const String& eventKey) const
{
    return _joined && _joined->HasJoined(eventKey);
}

bool GameEventsManager::IsEventActive(const String& resourceKey) const
{
    return std::ranges::any_of(
        _settings->Get<ThimbleEventScopeDto>().Items, [&](const ThimbleEventDto& event) {
            return event.ResourceKeys.Contains(resourceKey) && HasJoined(event.Key);
        });
}

std::string GameEventsManager::GetEventResourceIcon(const String& resourceKey) const
{
    // An event that the player has joined goes first, as several may share a currency. If no event
    // knows the currency, its key is returned in place of an icon.
    const auto& events = _settings->Get<ThimbleEventScopeDto>().Items;
    auto hasIt = [&](const ThimbleEventDto& event) { return event.ResourceKeys.Contains(resourceKey); };
    const auto* event = FindFirst(
        events, [&](const ThimbleEventDto& event) { return hasIt(event) && HasJoined(event.Key); });
    if (!event) // some are left of an earlier one
        event = FindFirst(events, hasIt);
    return std::string(event ? event->UI.As<GameThimbleUIData>().CurrencyIcon : resourceKey);
}

ItemDefinitionList GameEventsManager::OpenEventContainer(const ItemDefinition& item) const
{
    return Profile::OpenEventContainer(item, _settings->Get<EventContainerScopeDto>().Items,
        [this](const String& eventKey) { return HasJoined(eventKey); });
}

}
