#include "framework/events/EventCommandMap.h"

namespace ZandorraSDK::Events {

void EventCommandMap::Add(const std::string& type, Entry entry)
{
    _events->Listeners(type).Add(this, &EventCommandMap::Run);
    auto& entries = _entries[type];
    if (std::ranges::find(entries, entry.command, &Entry::command) == entries.end())
        entries.push_back(entry);
}

void EventCommandMap::Remove(const std::string& type, const ServiceClass* command)
{
    std::erase_if(_entries[type], [&](const Entry& entry) { return entry.command == command; });
}

void EventCommandMap::Run(Event& event)
{
    Injector& injector = _context->GetInjector();
    Ref<EventCommandMap> self(this); // a command may dispose the whole context
    std::shared_ptr<Event> borrowed(std::shared_ptr<void>(), &event);

    for (Entry entry : std::vector(_entries[event.Type()])) {
        if (entry.isOneTime)
            Remove(event.Type(), entry.command);

        injector.Map(typeid(event), Service(borrowed, dynamic_cast<void*>(&event)));
        auto command = injector.Create(*entry.command);
        static_cast<ICommand*>(entry.command->view(command.get()))->Execute();
        if (!self)
            return;
        injector.Unmap(typeid(event));
    }
}

}
