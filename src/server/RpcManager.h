#pragma once

#include "base/Event.h"
#include "base/Poly.h"
#include "clients/ServiceClient.h"
#include "framework/Manager.h"
#include "server/RpcError.h"
#include "server/RpcHttpClient.h"
#include "server/RpcPayload.h"
#include "server/RpcQueue.h"
#include "server/RpcSettings.h"

namespace ZandorraSDK {
class INtpTimer;
class IZandorraIdService;
class KitFiles;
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

// The game's one road to its services. It is open from `Connect` until the game can't go on; a closed one
// sends nothing and fails every call without a word, as in the offline game. It closes when a vital request
// has failed. After any other, only whoever can't do without it closes it.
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
    Event<const RpcMove&> FAILED;   // the service doesn't have what the game has done

    RpcSettings Settings;          // to be changed before the services are made
    const RpcHosts& Hosts() const; // of the game's release stage: each has players of its own

    void Connect(RpcConfig config, Secret token); // whoever plays now is the player until the next start
    bool IsConnected() const { return _isConnected; }
    int64_t UserId() const { return _userId; } // of that player

    // For developers: who plays from the next `Connect` on, whoever has signed in.
    void SetOverrideAccount(int64_t userId, Secret token) { _override = {userId, std::move(token)}; }

    const RpcConfig& Config() const { return _config; }

    // Closes the road and says why. Nothing happens if it is closed already.
    void ShowError(RpcNetworkState state);

    // Closes the road because a request has failed that the game can't do without. The newest answer says
    // why.
    void GiveUp(RpcNetworkState ifRefused = RpcNetworkState::ServerNotReachable);

    ServiceAccess Access(String url) { return {std::move(url), &_queue, this}; }
    RpcQueue& Queue() { return _queue; }

    // Moves are answered in the order in which the player made them. Later ones are still on their way. Only
    // slow deeds and questions may be answered after the next ones.
    int64_t LastMove() const { return _lastMove; }
    int64_t LastAnswered() const { return _lastAnswered; }
    bool IsAhead() const { return _lastMove > _lastAnswered; }
    void GoOnAfter(int64_t move) { _lastAnswered = std::max(_lastAnswered, move); }

    // Tells of a move and, in the end, of its answer. Without that of a vital one the game ends.
    RpcMove Announce(Poly<Record> request, Poly<RpcPayload> payload);
    Task<> Follow(
        RpcMove move, RequestKind kind, Task<bool> succeeds, std::function<Poly<Record>()> getAnswer);

    void PrepareRequest(WebQuery& request) override;
    void ProcessResponse(const WebQuery& request, const WebAnswer& response) override;

private:
    Secret RefreshToken();

    Inject<INtpTimer> _clock{this};
    Inject<IZandorraIdService> _account{this};
    Inject<KitFiles> _files{this};
    RpcHttpClient _transport{[this] { return RefreshToken(); }};
    RpcQueue _queue{*this, _transport, _files};
    RpcConfig _config;
    int64_t _userId = 0;
    Secret _token;
    std::optional<std::pair<int64_t, Secret>> _override;
    int64_t _lastMove = 0;
    int64_t _lastAnswered = 0;
    RpcErrorData _newest; // answer, whether it is an error or not
    bool _isConnected = false;
};

}
