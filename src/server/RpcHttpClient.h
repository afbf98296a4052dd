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

    Task<WebAnswer> SendAsync(WebQuery query, CancelToken cancel) override;

    std::function<Task<>()> BeforeChange;     // called ahead of each change, and of each repetition
    std::function<Task<bool>()> AfterRefusal; // whether a move is sent again that the game can't do without

    // For one who repeats his request by himself: waits for the changes before it, as those after it do for
    // this one, and makes a single attempt.
    Task<> TakeTurn(Task<> change);
    Task<WebAnswer> SendOnce(WebQuery query) { return Carry(std::move(query), false, {}); }

private:
    Task<WebAnswer> Carry(WebQuery query, bool repeats, CancelToken cancel);

    std::function<Secret()> _getToken;
    Task<> _newestChange;
};

}
