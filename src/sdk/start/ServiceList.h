#pragma once

#include "framework/context/IContext.h"
#include "sdk/start/KitService.h"

namespace ZandorraSDK {

struct ServiceInfo {
    const std::type_info* type;
    std::vector<const std::type_info*> needs; // services further up in the list
    double timeout;                           // of the start and of each refresh, in seconds
    void (*install)(IContext& context);
    KitService* (*find)(IContext& context);
};

using ServiceList = std::vector<ServiceInfo>;

// A line of the list: the service, then all that must have started before.
template <std::derived_from<KitService> Service, std::derived_from<KitService>... Needs>
ServiceInfo Starts(double timeout = 20)
{
    return {&typeid(Service), {&typeid(Needs)...}, timeout,
        [](IContext& context) { context.Install<Service>(); },
        [](IContext& context) -> KitService* { return context.Get<Service>(); }};
}

}
