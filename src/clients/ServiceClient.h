#pragma once

#include "clients/HttpClient.h"
#include "shared/Protocol.h"

namespace Shared {

// The address of a service, with those who carry and check the requests to it.
struct ServiceAccess {
    String BaseUrl;
    Ref<IHttpClient> HttpClient;
    Ref<IHttpHandler> HttpHandler;
};

// Base of the typed clients, of which each controller of a service has one. An endpoint is one line: what its
// request is to the game, its records, its name, and its path with the names of the query values.
//
//   struct GameV1Client : ServiceClient {
//       using ServiceClient::ServiceClient;
//
//       Get<DiceStatsResponse(List<int32_t>)> DiceStatsAsync{this, "Game/dice/stats?requestedPeriods"};
//       Vital<RollDiceRequest> DiceRollAsync{this, "Game/dice/roll"};
//   };
//
//   auto answer = co_await _game->DiceRollAsync({.Multiplier = 5});
//
// A call fails with an ApiException unless the service answers with status 200 and a record of the right
// form. When there is no answer at all, the transport's own error comes through.
class ServiceClient {
public:
    explicit ServiceClient(ServiceAccess access) : _access(std::move(access)) {}
    ServiceClient(const ServiceClient&) = delete;

    String& BaseUrl() { return _access.BaseUrl; } // another one counts for the calls that follow

    // Whoever looks for a fault in a service sets it: errors then hold the answer that can't be read.
    bool ReadResponseAsString = false;

    struct Endpoint {
        const ServiceClient* Client;
        std::string_view Path;
        std::string_view Choice = {}; // as in `ServiceQuery`
    };

    // Only reads. The signature names the answer and the query values, of which missing ones are left out.
    template <class Signature> struct Get;
    template <class Answer, class... Query> struct Get<Answer(Query...)> : Endpoint {
        Task<Answer> operator()(const Query&... query, CancelToken token = {}) const
        {
            return Client->Read<Answer>(
                Client->SendGet(Path, {{&query, &valueType<Query>}...}, std::move(token)));
        }
    };

    // Sends a record, which names its answer.
    template <class Request, RequestKind kind> struct Post : Endpoint {
        Task<typename Request::Response> operator()(const Request& body, CancelToken token = {}) const
        {
            return Client->Read<typename Request::Response>(
                Client->SendPost(*this, kind, {&body, &TypeAsData<Request>()}, std::move(token)));
        }
    };
    template <class Request> using Notice = Post<Request, RequestKind::Notice>;
    template <class Request> using Question = Post<Request, RequestKind::Question>;
    template <class Request> using Wish = Post<Request, RequestKind::Wish>;
    template <class Request> using Vital = Post<Request, RequestKind::Vital>;
    template <class Request> using Deed = Post<Request, RequestKind::Deed>;
    template <class Request> using Draw = Post<Request, RequestKind::Draw>;
    template <class Request> using Claim = Post<Request, RequestKind::Claim>;

    // A scope of the settings, by its name. `hash` tells which version the caller has.
    template <class Scope> struct GetSettings : Endpoint {
        Task<SettingsResponse<Scope>> operator()(const String& hash, CancelToken token = {}) const
        {
            return Client->Read<SettingsResponse<Scope>>(
                Client->SendGetSettings(Path, hash, std::move(token)));
        }
    };

private:
    struct Value {
        const void* value;
        const ValueType* type;
    };

    Task<Engine::WebAnswer> SendGet(
        std::string_view path, std::initializer_list<Value> query, CancelToken token) const;
    Task<Engine::WebAnswer> SendGetSettings(
        std::string_view scope, const String& hash, CancelToken token) const;
    Task<Engine::WebAnswer> SendPost(
        const Endpoint& endpoint, RequestKind kind, Value body, CancelToken token) const;
    std::string UrlOf(std::string_view path) const;

    template <class Answer> Task<Answer> Read(Task<Engine::WebAnswer> sending) const
    {
        auto* state = new TaskValue<Answer>;
        Task<Answer> task{TaskLink(state)};
        ReadAnswer(task.GetState(), std::move(sending), &state->value.emplace(), &TypeAsData<Answer>(),
            &typeid(Answer), ReadResponseAsString);
        return task;
    }

    // `answer` is the task's result.
    static CompletesTask ReadAnswer(TaskLink task, Task<Engine::WebAnswer> sending, void* answer,
        const ValueType* type, const std::type_info* name, bool keepsText);

    ServiceAccess _access;
};

}
