#pragma once

#include "base/ByteText.h"
#include "base/Hash.h"
#include "engine/net/LocalServer.h"
#include "sdk/analytics/EventRecords.h"

namespace ZandorraSDK {

// Takes the events that games report, if they are packed as they should be.
class AnalyticsService {
public:
    RECORD(Batch, Record, (List<AnalyticsEventBody>) e, (int64_t) tsc);

    std::string Url() const { return server.Url(); }

    // Those that were accepted or not, in the order of their arrival.
    std::vector<Batch> Batches() const
    {
        std::vector<Batch> batches;
        for (const LocalServer::Request& request : server.Requests())
            batches.push_back(FromJson<Batch>(request.body));
        return batches;
    }

    LocalServer server{&Answer};

private:
    static LocalServer::Reply Answer(const LocalServer::Request& request)
    {
        const auto& headers = request.headers;
        bool isKnown = request.path == "/v3/test/" || request.path == "/v3/global/test/";
        bool isWhole =
            headers.contains("content-md5") && headers.at("content-md5") == ToHex(Md5(request.body));
        bool isSigned =
            headers.contains("authorization") && headers.at("authorization").starts_with("Token ");
        return {.status = !isKnown ? 404 : !isWhole ? 400 : !isSigned ? 401 : 200, .body = "{}"};
    }
};

}
