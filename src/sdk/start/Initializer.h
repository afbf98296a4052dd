#pragma once

#include "sdk/start/ServiceList.h"

namespace ZandorraSDK {

// Starts the kit's services, each as soon as those that it needs have started. A failed one fails those that
// need it, and no others.
class Initializer final : public Manager {
public:
    explicit Initializer(ServiceList services) : _services(std::move(services)) {}

    // Those that are at work when the game begins anew go on.
    Task<GlobalInitializerResult> Init();

    // Lets every service that has started ask its servers for what may have changed.
    Task<GlobalInitializerResult> Fetch() { return RunAll(Step::Fetch); }

private:
    NESTED_ENUM(Step, (Init), (Fetch));
    using Results = std::vector<Task<InitializerResult>>;

    Task<GlobalInitializerResult> RunAll(Step step);
    Results ResultsOfNeeds(const ServiceInfo& service, const Results& results) const;
    Task<InitializerResult> Run(ServiceInfo info, Step step, Results needs);
    static Task<InitializerResult> Call(Ref<KitService> service, Step step, double timeout);

    Inject<IContext> _context{this};

    ServiceList _services;
    Task<GlobalInitializerResult> _init;
};

}
