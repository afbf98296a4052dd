/*
 * Puts the kit together in a context. `Extend` installs the classes that other code asks for, then
 * the services that have a start of their own, and last the `Initializer` that will run them.
 * `Services` is the one place that says in which order these stand and which of them wait for
 * others. Nothing is started here: that happens when `Initializer::Init` is called.
 */
#include "sdk/start/KitExtension.h"

#include "sdk/account/AccountRequests.h"
#include "sdk/account/FastOperations.h"
#include "sdk/account/SessionSaver.h"
#include "sdk/account/SocialLogins.h"
#include "sdk/account/ZandorraIdAnalytics.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/account/overlay/ZandorraIdOverlay.h"
#include "sdk/core/CoreService.h"
#include "sdk/events/EventBase.h"
#include "sdk/files/KitFiles.h"
#include "sdk/friends/FriendsService.h"
#include "sdk/gameservices/GameAvailabilityService.h"
#include "sdk/gameservices/GameSegmentationService.h"
#include "sdk/gameservices/GamesManagementService.h"
#include "sdk/gameservices/leaderboard/LeaderboardService.h"
#include "sdk/gameservices/signals/SignalBusService.h"
#include "sdk/log/ServerLogs.h"
#include "sdk/notifications/NotificationsService.h"
#include "sdk/notify/NotifyConfirmationService.h"
#include "sdk/notify/NotifyService.h"
#include "sdk/profiles/ProfilesModuleAnalytics.h"
#include "sdk/profiles/ProfilesService.h"
#include "sdk/remoteconfigs/AdvertisingConfigService.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/requests/Requester.h"
#include "sdk/sessions/ClientAnalyticsService.h"
#include "sdk/shop/IAPAnalytics.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/shop/history/IapStatsService.h"
#include "sdk/shop/history/RecencyService.h"
#include "sdk/shop/history/RfmService.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/ChainOfferService.h"
#include "sdk/shop/logics/IapNotifyService.h"
#include "sdk/shop/logics/OfferProgressChainService.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "sdk/shop/logics/StampsService.h"
#include "sdk/shop/offers/DbCatalogue.h"
#include "sdk/shop/offers/JsonCatalogue.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/offers/TriggerOfferService.h"
#include "sdk/shop/orders/PlatformStore.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/shop/orders/WebViewStore.h"
#include "sdk/start/Initializer.h"
#include "sdk/support/SupportQuestions.h"
#include "sdk/support/SupportTickets.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "sdk/texts/Localization.h"
#include "sdk/time/NtpTimer.h"
#include "sdk/tourneys/TourneysService.h"
#include "sdk/udp/UdpService.h"
#include "sdk/updates/UpdateManager.h"

namespace ZandorraSDK {

// The services in order, and what each needs.
static ServiceList Services()
{
    // The first type is the service, the others are what it needs. A need must stand further up,
    // or `Initializer::RunAll` throws. The first four need nothing, so they wait for nobody. If
    // `CoreService` fails, `ZandorraIdService` and `RemoteConfigsService` end with
    // `DependencyNotInitialized`, and so does `IapService` after them, while `ServerLogs`,
    // `NtpTimer` and `UdpService` go on. Leaving out `ZandorraIdService` by the context's `ignore`
    // fails the two below it in the same way.
    return {
        Starts<ServerLogs>(), Starts<NtpTimer>(), Starts<UdpService>(), Starts<CoreService>(),
        Starts<ZandorraIdService, CoreService>(),
        Starts<RemoteConfigsService, CoreService, ZandorraIdService>(),
        Starts<IapService, ZandorraIdService, RemoteConfigsService>(50), // seconds
    };
}

// A class that is only installed here, without an entry in `Services`, is never called by the
// `Initializer`: it gets no `Init`, no `Fetch` and no time limit. To give a class a start of its
// own, add it to the list, below all that it needs.
void KitExtension::Extend(IContext& context)
{
    context.Install<ZandorraSettings>();
    context.Install<EventBase>();
    context.Install<KitFiles>();
    context.Install<Requester>();
    context.Install<UpdateManager>();
    context.Install<Localization>();
    // For those who ask for the interface, as `StoreService` does. The class itself is installed
    // with the list at the end.
    context.Install<INtpTimer, NtpTimer>();
    context.Install<CoreStorage>();
    context.Install<SystemDataManager>();
    context.Install<EventSender>();
    context.Install<SessionManager>();
    context.Install<AnalyticsManager>();
    // `AnalyticsManager` is installed under its interface as well as under its own name, so it can
    // be asked for by either.
    context.Install<IAnalyticsService, AnalyticsManager>();
    context.Install<AdvertisingConfigService>();
    context.Install<GameSegmentationService>();
    context.Install<GameAvailabilityService>();
    context.Install<GamesManagementService>();
    context.Install<ClientAnalyticsService>();

    context.Install<ZandorraIdLocalStorage>();
    context.Install<ZandorraIdServer>();
    context.Install<ZandorraIdAnalytics>();
    context.Install<SocialLogins>();
    context.Install<AccountRequests>();
    context.Install<FastOperations>();
    // Both lines are needed as long as some code asks for the interface and some for the class.
    context.Install<IAccountOverlay, ZandorraIdOverlay>();
    context.Install<ZandorraIdOverlay>();
    context.Install<SessionSaver>();
    // Only the interface is named here, since `ZandorraIdService` itself comes with the list of
    // services.
    context.Install<IZandorraIdService, ZandorraIdService>();

    context.Install<FriendsService>();
    context.Install<ProfilesService>();
    context.Install<ProfilesRecencyService>();
    context.Install<ProfilesModuleAnalytics>();
    context.Install<NotifyConfirmationService>();
    context.Install<NotifyService>();
    context.Install<NotificationsService>();
    context.Install<LeaderboardService>();
    context.Install<SignalBusService>();
    context.Install<TourneysService>();

    context.Install<SampleShop>();
    context.Install<IapLocalStorage>();
    context.Install<IapHistory>();
    context.Install<IapStatsService>();
    context.Install<RecencyService>();
    context.Install<RfmService>();
    context.Install<IAPAnalytics>();
    context.Install<JsonCatalogue>();
    context.Install<DbCatalogue>();
    context.Install<OfferService>();
    context.Install<TriggerOfferService>();
    // `StoreService` injects both stores, so both are installed whichever one takes the payments.
    // Whether the web store can be used turns out later, in its `Init`, which reads the settings.
    context.Install<PlatformStore>();
    context.Install<WebViewStore>();
    context.Install<StoreService>();
    // Lets code ask about pending purchases through `IPurchasePlugin` without knowing the shop's
    // class.
    context.Install<IPurchasePlugin, StoreService>();
    context.Install<ChainOfferService>();
    context.Install<OfferTaskChainService>();
    context.Install<OfferProgressChainService>();
    context.Install<BattlePassService>();
    context.Install<StampsService>();
    context.Install<IapNotifyService>();

    context.Install<SupportServer>();
    context.Install<SupportQuestions>();
    context.Install<SupportPictures>();
    context.Install<SupportTickets>();
    context.Install<SupportOverlay>();

    ServiceList services = Services();
    // Each entry installs its own service. This has to be done before a run, as `Initializer::Run`
    // looks the service up in the context by the entry's `find`. A service added to the list
    // therefore needs no line of its own above, except for an interface.
    for (const ServiceInfo& service : services)
        service.install(context);
    // Installed as a finished object because its constructor takes the list. The list is moved
    // into it, so the loop over `services` must stay before this line.
    context.Install(std::make_shared<Initializer>(std::move(services)));
}

}
