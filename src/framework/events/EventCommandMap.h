#pragma once

#include "framework/context/IContext.h"
#include "framework/events/EventDispatcher.h"

namespace ZandorraSDK {

// A piece of work that is made for one event, and gone when it is done.
class ICommand : public Tracked, public Injectable {
public:
    virtual void Execute(NamedEvent& event) = 0;
};

// Runs commands for events. No feature uses it; run an action in the handler of an `Event`.
//
//     commands.Add<SendReceipt>("offer.bought");
class EventCommandMap : public Tracked {
public:
    EventCommandMap(IContext& context, EventDispatcher& events) : _context(&context), _events(&events) {}

    // Commands run in the order of adding. A class that is there already stays as it is. A one-time command
    // runs for the next such event only.
    template <std::derived_from<ICommand> Command> void Add(const std::string& type, bool isOneTime = false)
    {
        Add(type, {&classOf<Command, ICommand>, isOneTime});
    }
    template <class Command> void Remove(const std::string& type)
    {
        Remove(type, &classOf<Command, ICommand>);
    }

    // Whether the command runs for such events, or any at all.
    template <class Command> bool Has(const std::string& type) const
    {
        return Has(type, &classOf<Command, ICommand>);
    }
    bool Has(const std::string& type) const { return Has(type, nullptr); }

private:
    struct Entry {
        const ServiceClass* command;
        bool isOneTime;
    };

    void Add(const std::string& type, Entry entry);
    void Remove(const std::string& type, const ServiceClass* command);
    bool Has(const std::string& type, const ServiceClass* command) const;
    void Run(NamedEvent& event);

    Ref<IContext> _context;
    Ref<EventDispatcher> _events;
    std::unordered_map<std::string, std::vector<Entry>> _entries;
};

}
