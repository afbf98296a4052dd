/*
 * Carries one request through a WebRequest and returns its answer whatever the status, but throws
 * the request's error text when connection or data failed.
 */
#include "clients/HttpClient.h"

#include "engine/net/WebRequest.h"

namespace Shared {

using namespace Engine;

Task<WebAnswer> DotNetHttpClient::SendAsync(ServiceQuery query, CancelToken token)
{
    token.Check();
    WebRequest request(std::move(query));
    request.Start();
    co_await Unless(std::move(token), request);
    if (request.Result() == WebResult::ConnectionError || request.Result() == WebResult::DataError)
        throw std::runtime_error(request.Error());
    co_return request.Answer();
}

}
