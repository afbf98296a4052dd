/*
 * Turns the end of a call into a bool that can be awaited without a try. Succeeds tells whether
 * the call came through, IsDecided whether asking again is pointless, and Fetch builds on
 * Succeeds.
 */
#include "server/GameServer.h"

#include "clients/ApiException.h"
#include "framework/log/Log.h"

namespace Game {

Json GameServer::AsJson(const Poly<RpcPayload>& payload)
{
    if (!payload)
        return {};
    return Json::Parse(WriteJson(&*payload, {ValueKind::Record, payload.Type()}, JsonLayout::Compact));
}

Task<bool> GameServer::Succeeds(TaskLink call)
{
    co_await TaskEnd{call};
    try {
        call->Check();
        co_return true;
    } catch (const Cancelled&) { // offline
    } catch (const std::exception& error) {
        Log::Warning(LogChannel::Net, error.what());
    }
    co_return false;
}

Task<bool> GameServer::IsDecided(TaskLink call)
{
    co_await TaskEnd{call};
    try {
        call->Check();
        co_return true;
    } catch (const ApiException& error) {
        // An error status can still be a final answer, so a refusal may give true.
        co_return IsDecision(error.StatusCode());
    } catch (...) { // it wasn't sent
        co_return false;
    }
}

Task<bool> GameServer::Fetch(TaskLink call, std::function<void()> handOver)
{
    bool isDone = co_await Succeeds(std::move(call));
    // Runs before the task ends, so whoever awaits it finds the keepers filled.
    if (isDone)
        handOver();
    co_return isDone;
}

}
