#pragma once

#include "engine/assets/Assets.h"
#include "engine/net/LocalServer.h"
#include "sdk/remoteconfigs/RuntimeConfig.h"

namespace ZandorraSDK {

// Knows a few configurations, an A/B group and a segment, and answers what the game lacks of them. It can
// fail or come late:
//
//     service.Server.Answer({500});
class ConfigsService {
public:
    // The shop's catalogue may come as a database.
    explicit ConfigsService(bool isShopDatabase = false)
        : _shopConfig(fmt::format(R"({{"scope":"config","field":"iap_params","value":
              {{"DbContainer":{},"SendTestPurchasesAnalytics":true,"SendErrorAnalytics":true}}}})",
              isShopDatabase))
    {}

    std::string Url() const { return Server.Url(); }

    // Says this value, and nothing else, to the next who asks.
    void AnswerWith(const char* scope, const char* key, const std::string& value)
    {
        Server.Answer({200,
            fmt::format(R"({{"configs":[{{"scope":"{}","field":"{}","value":{}}}]}})", scope, key, value)});
    }

    // What the game has asked last.
    Map<String, Json> LastQuestion() const
    {
        return FromJson<Map<String, Json>>(Server.Requests().back().body);
    }

private:
    LocalServer::Reply Answer(const LocalServer::Request& request) const
    {
        if (request.method != "POST" || request.path != "/v2")
            return {.status = 404, .body = "{}"};
        auto question = FromJson<Map<String, Json>>(request.body);
        bool isKnown = question["c"].As<uint64_t>() == 7;
        return {.body = fmt::format(R"({{"f":0,"c":7,"configs":[{}{}],
            "ab":{{"id":3,"key":"PRICES","gid":12,"g":"B","u":0,"v":{{"price":20}}}},
            "s":{{"n":5,"l":[{{"id":"rich","v":1,"f":{{"cash":{{"$gte":1000}}}}}}]}}}})",
                    _shopConfig, isKnown ? "" : "," + _configs)};
    }

    const std::string _shopConfig;
    const std::string _configs = fmt::format(R"(
        {{"scope":"config","field":"price","value":10}},
        {{"scope":"config","field":"rate_us","value":{{"Days":3}}}},
        {{"scope":"config","field":"rpc",
            "value":{{"RetryLimit":3,"BatchLimit":10,"UseGameSettingsCaching":true}}}},
        {{"scope":"config","field":"windows_queue_config","value":{}}})",
        Assets::Load<TextAsset>("JSON/WindowQueueSettings")->text);

public:
    LocalServer Server{[this](const LocalServer::Request& request) { return Answer(request); }};
};

}
