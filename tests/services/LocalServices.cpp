#include "services/LocalServices.h"

#include "engine/platform/App.h"

namespace Game {

LocalServices::LocalServices(AccountService::Mail mail, bool isShopDatabase)
    : accounts(std::move(mail)),
      configs(isShopDatabase)
{
    game.PUSHED.Add(&game, [this](const NotifyMessage& message) { push.Push({message}); });
}

LocalSettings LocalServices::Settings() const
{
    return {.Test = {.Account = accounts.Url(),
                .Analytics = analytics.Url(),
                .Attachments = helpDesk.Url(),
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
                .Support = helpDesk.Url()},
        .TimeServers = {time.Address()},
        .IsServerLogEnabled = true,
        .Rpc = game.Settings(),
        .Overrides = {{App::Build().version, "STAGE"}}};
}

}
