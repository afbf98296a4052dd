#pragma once

#include "engine/net/LocalServer.h"

namespace ZandorraSDK {

// Takes the log lines that games send.
class LogService {
public:
    std::string Url() const { return _server.Url(); }

    // The batches that came, each with many lines as JSON.
    std::vector<std::string> Batches() const;

    // Gives this answer in place of the next usual one.
    void Answer(LocalServer::Reply reply) { _server.Answer(std::move(reply)); }

private:
    static LocalServer::Reply Take(const LocalServer::Request& request);

    LocalServer _server{&Take};
};

}
