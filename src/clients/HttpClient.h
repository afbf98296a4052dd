#pragma once

#include "base/Cancel.h"
#include "engine/net/WebAnswer.h"

namespace Shared {

// Carries requests to the game services. One serves all clients. Whoever implements it is `Tracked`.
class IHttpClient {
public:
    virtual ~IHttpClient() = default;

    // Sends the request. Any answer will do, whatever its status. Without one it throws, or answers with
    // status 0.
    virtual Task<Engine::WebAnswer> SendAsync(Engine::WebQuery request, CancelToken token) = 0;
};

// Looks over every request and every answer. Whoever implements it is `Tracked`.
class IHttpHandler {
public:
    virtual ~IHttpHandler() = default;

    // May change anything, the address too.
    virtual void PrepareRequest(Engine::WebQuery& request) = 0;

    // Called before the status is judged.
    virtual void ProcessResponse(const Engine::WebQuery& request, const Engine::WebAnswer& response) = 0;
};

// Sends requests straight over the network. No feature uses it; the game uses `RpcHttpClient`, which repeats
// requests without an answer.
class DotNetHttpClient final : public Tracked, public IHttpClient {
public:
    Task<Engine::WebAnswer> SendAsync(Engine::WebQuery request, CancelToken token) override;
};

}
