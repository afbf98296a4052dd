#pragma once

#include "engine/net/LocalPeer.h"
#include "engine/net/LocalServer.h"

namespace ZandorraSDK {

// Tells games over UDP what has changed. Where it listens is asked over HTTP.
class RealtimeService {
public:
    std::string Url() const { return _server.Url(); }

    // The signs of life of games, each with the token of its account.
    std::vector<std::string> Greetings() const { return _peer.Messages(); }
    size_t Searches() const { return _server.Requests().size(); }

    // Sends an event to the game that was heard last. The id says what has changed; 255 stands for an event
    // with a name.
    void Tell(uint8_t id, std::string_view payload = {}, uint8_t flags = 0);
    void TellRaw(std::string_view datagram) { _peer.Send(datagram); }

    std::atomic<bool> IsSilent{false}; // signs of life get no answer

    static constexpr std::string_view start = "ZDR"; // of every datagram, as in the game's settings

private:
    LocalServer::Reply Answer(const LocalServer::Request& request) const;
    std::string Greet() const;

    LocalPeer _peer{[this](const std::string&) { return Greet(); }};
    LocalServer _server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
