#include "server/GameServer.h"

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

Task<bool> GameServer::Confirm(TaskLink call)
{
    bool isDone = co_await Succeeds(std::move(call));
    if (!isDone)
        _rpc->ShowError(RpcNetworkState::ServerNotReachable);
    co_return isDone;
}

Task<bool> GameServer::Fetch(TaskLink call, std::function<void()> handOver)
{
    bool isDone = co_await Succeeds(std::move(call));
    if (isDone)
        handOver();
    co_return isDone;
}

}
