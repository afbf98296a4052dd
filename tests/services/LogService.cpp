/*
 * Accepts log batches as POST to /v1/log, answers other requests with 404, and reads the batches
 * back from the server's own record of requests.
 */
#include "services/LogService.h"

namespace ZandorraSDK {

std::vector<std::string> LogService::Batches() const
{
    std::vector<std::string> batches;
    for (const LocalServer::Request& request : _server.Requests())
        batches.push_back(request.body);
    return batches;
}

LocalServer::Reply LogService::Take(const LocalServer::Request& request)
{
    bool isKnown = request.method == "POST" && request.path == "/v1/log";
    return {.status = isKnown ? 200 : 404, .body = "{}"};
}

}
