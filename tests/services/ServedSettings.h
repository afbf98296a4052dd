#pragma once

#include "engine/net/LocalServer.h"
#include "server/settings/SettingsScopes.h"
#include "shared/Protocol.h"

namespace Game {

// What a service tells of its settings, which are those that come with the game.
class ServedSettings {
public:
    explicit ServedSettings(SettingsService service);

    // Answers a request for "summary/data", "summary/info" or a scope. If the game knows the newest version
    // already, it gets only the status 304.
    LocalServer::Reply Answer(const std::string& name, std::string_view knownHash) const;

private:
    SettingsDataResponse _data;
};

}
