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

// Never from https to http.
static bool MayFollow(const std::string& from, const std::string& target)
{
    std::optional<Url> url = Url::Parse(target);
    return url && (url->scheme == "https" || (url->scheme == "http" && Url::Parse(from)->scheme == "http"));
}

Task<WebAnswer> RpcHttpClient::SendAsync(WebQuery query, CancelToken token)
{
    query.timeout = 10;
    for (int32_t count = 1;; ++count) {
        WebRequest request(query);
        request.Start();
        co_await Unless(token, request);

        String target = TargetOf(request);
        bool isRedirected = MayFollow(query.url, target);
        if (count > RetryLimit || (!isRedirected && request.Result() != WebResult::ConnectionError))
            co_return request.Answer();

        if (!isRedirected) {
            Log::Info(LogChannel::Net, "Retry {}, count {}", HostOf(query.url), count);
            continue;
        }
        Log::Info(
            LogChannel::Net, "Redirect {} to {}, retryCount: {}", HostOf(query.url), HostOf(target), count);
        query.url = target;
        query.headers = {}; // the player's token is for the services only
        if (!query.body.empty())
            query.headers.Set("Content-Type", "application/json");
    }
}

}
