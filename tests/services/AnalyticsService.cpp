/*
 * Checks reported batches of events and reads them back for tests. Answer stores nothing itself;
 * Batches parses the requests that the server has recorded.
 */
#include "services/AnalyticsService.h"

#include "base/ByteText.h"
#include "base/Hash.h"

namespace ZandorraSDK {

std::vector<AnalyticsService::Batch> AnalyticsService::Batches() const
{
    std::vector<Batch> batches;
    for (const LocalServer::Request& request : server.Requests())
        batches.push_back(FromJson<Batch>(request.body));
    return batches;
}

LocalServer::Reply AnalyticsService::Answer(const LocalServer::Request& request)
{
    const auto& headers = request.headers;
    bool isKnown = request.path == "/v3/test/" || request.path == "/v3/global/test/";
    bool isWhole = headers.contains("content-md5") && headers.at("content-md5") == ToHex(Md5(request.body));
    bool isSigned = headers.contains("authorization") && headers.at("authorization").starts_with("Token ");
    // The first failed check decides: a damaged body without a token gives 400, and 401 needs a
    // known path and a matching digest.
    return {.status = !isKnown ? 404 : !isWhole ? 400 : !isSigned ? 401 : 200, .body = "{}"};
}

}
