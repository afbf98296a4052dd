#pragma once

#include "base/String.h"
#include "clients/HttpClient.h"

namespace Game {

// Carries requests to the services. Each waits for the changes that were asked for before it, because it
// counts on them. Where nobody answers, or a service with troubles of its own, it is asked again, and
// redirects are followed. What stays without an answer ends with status 0.
class RpcHttpClient final : public Tracked, public IHttpClient {
public:
    // The player's token may change, so it is asked for before each attempt.
    explicit RpcHttpClient(std::function<Secret()> getToken) : _getToken(std::move(getToken)) {}

    int32_t RetryLimit = 0;    // attempts beyond the first one, followed redirects included
    int32_t RedirectLimit = 0; // of each attempt, that don't count there

    // One with a timeout of its own isn't repeated after silence, because its sender will do so, and others
    // wait.
    Task<WebAnswer> SendAsync(WebQuery query, CancelToken cancel) override;

    // Sends what goes ahead of a change, when its turn has come, and ahead of each repetition.
    std::function<Task<>(double askedAt)> BeforeChange;
    Task<> SendAhead(); // the same without a change

    // One attempt, without a turn of its own.
    Task<WebAnswer> SendOnce(WebQuery query, CancelToken cancel) { return Carry(query, 0, cancel); }

private:
    Task<> TakeTurn(Task<> newestChange);
    Task<WebAnswer> Carry(WebQuery query, int32_t retryLimit, CancelToken cancel);

    std::function<Secret()> _getToken;
    Task<> _newestChange;
};

}
