#pragma once

#include "base/Json.h"
#include "base/Map.h"
#include "engine/net/LocalServer.h"

namespace ZandorraSDK {

// Knows a few configurations, an A/B group and a segment, and answers what the game lacks of them. It can
// fail or come late:
//
//     service.Server.Answer({500});
class ConfigsService {
public:
    // The shop's catalogue may come as a database.
    explicit ConfigsService(bool isShopDatabase = false);

    std::string Url() const { return Server.Url(); }

    // Says this value, and nothing else, to the next who asks.
    void AnswerWith(const char* scope, const char* key, const std::string& value);

    // What the game has asked last.
    Map<String, Json> LastQuestion() const;

    // To be changed before the game asks.
    std::string WindowQueue;   // which windows open by themselves
    bool HasTutorials = false; // else the player knows the game
    std::string SwitchedOff;   // the name of a feature that is off
    int32_t RetryLimit = 3;    // how often the game asks its services again
    std::string Analytics = "{}";
    std::string ExternalAnalytics = R"({"TestPurchaseEnabled":true,"ProductAnalyticsEnabled":true})";

private:
    LocalServer::Reply Answer(const LocalServer::Request& request) const;

    const std::string _shopConfig;

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
