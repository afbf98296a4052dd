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

// Base of the typed clients, of which each controller of a service has one. An endpoint is one line: its verb
// and records, its name, and its path with the names of the query values.
//
//   struct GameV1Client : ServiceClient {
//       using ServiceClient::ServiceClient;
//
//       Get<DiceStatsResponse(List<int32_t>)> DiceStatsAsync{this, "Game/dice/stats?requestedPeriods"};
//       Post<RollDiceRequest> DiceRollAsync{this, "Game/dice/roll"};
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

    class Endpoint {
    public:
        constexpr Endpoint(const ServiceClient* client, std::string_view path) : _client(client), _path(path)
        {}

    protected:
        const ServiceClient* _client;
        std::string_view _path;
    };

    // Only reads. The signature names the answer and the query values, of which missing ones are left out.
    template <class Signature> class Get;
    template <class Answer, class... Query> class Get<Answer(Query...)> : public Endpoint {
    public:
        using Endpoint::Endpoint;
        Task<Answer> operator()(const Query&... query, CancelToken token = {}) const
        {
            return _client->Read<Answer>(
                _client->SendGet(_path, {{&query, &valueType<Query>}...}, std::move(token)));
        }
    };

    // Sends a record, which names its answer.
    template <class Request> class Post : public Endpoint {
    public:
        using Endpoint::Endpoint;
        Task<typename Request::Response> operator()(const Request& body, CancelToken token = {}) const
        {
            return _client->Read<typename Request::Response>(
                _client->SendPost(_path, {&body, &TypeAsData<Request>()}, std::move(token)));
        }
    };

    // A scope of the settings, by its name. `hash` tells which version the caller has.
    template <class Scope> class GetSettings : public Endpoint {
    public:
        using Endpoint::Endpoint;
        Task<SettingsResponse<Scope>> operator()(const String& hash, CancelToken token = {}) const
        {
            return _client->Read<SettingsResponse<Scope>>(
                _client->SendGetSettings(_path, hash, std::move(token)));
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
    Task<Engine::WebAnswer> SendPost(std::string_view path, Value body, CancelToken token) const;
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
