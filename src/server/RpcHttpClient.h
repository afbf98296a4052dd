#pragma once

#include "base/Cancel.h"
#include "base/String.h"
#include "engine/net/WebAnswer.h"

namespace Game {

// Makes the attempts at a request: redirects are followed, and where nobody answers, or a service with
// troubles of its own, it is asked again. What stays without an answer ends with status 0.
class RpcHttpClient final : public Tracked {
public:
    // The player's token may change, so it is asked for before each attempt.
    explicit RpcHttpClient(std::function<Secret()> getToken) : _getToken(std::move(getToken)) {}

    int32_t RetryLimit = 0;    // attempts beyond the first one, followed redirects included
    int32_t RedirectLimit = 0; // of each attempt, that don't count there

    // `prepare` is called ahead of each repetition. Without it there is none.
    Task<WebAnswer> Send(WebQuery query, CancelToken cancel, std::function<Task<>()> prepare);

private:
    std::function<Secret()> _getToken;
};

}
