#pragma once

#include "base/Event.h"
#include "base/SecureRandom.h"
#include "clients/NotifyMessage.h"
#include "engine/net/LocalServer.h"
#include "sdk/notify/NotifyMessage.h"

namespace Game {

// Makes a critical message of it, which is pushed until the game has confirmed it.
template <std::derived_from<BaseNotifyMessage> Message> NotifyMessage PushOf(const Message& message)
{
    return {.Id = NewGuid(),
        .Scope = Message::Scope,
        .Type = NotifyType<Message>(),
        .Payload = Json::Of(message),
        .Critical = true,
        .Timestamp = DateTime::UtcNow().ToUnixSeconds()};
}

// Base of the local stand-ins for the game's own services. They compute with the same rules as the game, and
// an operation is a line:
//
//     Post<MultiplierSetRequest>("Game/multiplier/set", [this](const auto& request) {
//         _dices.SetMultiplier(request.Multiplier);
//         return MultiplierSetResponse{.DicesState = _dices.GetState()};
//     });
class RulesService : public Tracked {
public:
    Event<const NotifyMessage&> PUSHED; // what it tells the game on its own

    // Sets when the player did what is asked for next, in Unix seconds. So the rules see the same moment here
    // and there.
    virtual void SetTime(int64_t time)
    {
        _time = time;
        _cause = {};
    }

    // A service answers unknown requests with an empty record, so that the game goes on.
    LocalServer::Reply Answer(const std::string& path, const std::string& body) const;

    // Sets the payload of the next messages, when something else than a request to this service causes them.
    static void SetCause(Json cause) { _cause = std::move(cause); }

protected:
    // Thrown by an operation that the rules don't allow.
    struct Refusal {
        const char* Reason;
    };

    // Adds an operation. `answer` may take the query, such as "userId=5".
    template <class Function> void Get(std::string path, Function answer)
    {
        _operations[path] = [answer](const std::string& query) {
            if constexpr (std::invocable<Function, std::string>)
                return ToJson(answer(query));
            else
                return ToJson(answer());
        };
    }

    template <class Request, class Function> void Post(std::string path, Function answer)
    {
        _operations[path] = [answer](const std::string& body) -> std::string {
            auto request = FromJson<Request>(body);
            _cause = request.DeveloperPayload;
            typename Request::Response response = answer(request);
            return ToJson(response);
        };
    }

    // Sends the game a message. It carries the payload of the request that has caused it, whichever service
    // was asked.
    template <class Message> void Push(Message message)
    {
        message.DeveloperPayload = _cause;
        PUSHED.Invoke(PushOf(message));
    }
    static const Json& Cause() { return _cause; }

    int64_t Now() const { return _time; }

private:
    std::map<std::string, std::function<std::string(const std::string& body)>> _operations;
    static inline Json _cause;
    int64_t _time = DateTime::UtcNow().ToUnixSeconds();
};

}
