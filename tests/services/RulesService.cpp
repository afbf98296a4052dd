/*
 * Runs the operation that is registered for a path and turns a thrown `Refusal` into status 400;
 * other exceptions pass on to the caller.
 */
#include "services/RulesService.h"

namespace Game {

LocalServer::Reply RulesService::Answer(const std::string& path, const std::string& body) const
{
    auto operation = _operations.find(path);
    if (operation == _operations.end())
        return {.body = "{}"};
    try {
        return {.body = operation->second(body)};
    } catch (const Refusal& refusal) {
        return {.status = 400,
            .body = fmt::format(R"({{"code":1,"alias":"rules","reason":"{}"}})", refusal.Reason)};
    }
}

}
