#pragma once

#include "sdk/start/ServiceList.h"

namespace ZandorraSDK {

// What a run leaves out. A game that does without a part of the kit names its services here:
//
//     _initializer->Init({.ignore = {TypeName<IapService>()}});
struct InitializationContext {
    std::vector<std::string> ignore; // full names; whoever needs one of them fails
};

// A service that is at work, or waits for those that it needs.
struct TaskData {
    std::string taskName; // the class's full name
    Task<InitializerResult> task;
};

// Starts the kit's services, each as soon as those that it needs have started. A failed one fails those that
// need it, and no others.
class Initializer final : public Manager {
public:
    explicit Initializer(ServiceList services) : _services(std::move(services)) {}

    // Starts all services. If a start is at work when the game begins anew, it goes on.
    Task<GlobalInitializerResult> Init(InitializationContext context = {});

    // Lets every service that has started ask its servers for what may have changed.
    Task<GlobalInitializerResult> Fetch(InitializationContext context = {})
    {
        return RunAll(Step::Fetch, std::move(context));
    }

    // What the latest run still waits for, to see who holds up the start.
    std::vector<TaskData> GetRunningInits() const;

private:
    NESTED_ENUM(Step, (Init), (Fetch));
    using Results = std::vector<Task<InitializerResult>>;

    Task<GlobalInitializerResult> RunAll(Step step, InitializationContext context);
    Results ResultsOfNeeds(const ServiceInfo& service, const Results& results) const;
    Task<InitializerResult> Run(ServiceInfo info, Step step, Results needs, bool isIgnored);
    static Task<InitializerResult> Call(Ref<KitService> service, Step step, double timeout);

    Inject<IContext> _context{this};

    ServiceList _services;
    Task<GlobalInitializerResult> _init;
    Results _latest; // of the services, in the order of their list
};

}
