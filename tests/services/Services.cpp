/*
 * Runs the local services in one process for a game that is started separately. All of them are
 * constructed first, then their addresses are collected into one record, which is written as JSON
 * to the file named on the command line. After that the main thread only waits, while the services
 * answer.
 */
#include "engine/platform/Files.h"
#include "sdk/settings/ZandorraSettings.h"
#include "services/AccountService.h"
#include "services/AnalyticsService.h"
#include "services/ConfigsService.h"
#include "services/FriendListService.h"
#include "services/GameServices.h"
#include "services/LadderService.h"
#include "services/LogService.h"
#include "services/ProfileStoreService.h"
#include "services/PushService.h"
#include "services/PushTokenService.h"
#include "services/RealtimeService.h"
#include "services/TimeService.h"

#include <unistd.h>

using namespace ZandorraSDK;

// What the services replace in the game's settings.
RECORD(LocalSettings, Record,
    (KitHosts) Test,
    (List<String>) TimeServers,
    (bool) IsServerLogEnabled,
    (Game::RpcSettings) Rpc);

// Starts a local one of every service that the game talks to, writes their addresses into the named settings
// file and serves until it is ended.
int main(int count, char** arguments)
{
    // The program's own name counts too, so 2 means exactly one argument.
    if (count != 2) {
        fmt::print(stderr, "The name of a settings file is needed\n");
        return 2;
    }
    AccountService accounts([](const std::string& email, uint32_t code) {
        fmt::print("Mail to {}: your code is {}\n", email, code);
        // Output to a file or pipe is buffered, and without the flush the code might not show up
        // while the player waits for it.
        fflush(stdout);
    });
    AnalyticsService analytics;
    ConfigsService configs;
    FriendListService friends;
    Game::GameServices game;
    LadderService ladders;
    LogService logs;
    ProfileStoreService profiles;
    PushService push;
    RealtimeService realtime;
    TimeService time;
    PushTokenService tokens;

    // This has to follow the construction of the services, which supply the addresses. The push
    // service fills two entries, `Hub` and `Notify`, whereas `Notifications` belongs to the
    // service for push tokens.
    LocalSettings settings{.Test = {.Account = accounts.Url(),
                               .Analytics = analytics.Url(),
                               .Configs = configs.Url(),
                               .Friends = friends.Url(),
                               .Hub = push.HubUrl(),
                               .Leaderboards = ladders.Url(),
                               .Logs = logs.Url(),
                               .Notifications = tokens.Url(),
                               .Notify = push.Url(),
                               .Profiles = profiles.Url(),
                               .Realtime = realtime.Url()},
        .TimeServers = {time.Address()},
        .IsServerLogEnabled = true,
        .Rpc = game.Settings()};
    Files::Write(arguments[1], ToJson(settings, JsonLayout::Indented));
    // Keeps the services alive, as they are locals of this function and would be destroyed on
    // return.
    pause();
}
