#pragma once

#include "base/Cancel.h"
#include "engine/net/WebAnswer.h"

namespace Shared {

// What a request is to the game. Its endpoint says it, and how it is carried follows from it.
enum class RequestKind : uint8_t {
    Notice,   // waits for nothing, and whoever counts on it waits for it himself
    Question, // changes nothing on which others count
    Wish,     // comes true only if the service agrees; the game goes on without
    Vital,    // a throw or the like, which the game has shown already: the next one counts on it
    Deed,     // anything else that the game has done already. It needs no answer
    Draw,     // a deed that draws lots like a throw, so the next throw waits for it
    Claim,    // a deed, too, but the game waits until the service has decided on it
};

struct ServiceQuery : Engine::WebQuery {
    RequestKind kind = RequestKind::Question;
    std::string_view choice = {}; // a deed's field; the newest one with the same value there counts alone
};

// Carries requests to the game services. One serves all clients. Whoever implements it is `Tracked`.
class IHttpClient {
public:
    virtual ~IHttpClient() = default;

    // Sends the request. Any answer will do, whatever its status. Without one it throws, or answers with
    // status 0.
    virtual Task<Engine::WebAnswer> SendAsync(ServiceQuery request, CancelToken token) = 0;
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

// Sends requests straight over the network. No feature uses it; the game uses `RpcQueue`, which keeps
// them in order and repeats them.
class DotNetHttpClient final : public Tracked, public IHttpClient {
public:
    Task<Engine::WebAnswer> SendAsync(ServiceQuery request, CancelToken token) override;
};

}
