#pragma once

#include "framework/events/OneListener.h"

#include <unordered_map>

namespace ZandorraSDK {

class EventDispatcher;

// News for whoever listens to its type. Derived classes tell more.
class NamedEvent : public Tracked {
public:
    explicit NamedEvent(std::string type) : _type(std::move(type)) {}
    const std::string& Type() const { return _type; }

    Ref<EventDispatcher> Sender; // by whom it was delivered

private:
    std::string _type;
};

// For senders and listeners that share nothing but a word. No feature uses it; use an `Event` of the manager
// that has the news.
//
//     _events->Listeners("offer.bought").Add(this, &Quests::OnBought);
class EventDispatcher : public Tracked {
public:
    OneListener<NamedEvent&>& Listeners(const std::string& type) { return _listeners[type]; }

    void DispatchEvent(NamedEvent& event)
    {
        auto listeners = _listeners.find(event.Type());
        if (listeners == _listeners.end())
            return;
        event.Sender = this;
        listeners->second.Invoke(event);
    }

private:
    std::unordered_map<std::string, OneListener<NamedEvent&>> _listeners;
};

}
