#pragma once

#include "engine/net/LocalServer.h"

namespace ZandorraSDK {

// Hears from players on which device they can be reminded.
class PushTokenService {
public:
    std::string Url() const { return Server.Url(); }

    LocalServer Server{&Answer};

private:
    static LocalServer::Reply Answer(const LocalServer::Request& request);
};

}
