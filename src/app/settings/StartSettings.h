#pragma once

#include "base/Record.h"

namespace Game {

// Release stages by versions of the game: "DEVELOP", "STAGE" or "PRODUCTION".
RECORD(VersionsOverrides, Record, (Map<String, String>) Overrides);

// How this build of the game starts: `content/start/settings.json`, of which the file of `App::SettingsFile`
// may replace parts.
RECORD(StartSettings, VersionsOverrides,
    (String) ContentUrl, // of the web server with the game's content; none: there is nobody to ask
    (String) UpdateUrl,  // of the page where players get the game, if nobody says a better one
    (String) SiteUrl,    // without a slash at the end: there lie the legal pages, see `App::OpenUrl`
    (String) InviteUrl,  // to which players lead their friends; without a slash, too
    (float) SplashSeconds, // for which the first picture stays at least, once the environment is known
    (String) PictureUrl, // where the social network keeps its players' pictures; without a slash, too
    (Secret) AttributionKey, // these open outside services; one without a key isn't started
    (Secret) CrashReportKey,
    (Secret) AnalyticsKey,
    (Secret) ProductAnalyticsKey);

StartSettings ReadStartSettings();

}
