#pragma once

#include "engine/net/LocalServer.h"
#include "server/settings/SettingsScopes.h"
#include "shared/Protocol.h"

namespace Game {

// What a service tells of its settings, which are those that come with the game.
class ServedSettings {
public:
    explicit ServedSettings(SettingsService service);

    // "summary/data", "summary/info" or the name of a scope. Whoever knows it already gets nothing but a
    // status.
    LocalServer::Reply Answer(const std::string& name, std::string_view knownHash) const;

private:
    SettingsDataResponse _data;
};

}
