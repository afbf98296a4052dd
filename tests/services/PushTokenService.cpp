/*
 * Answers 200 to a POST for "/v1/update" with a token, 401 without one and 404 to anything else.
 */
#include "services/PushTokenService.h"

namespace ZandorraSDK {

LocalServer::Reply PushTokenService::Answer(const LocalServer::Request& request)
{
    bool isKnown = request.method == "POST" && request.path == "/v1/update";
    bool isSigned =
        request.headers.contains("authorization") && request.headers.at("authorization") != "Token ";
    return {.status = !isKnown ? 404 : !isSigned ? 401 : 200, .body = "{}"};
}

}
