#include "sdk/start/KitExtension.h"

#include "sdk/events/EventBase.h"
#include "sdk/files/KitFiles.h"
#include "sdk/gameservices/GamesManagementService.h"
#include "sdk/requests/Requester.h"
#include "sdk/start/Initializer.h"
#include "sdk/texts/Localization.h"
#include "sdk/updates/UpdateManager.h"

namespace ZandorraSDK {

// The services in order, and what each needs:
//
//     Starts<CoreService>(),
//     Starts<ZandorraIdService, CoreService>(),
//     Starts<IapService, RemoteConfigsService>(50), // seconds
static ServiceList Services()
{
    return {};
}

void KitExtension::Extend(IContext& context)
{
    context.Install<ZandorraSettings>();
    context.Install<EventBase>();
    context.Install<KitFiles>();
    context.Install<Requester>();
    context.Install<UpdateManager>();
    context.Install<Localization>();
    context.Install<GamesManagementService>();

    ServiceList services = Services();
    for (const ServiceInfo& service : services)
        service.install(context);
    context.Install(std::make_shared<Initializer>(std::move(services)));
}

}
