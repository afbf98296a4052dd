/*
 * Brings installed objects to life in rounds. Installing maps an object's type at once but queues
 * the rest; Start empties the queues, then leads the new objects through set-up, configuration,
 * initialisation and processing, and repeats while anything was queued meanwhile. The counts in
 * _done remember how far each step has come, so a later round, or one after an error, goes on
 * where the last stopped. Dispose walks the same list backwards.
 */
#include "framework/context/Context.h"

#include "base/Console.h"
#include "base/TypeName.h"
#include "framework/context/IInitialize.h"

#include <ranges>

namespace ZandorraSDK {

Context::Context(Ref<IContext> parent) : _injector(parent ? &parent->GetInjector() : nullptr)
{
    _injector.Map<Injector>().ToValue(_injector);
    _injector.Map<IContext>().ToValue(*this);
}

Context::~Context()
{
    Dispose();
}

void Context::Initialize()
{
    _isStarted = true;
    Start();
}

void Context::Add(std::unique_ptr<IExtension> extension)
{
    _newExtensions.push_back(std::move(extension));
    if (_isStarted)
        Start();
}

void Context::Add(Link link)
{
    _injector.Map(*link.Api, link.Instance);
    _newLinks.push_back(std::move(link));
    if (_isStarted)
        Start();
}

// Objects that are installed meanwhile, by an extension or while another one is initialised, have their turn
// in the loop.
void Context::Start()
{
    if (std::exchange(_isStarting, true))
        return;
    // Clears the flag also when an object throws; otherwise every later Start would return at
    // once.
    struct Turn {
        ~Turn() { isRunning = false; }
        bool& isRunning;
    } turn{_isStarting};

    do {
        Extend();
        InstallLinks();
        WakeUp();
    } while (!_newExtensions.empty() || !_newLinks.empty());
}

void Context::WakeUp()
{
    auto show = [this](Tracked& object, void (IProcessor::*step)(Tracked&)) {
        // By index and with a copy, because a processor may dispose the context, which empties
        // _objects under this loop.
        for (size_t i = 0; i < _objects.size(); ++i) {
            Installed kept = _objects[i];
            if (auto* processor = kept.As<IProcessor>())
                (processor->*step)(object);
        }
    };
    // Each step finishes with all new objects before the next begins: with A and B new, both are
    // configured before A is initialised.
    ForEachNew<Tracked>(&Steps::setUp, [&](Tracked& object) { show(object, &IProcessor::Setup); });
    ForEachNew<IConfigurable>(&Steps::configured, [&](IConfigurable& object) { object.Config(*this); });
    ForEachNew<IInitialize>(&Steps::initialized, [](IInitialize& object) { object.InitializeObject(); });
    ForEachNew<Tracked>(&Steps::processed, [&](Tracked& object) { show(object, &IProcessor::Process); });
}

void Context::Extend()
{
    while (!_newExtensions.empty()) {
        // Off the queue before it runs, as Extend may add further extensions to the back.
        auto extension = std::move(_newExtensions.front());
        _newExtensions.pop_front();
        extension->Extend(*this);
    }
}

void Context::InstallLinks()
{
    for (const Link& link : std::exchange(_newLinks, {})) {
        if (const auto& object = link.Instance.Object()) {
            _injector.InjectAny(*object);
            Keep(object, link.Name);
        } else if (const Service* service = _injector.Find(*link.Api)) {
            Keep(service->Object(), link.Name);
        }
    }
}

void Context::Keep(std::shared_ptr<Tracked> object, const std::string& name)
{
    if (!name.empty())
        _names.try_emplace(name, object.get());
    // An object installed under two types arrives here twice but is listed once, so it is
    // initialised and disposed once.
    bool isKnown =
        std::ranges::any_of(_objects, [&](const Installed& known) { return known.keeper == object; });
    if (!isKnown)
        _objects.push_back({object.get(), object});
}

std::vector<Ref<Tracked>> Context::Objects() const
{
    std::vector<Ref<Tracked>> objects;
    std::ranges::transform(_objects, std::back_inserter(objects), &Installed::object);
    return objects;
}

Tracked* Context::FindLink(const std::string& name) const
{
    auto found = _names.find(name);
    return found == _names.end() ? nullptr : found->second.Get();
}

void Context::Dispose()
{
    // Lookups end first, while these two locals still hold what was installed. As the list is left
    // empty, the destructor's call after an earlier Dispose finds no objects to dispose again.
    auto services = _injector.Clear();
    auto objects = std::exchange(_objects, {});
    // With the counts at zero, a ForEachNew that is still running ends: its next count is min(0 +
    // 1, 0) = 0.
    _done = {};

    for (const Installed& installed : std::views::reverse(objects)) {
        try {
            if (auto* object = installed.As<IInitialize>())
                object->DisposeObject();
        } catch (...) {
            Console::CaughtException(TypeNameOf(*installed.object));
        }
    }

    services.clear(); // only now are the objects free to go, the last one first
    while (!objects.empty())
        objects.pop_back();
}

}
