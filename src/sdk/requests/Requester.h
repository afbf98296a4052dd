#pragma once

#include "base/Event.h"
#include "engine/net/WebAnswer.h"
#include "framework/Manager.h"
#include "sdk/requests/ServerResponse.h"

namespace ZandorraSDK {

// Whom a service asks, and as whom.
struct KitServer {
    std::string address;  // what all its paths begin with; none: every request ends as a network error
    std::string category; // of its lines in the log
    WebHeaders headers;
    int32_t timeout = 15; // in seconds
    bool isLogged = true; // a line for each request, with what was sent and answered
};

// Sends the requests of all services. Nothing is thrown and nothing sent twice: a service looks at the answer
// and decides.
//
//     KitServer server{_settings->Hosts().Friends, "FRIENDS", {{"Authorization", "Bearer " + token}}};
//
//     auto answer = co_await _requester->Post<FriendsAnswer>(server, "friends/list", request);
//     if (answer.IsError())
//         co_return;
//     Show(answer.data.Friends);
class Requester final : public Manager {
public:
    template <class T> Task<ServerResponse<T>> Get(const KitServer& server, std::string_view path)
    {
        return Ask<T>(server, {.url = server.address + std::string(path)});
    }

    template <class T, class Body>
    Task<ServerResponse<T>> Post(const KitServer& server, std::string_view path, const Body& body)
    {
        std::string text = ToJson(body);
        WebQuery query{
            .method = "POST", .url = server.address + std::string(path), .body = {text.begin(), text.end()}};
        query.headers.Set("Content-Type", "application/json");
        return Ask<T>(server, std::move(query));
    }

    // Sends bytes as they are, such as a picture.
    template <class T>
    Task<ServerResponse<T>> Upload(const KitServer& server, std::string_view path, std::vector<uint8_t> bytes)
    {
        return Ask<T>(
            server, {.method = "POST", .url = server.address + std::string(path), .body = std::move(bytes)});
    }

    // (address, headers) of each answer that is a success.
    Event<const std::string&, const WebHeaders&> HEADERS_RECEIVED;

private:
    template <class T> Task<ServerResponse<T>> Ask(const KitServer& server, WebQuery query)
    {
        auto* state = new TaskValue<ServerResponse<T>>;
        Task<ServerResponse<T>> task{TaskLink(state)};
        ServerResponse<T>& response = state->value.emplace();
        Exchange(
            task.GetState(), this, server, std::move(query), &response, &response.data, &TypeAsData<T>());
        return task;
    }

    // `result` and `data` are parts of the task's own result.
    static CompletesTask Exchange(TaskLink task, Ref<Requester> requester, KitServer server, WebQuery query,
        ServerResult* result, void* data, const ValueType* type);
};

}
