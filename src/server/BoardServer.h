#pragma once

#include "clients/board/BoardApi.h"
#include "server/GameServer.h"
#include "server/Opponents.h"

namespace Game {

// The service that throws the dice once more.
class BoardServer : public GameServer {
public:
    explicit BoardServer(RpcManager& rpc);

    // The answer to a throw: whom the player may attack next, and where the dice stand.
    Event<const Board::RollDiceResponse&> ROLLED;

    Task<bool> SetSegment(String segmentKey);
    Task<bool> FetchState();
    Task<bool> FetchDiceStats(List<int32_t> periods);        // in days
    int64_t EngineVersion() const { return _engineVersion; } // of the service's rules; 0 before the fetch

    Task<bool> Play(Board::RollDiceRequest roll, BoardPlayPayload payload);
    Task<bool> ChestCollect();
    Task<bool> MultiplierSet(int32_t multiplier, List<SignedBooster> activeBoosters);
    Task<bool> FortuneWheelSpinAsync();

    // These reserve other players as targets. They answer none if nobody was found.
    Task<std::optional<GameOpponentData>> OpponentBankHeist();
    Task<std::optional<GameOpponentData>> OpponentShutDown();
    Task<List<GameOpponentData>> OpponentsSpyHunt();
    Task<GameOpponentData> GetOpponent(Board::ReservationDto reservation); // asks who the reserved player is

    // These trade the reserved player for another one.
    Task<Board::ShutDownReserveRandomResponse> ShutDownReserveRandom(
        Signed<ShutDownPayload> payload, Secret signature);
    Task<Board::ShutDownReserveRevengeResponse> ShutDownReserveRevenge(
        Signed<ShutDownPayload> payload, Secret signature, int64_t opponentId);
    Task<Board::ShutDownReserveFriendResponse> ShutDownReserveFriend(
        int64_t friendId, Signed<ShutDownPayload> payload, Secret signature);
    Task<Board::ShutDownFriendsResponse> ShutDownGetFriends(std::optional<int32_t> limit);
    Task<Board::ShutDownRevengesResponse> ShutDownGetRevenges(std::optional<int32_t> limit);

    // The cells that the dice shall aim at, for development.
    Task<bool> CheatCubesStrategy(List<Board::CellType> targetCellTypes);

private:
    Task<Board::RollDiceResponse> Roll(Board::RollDiceRequest roll);
    template <class Request>
    Task<std::optional<GameOpponentData>> Reserve(ServiceClient::Question<Request> endpoint);
    Task<List<PlayerInfo>> GetInfos(List<int64_t> userIds);

    Board::BoardApi _api;
    Inject<IPlayerInfos> _playerInfos{this};
    int64_t _engineVersion = 0;
};

}
