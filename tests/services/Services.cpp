#include "engine/platform/Files.h"
#include "sdk/settings/ZandorraSettings.h"
#include "services/AnalyticsService.h"
#include "services/LogService.h"

#include <unistd.h>

using namespace ZandorraSDK;

// What the services' addresses replace in the game's settings.
RECORD(LocalSettings, Record, (KitHosts) Test);

// Starts a local one of every service that the game talks to, writes their addresses into the named settings
// file and serves until it is ended.
int main(int count, char** arguments)
{
    if (count != 2) {
        fmt::print(stderr, "The name of a settings file is needed\n");
        return 2;
    }
    AnalyticsService analytics;
    LogService logs;

    LocalSettings settings{.Test = {.Analytics = analytics.Url(), .Logs = logs.Url()}};
    Files::Write(arguments[1], ToJson(settings, JsonLayout::Indented));
    pause();
}
