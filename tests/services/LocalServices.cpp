#include "services/LocalServices.h"

#include "clients/profile/NotifyMessages.h"
#include "engine/platform/App.h"
#include "server/GrantedPurchases.h"

namespace Game {

LocalServices::LocalServices(AccountService::Mail mail, bool isShopDatabase)
    : accounts(std::move(mail)),
      configs(isShopDatabase)
{
    game.SetShop(shop);
    shop.Change([this](SampleShop& shop) {
        shop.GRANTED.Add(&game, [this](const SampleOrder& order) {
            push.Push({PushOf(Profile::OfferPurchasedNotifyMessage{.Purchase = ToPurchase(order)})});
        });
        shop.PROGRESSED.Add(&game, [this](int64_t, const OfferProgressNotifyEvent& event) {
            push.Push({{.Scope = "offers.logic", .Type = "progress", .Payload = Json::Of(event)}});
        });
    });
    game.PUSHED.Add(&game, [this](const NotifyMessage& message) { push.Push({message}); });
    game.THROWN.Add(&race, [this](const auto& events, int32_t bet) { race.AddPoints(events, bet); });
    race.PUSHED.Add(&race, [this](const NotifyMessage& message) { push.Push({message}); });
    race.PAID.Add(&game, &GameServices::Give);
}

LocalSettings LocalServices::Settings() const
{
    return {.Test = {.Account = accounts.Url(),
                .Analytics = analytics.Url(),
                .Configs = configs.Url(),
                .Friends = friends.Url(),
                .Hub = push.HubUrl(),
                .Leaderboards = ladders.Url(),
                .Logs = logs.Url(),
                .Notifications = tokens.Url(),
                .Notify = push.Url(),
                .Profiles = profiles.Url(),
                .Realtime = realtime.Url(),
                .Shop = shop.Url(),
                .Tourneys = race.Url()},
        .TimeServers = {time.Address()},
        .IsServerLogEnabled = true,
        .Rpc = game.Settings(),
        .Overrides = {{App::Build().version, "STAGE"}}};
}

}
