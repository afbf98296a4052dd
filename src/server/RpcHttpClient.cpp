/*
 * Sends one request until an answer can stand, following redirects and repeating attempts that
 * were lost. Each round of the loop sends a copy of the query and looks for a redirect target in
 * the answer. Then it returns, goes on to the target at once, or waits and calls `prepare` before
 * the next round. Once redirected, the query keeps its new address and goes out without the
 * player's token.
 */
#include "server/RpcHttpClient.h"

#include "base/Record.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "engine/net/Url.h"
#include "engine/net/WebRequest.h"
#include "framework/log/Log.h"
#include "server/RpcSettings.h"

namespace Game {

RECORD(RedirectData, Record, (String) RedirectUrl);

static bool HasMoved(const WebRequest& request)
{
    static constexpr int64_t redirects[] = {301, 302, 307, 308};
    return std::ranges::count(redirects, request.Status()) > 0;
}

static String TargetOf(const WebRequest& request)
{
    if (!request.Headers())
        return nullptr;
    const std::string* target = request.Headers()->Find("X-Redirect-To");
    if (!target && HasMoved(request))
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

Task<WebAnswer> RpcHttpClient::Send(WebQuery query, CancelToken cancel, std::function<Task<>()> prepare)
{
    cancel.Check();
    query.timeout = RpcWaits::Answer;
    Secret token;
    bool isRedirected = false;
    int32_t count = 1, redirects = 0;
    for (;;) {
        // Begins with the attempt, so one that took longer than the pause is repeated without a
        // further wait.
        Task<> pause = AsTask(RealSeconds(RpcWaits::NextAttempt));
        WebQuery attempt = query;
        if (!isRedirected) // the token is for the services only
            attempt.headers.Set("Authorization", "Bearer " + (token = _getToken()));
        WebRequest request(std::move(attempt));
        request.Start();
        co_await Unless(cancel, request);

        auto target = FollowRedirect(query.url, TargetOf(request));
        // A 401 is repeated only if the token has changed since this attempt was made; with the
        // same token the answer stands.
        bool isOutdated = request.Status() == 401 && !isRedirected && token != _getToken();
        bool isLost = request.Result() == WebResult::ConnectionError || request.Status() >= 500;
        bool isFree = target && HasMoved(request) && redirects++ < RedirectLimit;
        // With a `RetryLimit` of 2, `count` may be 1 and 2 here and ends the loop at 3. A free
        // redirect passes even then. Without `prepare`, only redirects go on.
        if ((count > RetryLimit && !isFree) || !(target || (prepare && (isLost || isOutdated))))
            co_return request.Answer();

        if (target) {
            Log::Info(LogChannel::Net, "{} {} to {}, retryCount: {}",
                HasMoved(request) ? "Redirect" : "CustomRedirect", HostOf(query.url), HostOf(*target), count);
            query.url = *target;
            isRedirected = true;
            // A target that came without a redirect status, or beyond `RedirectLimit`, uses up a
            // retry, so that a circle of redirects ends.
            count += !isFree;
            continue;
        }
        Log::Info(LogChannel::Net, "Retry {}, count {}", HostOf(query.url), count++);
        redirects = 0;
        co_await pause;
        co_await prepare();
    }
}

}
