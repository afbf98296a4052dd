#pragma once

#include "base/Event.h"
#include "base/Poly.h"
#include "clients/ServiceClient.h"
#include "framework/Manager.h"
#include "server/RpcError.h"
#include "server/RpcHttpClient.h"
#include "server/RpcPayload.h"
#include "server/RpcSettings.h"

namespace ZandorraSDK {
class INtpTimer;
class IZandorraIdService;
}

namespace Game {

// Something that the player did, as it goes to its service:
//
//     if (auto* roll = move.Answer.As<Board::RollDiceResponse>())
struct RpcMove {
    int64_t Number = 0; // the later, the greater
    Poly<Record> Request;
    Poly<RpcPayload> Payload; // few moves have none
    Poly<Record> Answer;      // none before it came
};

// The game's one road to its services. It is open from `Connect` to the first error that the game can't get
// over; a closed one sends nothing and fails every call without a word, as in the offline game.
class RpcManager : public Manager, public IHttpHandler {
public:
    RpcManager();

    // A service can't be reached, or doesn't agree with the game. Only a new start helps, which fetches all
    // states again.
    Event<RpcNetworkState> SHOW_ERROR;
    Event<const RpcErrorData&> ON_ERROR; // each request that failed

    Event<const Poly<Record>&> BEFORE_MOVE; // whoever holds something back sends it ahead of this request
    Event<const RpcMove&> SENDING;
    Event<const RpcMove&> ANSWERED; // with success, and before whoever made the move goes on

    RpcSettings Settings;          // to be changed before the services are made
    const RpcHosts& Hosts() const; // of the game's release stage: each has players of its own

    void Connect(RpcConfig config, Secret token); // whoever plays now is the player until the next start
    bool IsConnected() const { return _isConnected; }

    // For developers: who plays from the next `Connect` on, whoever has signed in.
    void SetOverrideAccount(int64_t userId, Secret token) { _override = {userId, std::move(token)}; }

    const RpcConfig& Config() const { return _config; }

    // Closes the road. Nothing happens when it is closed.
    void ShowError(RpcNetworkState state);

    ServiceAccess Access(String url) { return {std::move(url), &_transport, this}; }

    // For what the game can do without: it goes on when the service refuses that.
    ServiceAccess AccessForWishes(String url) { return {std::move(url), &_transport, &_wishes}; }

    // Moves are answered in the order in which the player made them. Later ones are still on their way.
    int64_t LastAnswered() const { return _lastAnswered; }
    bool IsAhead() const { return _lastMove > _lastAnswered; }

    // Tells of a move and, in the end, of its answer.
    RpcMove Announce(Poly<Record> request, Poly<RpcPayload> payload);
    Task<> Follow(RpcMove move, Task<bool> succeeds, std::function<Poly<Record>()> getAnswer);

    void PrepareRequest(WebQuery& request) override;
    void ProcessResponse(const WebQuery& request, const WebAnswer& response) override;

private:
    struct Wishes final : Tracked, IHttpHandler {
        explicit Wishes(RpcManager& rpc) : _rpc(rpc) {}

        void PrepareRequest(WebQuery& request) override { _rpc.PrepareRequest(request); }
        void ProcessResponse(const WebQuery& request, const WebAnswer& response) override
        {
            _rpc.Judge(request, response, true);
        }

    private:
        RpcManager& _rpc;
    };

    void Judge(const WebQuery& request, const WebAnswer& response, bool canRefuse);
    Secret GetToken();

    Inject<INtpTimer> _clock{this};
    Inject<IZandorraIdService> _account{this};
    RpcHttpClient _transport{[this] { return GetToken(); }};
    Wishes _wishes{*this};
    RpcConfig _config;
    int64_t _userId = 0;
    Secret _token;
    std::optional<std::pair<int64_t, Secret>> _override;
    int64_t _lastMove = 0;
    int64_t _lastAnswered = 0;
    bool _isConnected = false;
};

}
