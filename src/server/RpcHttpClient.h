#pragma once

#include "clients/HttpClient.h"

namespace Game {

// Carries requests to the services: again when nobody answers, and on to where a service redirects them. What
// stays without an answer ends with status 0.
class RpcHttpClient final : public Tracked, public IHttpClient {
public:
    int32_t RetryLimit = 0; // attempts beyond the first one, followed redirects included

    Task<WebAnswer> SendAsync(WebQuery request, CancelToken token) override;
};

}
