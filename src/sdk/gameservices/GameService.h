#pragma once

#include "sdk/gameservices/GameServiceBase.h"

namespace ZandorraSDK {

// A scope of a service's settings.
struct GameSettings : Record {
    String Hash; // of this version

    FIELDS(Record, FIELD(Hash, "hash"))
};

// Base of the services of the game's backend. Its operations are a table: records, path, and the name by
// which errors are reported.
//
//     class FriendsService final : public GameService<FriendsError> {
//     public:
//         FriendsService() : GameService({"Friends", "1.0.0", &KitHosts::Friends}) {}
//
//         Post<FriendsListRequest, FriendsListResponse> GetBlockedList{this, "blocked", "GetBlocked"};
//         Post<FriendsIdRequest> Block{this, "block", "Block"}; // answers nothing else
//     };
//
//     auto answer = co_await _friends->GetBlockedList({.Limit = 50});
//     if (answer.Success)
//         Show(answer.Data->Friends);
//
// No operation throws, and none answers what belongs to an earlier player.
template <ListedEnum ErrorType> class GameService : public GameServiceBase {
public:
    template <class T> using Answer = GameAnswer<T, ErrorType>;

    class Operation {
    public:
        Operation(GameService* service, const char* path, const char* trigger)
            : _service(service),
              _path(path),
              _trigger(trigger)
        {}
        Operation(const Operation&) = delete;

    protected:
        GameService* _service;
        const char* _path;
        const char* _trigger;
    };

    template <class T> struct Get : Operation {
        using Operation::Operation;

        // `query` stands behind the path.
        Task<Answer<T>> operator()(const std::string& query = "") const
        {
            return this->_service->template AskFor<T>(this->_path + query, this->_trigger);
        }
    };

    template <class Request, class T = Record> struct Post : Operation {
        using Operation::Operation;

        // `root` stands before the path. A request may name its `Subject()` for the error event.
        Task<Answer<T>> operator()(const Request& request, const std::string& root = "") const
        {
            GameService& service = *this->_service;
            String subject;
            if constexpr (requires { request.Subject(); })
                subject = request.Subject();
            return service.Read(
                service._requester->template Post<Nested<T>>(service.Server(), root + this->_path, request),
                this->_trigger, subject);
        }
    };

    // Reads a scope. Without data in the answer it is as it was when it was last read.
    template <std::derived_from<GameSettings> Scope> Task<Answer<Scope>> ReadSettings(std::string scope)
    {
        auto answer = co_await AskFor<Scope>(SettingsPath(scope), settingsTrigger);
        if (answer.Data)
            _settingsHashes[scope] = answer.Data->Hash;
        co_return answer;
    }

protected:
    explicit GameService(const GameServiceInfo& info) : GameServiceBase(info, EnumOf<ErrorType>()) {}

private:
    template <class T> Task<Answer<T>> AskFor(const std::string& path, const char* trigger)
    {
        return Read(_requester->Get<Nested<T>>(Server(), path), trigger);
    }

    template <class T>
    Task<Answer<T>> Read(Task<ServerResponse<Nested<T>>> call, const char* trigger, String subject = {})
    {
        int64_t userId = _management->UserId();
        ServerResponse<Nested<T>> response = co_await std::move(call);
        Answer<T> answer{Judge(response, userId, trigger, subject)};
        if (answer.Success)
            answer.Data = std::move(response.data);
        co_return answer;
    }
};

}
