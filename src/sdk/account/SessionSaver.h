#pragma once

#include "base/String.h"
#include "base/Task.h"
#include "framework/Manager.h"

namespace ZandorraSDK {

class AnalyticsManager;
class EventBase;
class ZandorraIdServer;
class ZandorraIdService;
struct AnalyticsEventData;

// Tells the account server how long each account was played. What got no answer goes along with the next
// event, whatever that is about.
class SessionSaver final : public Manager {
protected:
    void Initialize() override;

private:
    // All sessions of one account that wait.
    struct Sessions {
        Secret token;
        uint32_t time = 0; // in seconds
        uint32_t count = 0;
    };

    void AddSession(const AnalyticsEventData& event);
    void SendAll();
    Task<> Send(Sessions sessions);
    void Add(const Sessions& sessions);

    Inject<AnalyticsManager> _analytics{this};
    Inject<EventBase> _events{this};
    Inject<ZandorraIdService> _service{this};
    Inject<ZandorraIdServer> _server{this};

    std::vector<Sessions> _waiting;
};

}
