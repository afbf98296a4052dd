#pragma once

#include "app/kit/FeatureManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "base/Find.h"
#include "clients/profile/EventRecords.h"
#include "framework/log/Log.h"
#include "server/settings/GameSettingsManager.h"

#include <set>

namespace Game {

class IJoinedEvents;
class RpcManager;

// Knows which events the player can join, and what their currencies are worth now. While its event is on, a
// currency can be won; after that what is left can only be exchanged.
class GameEventsManager : public Manager {
public:
    // Without a service that begins events, they take turns, each from one midnight to the next.
    template <class Scope> std::optional<Profile::ActiveEventDto> GetEventOfDay() const
    {
        const auto& events = _settings->Get<Scope>().Items;
        auto day = GetDay();
        if (!day || events.empty())
            return {};
        int64_t number = day->StartsAt.Ticks() / (day->FinishAt - day->StartsAt).Ticks();
        day->EventKey = events[size_t(number % events.Count())].Key;
        return day;
    }
    // Returns the present day as an event without content. None where services begin the events.
    std::optional<Profile::ActiveEventDto> GetDay() const;

    // The part of an event that is meant for the player. None if the player can't join it, or can't any more.
    template <class Scope> const auto* FindSegment(const Profile::ActiveEventDto& active)
    {
        auto isMeant = [&](const auto& event) { return event.Key == active.EventKey; };
        const auto* event = FindFirst(_settings->Get<Scope>().Items, isMeant);
        if (!event)
            Log::Warning(LogChannel::Game, "The event {} has no settings", active.EventKey);
        bool isOpen = event && IsOpen(active);
        const auto* segment = isOpen ? _segmentation->FindSegment(*event) : nullptr;
        if (isOpen && !segment && !GetDay()) // else this is asked each second
            Log::Warning(LogChannel::Game, "Can't find segment for event {}", active.EventKey);
        return segment;
    }

    // Joins what the service has begun, one event at a time, because it may announce the same one twice.
    template <class Active>
    Task<> JoinEach(FeatureType feature, const List<Active>* begun, std::function<Task<>(Active)> join)
    {
        if (!_joining.insert(feature).second)
            co_return;
        for (size_t i = 0; i < begun->size(); ++i) { // the service may add some while another one is joined
            if (_features->IsFeatureAvailable(feature) == FeatureStatus::Available)
                co_await join((*begun)[i]);
        }
        _joining.erase(feature);
    }

    bool IsEventActive(const String& resourceKey) const;
    std::string GetEventResourceIcon(const String& resourceKey) const;

    // What the player gets for an item now. An event's container holds other things while that event is on.
    ItemDefinitionList OpenEventContainer(const ItemDefinition& item) const;

private:
    bool IsOpen(const Profile::ActiveEventDto& active) const;
    bool HasJoined(const String& eventKey) const;

    std::set<FeatureType> _joining; // features that are joining their events right now

    Inject<FeatureManager> _features{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<IJoinedEvents> _joined{this};
    Inject<INtpTimer> _clock{this};
    Inject<RpcManager> _rpc{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
