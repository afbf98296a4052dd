#include "server/RpcHttpClient.h"

#include "base/Record.h"
#include "engine/net/Url.h"
#include "engine/net/WebRequest.h"
#include "framework/log/Log.h"

namespace Game {

RECORD(RedirectData, Record, (String) RedirectUrl);

static String TargetOf(const WebRequest& request)
{
    if (!request.Headers())
        return nullptr;
    const std::string* target = request.Headers()->Find("X-Redirect-To");
    if (!target && request.Status() == 302)
        target = request.Headers()->Find("Location");
    if (target)
        return target->substr(0, target->find(',')); // the first one, if it came twice

    // The settings' summaries are redirected by their content.
    if (request.Status() != 230 || !request.Body() || request.Url().find("Settings") == std::string::npos)
        return nullptr;
    try {
        return FromJson<RedirectData>(ByteView(*request.Body()).Text()).RedirectUrl;
    } catch (const JsonError& error) {
        Log::Warning(LogChannel::Net, "CustomRedirectUrl exception: {}", error.what());
        return nullptr;
    }
}

Task<WebAnswer> RpcHttpClient::SendAsync(WebQuery query, CancelToken token)
{
    token.Check();
    query.timeout = 10;
    for (int32_t count = 1;; ++count) {
        WebRequest request(query);
        request.Start();
        co_await Unless(token, request);

        auto target = FollowRedirect(query.url, TargetOf(request));
        if (count > RetryLimit || (!target && request.Result() != WebResult::ConnectionError))
            co_return request.Answer();

        if (!target) {
            Log::Info(LogChannel::Net, "Retry {}, count {}", HostOf(query.url), count);
            continue;
        }
        Log::Info(
            LogChannel::Net, "Redirect {} to {}, retryCount: {}", HostOf(query.url), HostOf(*target), count);
        query.url = *target;
        query.headers = {}; // the player's token is for the services only
        if (!query.body.empty())
            query.headers.Set("Content-Type", "application/json");
    }
}

}
