#pragma once

#include "framework/context/IContext.h"
#include "framework/log/Log.h"
#include "server/RpcManager.h"
#include "server/states/IStateKeeper.h"

namespace Game {

// Base of the game's services. An operation is a line:
//
//     Task<bool> BoardServer::ChestCollect()
//     {
//         return Do(
//             _api.V1.Game.ChestCollectAsync, {}, RpcPayload(RpcPayloadType::CommunityChestCollect));
//     }
//
// One that answers a bool never fails: false says that the call didn't come through. One that answers the
// service's record fails with the call. Nobody needs to wait for either.
//
// What becomes of the game when a request is refused or has no answer depends on the `RequestKind` that its
// endpoint says. After a vital one the game ends, and a new start takes what the services have. After any
// other it goes on. Without the states and settings that are fetched at the start there is no game, but
// `ConnectServer` sees to that, so the same fetches do no harm later.
class GameServer : public Manager {
protected:
    explicit GameServer(RpcManager& rpc) : _rpc(&rpc) {}

    // For what the player did: it goes when everything before it is answered. Observers hear of it at once,
    // and its answer is compared with the game's own state.
    template <class Request, RequestKind kind>
    Task<typename Request::Response> Send(const ServiceClient::Post<Request, kind>& endpoint,
        std::type_identity_t<Request> request, Poly<RpcPayload> payload)
    {
        return Send(kind, std::move(request), std::move(payload), endpoint);
    }

    // The same for a request that needs more than its endpoint.
    template <class Request, std::invocable<const Request&> Sender>
    Task<typename Request::Response> Send(
        RequestKind kind, Request request, Poly<RpcPayload> payload, const Sender& send)
    {
        request.DeveloperPayload = AsJson(payload);
        RpcMove move = _rpc->Announce(request, std::move(payload));
        auto call = send(request);
        _rpc->Follow(
            std::move(move), kind, Succeeds(call), [call]() -> Poly<Record> { return call.Result(); });
        return call;
    }

    // The same for who only wants to know whether it came through.
    template <class Request, RequestKind kind>
    Task<bool> Do(const ServiceClient::Post<Request, kind>& endpoint, std::type_identity_t<Request> request,
        Poly<RpcPayload> payload)
    {
        return HasAnswer(Send(endpoint, std::move(request), std::move(payload)).GetState());
    }
    Task<bool> HasAnswer(TaskLink call) { co_return co_await TaskEnd{call}; }

    static Json AsJson(const Poly<RpcPayload>& payload);

    // Whether the call came through. If not, the log says why.
    template <class Answer> Task<bool> Succeeds(const Task<Answer>& call)
    {
        return Succeeds(call.GetState());
    }
    Task<bool> Succeeds(TaskLink call);

    // Whether the service has agreed or refused. If not, it can be asked again.
    template <class Answer> Task<bool> IsDecided(const Task<Answer>& call)
    {
        return IsDecided(call.GetState());
    }
    Task<bool> IsDecided(TaskLink call);

    // Hands parts of the answer to their keepers:
    //
    //     return Fetch(_api.V1.Chest.StateAsync(), &ChestStateResponse::State);
    template <class Answer, class... Parts> Task<bool> Fetch(Task<Answer> call, Parts Answer::*... parts)
    {
        return Fetch(call.GetState(), [call, parts..., this] { (Hand(call.Result().*parts), ...); });
    }
    Task<bool> Fetch(TaskLink call, std::function<void()> handOver);

    // Hands a state to whoever keeps it.
    template <class State> void Hand(Nested<State> state)
    {
        if (!state)
            Log::Warning(LogChannel::Game, "{} is empty", ShortTypeName<State>());
        HandTo<State>(std::move(state));
    }
    template <class Item> void Hand(List<Item> items) { HandTo<List<Item>>(std::move(items)); }
    template <IsRecord State> void Hand(State state) { HandTo<State>(std::move(state)); }

    Ref<RpcManager> _rpc;

private:
    template <class State> void HandTo(typename IStateKeeper<State>::Fetched state)
    {
        Log::Info(LogChannel::Game, "Fetched {}", ShortTypeName<State>());
        if (auto* keeper = _context->Get<IStateKeeper<State>>())
            keeper->SetState(std::move(state));
    }

    Inject<IContext> _context{this};
};

}
