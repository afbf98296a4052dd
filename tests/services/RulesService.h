#pragma once

#include "shared/Protocol.h"

#include <map>

namespace Game {

// Base of the local stand-ins for the game's own services. They compute with the same rules as the game, and
// an operation is a line:
//
//     Post<MultiplierSetRequest>("Game/multiplier/set", [this](const auto& request) {
//         _dices.SetMultiplier(request.Multiplier);
//         return MultiplierSetResponse{.DicesState = _dices.GetState()};
//     });
class RulesService {
public:
    // What a service doesn't know it answers with an empty record, so that the game goes on.
    std::string Answer(const std::string& path, const std::string& body) const
    {
        auto operation = _operations.find(path);
        return operation == _operations.end() ? "{}" : operation->second(body);
    }

protected:
    // Some look at the query: "userId=5".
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
            typename Request::Response response = answer(FromJson<Request>(body));
            return ToJson(response);
        };
    }

    static int64_t Now() { return DateTime::UtcNow().ToUnixSeconds(); }

private:
    std::map<std::string, std::function<std::string(const std::string& body)>> _operations;
};

}
