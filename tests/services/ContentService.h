#pragma once

#include "engine/net/LocalServer.h"

namespace Game {

// Hands out what `tests/services/publish` has put into a folder.
class ContentService {
public:
    std::string Url() const { return server.Url(""); }

    std::string Folder; // none: nothing was ever published

    LocalServer server{[this](const LocalServer::Request& request) { return Answer(request); }};

private:
    LocalServer::Reply Answer(const LocalServer::Request& request) const;
};

}
