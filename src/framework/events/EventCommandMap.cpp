/*
 * Makes a command for each event of its type, runs it and drops it. Add hooks Run to the
 * dispatcher once per type, and Run works through the entries of that type.
 */
#include "framework/events/EventCommandMap.h"

namespace ZandorraSDK {

void EventCommandMap::Add(const std::string& type, Entry entry)
{
    _events->Listeners(type).Add(this, &EventCommandMap::Run);
    auto& entries = _entries[type];
    if (std::ranges::find(entries, entry.command, &Entry::command) == entries.end())
        entries.push_back(entry);
}

void EventCommandMap::Remove(const std::string& type, const ServiceClass* command)
{
    // The listener stays; with no entries left, Run does nothing.
    std::erase_if(_entries[type], [&](const Entry& entry) { return entry.command == command; });
}

bool EventCommandMap::Has(const std::string& type, const ServiceClass* command) const
{
    auto entries = _entries.find(type);
    return entries != _entries.end() && std::ranges::any_of(entries->second, [=](const Entry& entry) {
        return !command || entry.command == command;
    });
}

void EventCommandMap::Run(NamedEvent& event)
{
    Ref<EventCommandMap> self(this); // a command may dispose the whole context
    // Goes over a copy, as commands may add or remove entries; one added now waits for the next
    // event.
    for (Entry entry : std::vector(_entries[event.Type()])) {
        // Removed first, or an event of this type sent by the command would run it again.
        if (entry.isOneTime)
            Remove(event.Type(), entry.command);
        auto command = _context->GetInjector().Create(*entry.command);
        static_cast<ICommand*>(entry.command->view(command.get()))->Execute(event);
        if (!self)
            return;
    }
}

}
