/*
 * Sends the player's moves and questions about the board game to the service and passes the
 * answers on: states through Fetch, a throw through ROLLED, opponents as return values. A throw
 * goes from Play through Roll, which may set the bet anew and throw once more. The searches for
 * opponents first reserve a player and then ask GetInfos for name and avatar.
 */
#include "server/BoardServer.h"

#include "base/Find.h"
#include "base/Waits.h"
#include "clients/ApiException.h"
#include "framework/log/Log.h"

namespace Game {

using namespace Board;

BoardServer::BoardServer(RpcManager& rpc) : GameServer(rpc), _api(rpc.Access(rpc.Hosts().Board)) {}

Task<bool> BoardServer::SetSegment(String segmentKey)
{
    return Succeeds(_api.V1.Segment.UpdateAsync({.SegmentKey = segmentKey}));
}

Task<bool> BoardServer::FetchState()
{
    auto call = _api.V1.Game.StateAsync();
    if (!co_await Fetch(
            call, &StateResponse::GameState, &StateResponse::DicesState, &StateResponse::ChestState))
        co_return false;
    // Read only after a successful fetch; a failed one leaves the former version in place.
    _engineVersion = call.Result().EngineVersion;
    co_return true;
}

Task<bool> BoardServer::FetchDiceStats(List<int32_t> periods)
{
    if (!periods.empty())
        co_return co_await Fetch(_api.V1.Game.DiceStatsAsync(periods), &DiceStatsResponse::DicesStats);
    // With no periods there is nothing to ask, yet an empty list is handed on, so that the call
    // still gives a result.
    Hand(List<DicesStatsDto>());
    co_return true;
}

Task<bool> BoardServer::Play(RollDiceRequest roll, BoardPlayPayload payload)
{
    auto call = Send(RequestKind::Vital, roll, payload, std::bind_front(&BoardServer::Roll, this));
    if (!co_await call.Ended())
        co_return false;

    const RollDiceResponse& answer = call.Result();
    if (roll.DebugMode) {
        for (const String& line : answer.Outputs)
            Log::Info(LogChannel::ServerOutput, line);
    }
    if (_rpc->IsConnected()) // a wrong answer closes the road
        ROLLED.Invoke(answer);
    // Tells that the throw was answered, even if ROLLED was not raised.
    co_return true;
}

// The service may have another bet than the game, if the answer to a bet was lost or the service took it
// after the states were fetched. Then it refuses the throw, which is sent again behind the game's bet.
Task<RollDiceResponse> BoardServer::Roll(RollDiceRequest roll)
{
    // Noted before the throw is sent: if it was 12 and is 13 at the refusal, another move has
    // followed, and a second throw would come after that one.
    int64_t move = _rpc->LastMove();
    try {
        co_return co_await _api.V1.Game.DiceRollAsync(roll);
    } catch (const ApiException& refusal) {
        bool isLast = _rpc->LastMove() == move; // else the next ones would overtake it
        if (refusal.StatusCode() != 400 || !isLast || _rpc->Queue().CountMissing() > 0)
            throw;
    }
    // Stands behind the try block because co_await isn't allowed inside a catch block. The result
    // of the bet isn't awaited, and a second refusal of the throw goes to the caller.
    Succeeds(_api.V1.Game.MultiplierSetAsync(
        {.Multiplier = roll.Multiplier, .ActiveBoosters = roll.ActiveBoosters}));
    co_return co_await _api.V1.Game.DiceRollAsync(roll);
}

Task<bool> BoardServer::ChestCollect()
{
    return Do(_api.V1.Game.ChestCollectAsync, {}, RpcPayload(RpcPayloadType::CommunityChestCollect));
}

Task<bool> BoardServer::MultiplierSet(int32_t multiplier, List<SignedBooster> activeBoosters)
{
    return Do(_api.V1.Game.MultiplierSetAsync, {.Multiplier = multiplier, .ActiveBoosters = activeBoosters},
        nullptr);
}

Task<bool> BoardServer::FortuneWheelSpinAsync()
{
    return Do(_api.V1.Game.FortuneWheelSpinAsync, {}, RpcPayload(RpcPayloadType::WheelFreeSpin));
}

Task<List<PlayerInfo>> BoardServer::GetInfos(List<int64_t> userIds)
{
    // Without a source of player infos the list is empty, and OpponentOf then leaves name and
    // avatar unset while the id remains.
    if (!_playerInfos)
        co_return {};
    co_return co_await _playerInfos->GetPlayerInfoListAsync(std::move(userIds));
}

static GameOpponentData OpponentOf(const ReservationDto& reservation, const List<PlayerInfo>& infos)
{
    // An absent opponent becomes id 0. The time is moved on by three seconds: 12:00:00 becomes
    // 12:00:03.
    GameOpponentData opponent{.UserId = reservation.OpponentId.value_or(0),
        .ProlongateAt = reservation.ProlongateAt + TimeSpan::FromSeconds(3)};
    if (auto* info = FindBy(infos, &PlayerInfo::UserId, opponent.UserId)) {
        opponent.Name = info->Name;
        opponent.Avatar = info->Avatar;
    }
    return opponent;
}

template <class Request>
Task<std::optional<GameOpponentData>> BoardServer::Reserve(ServiceClient::Question<Request> endpoint)
{
    if (!_rpc->IsConnected())
        co_await Seconds(0.1); // a search takes a moment, whoever is found
    auto call = endpoint({});
    if (!co_await Succeeds(call))
        co_return std::nullopt;

    co_return co_await GetOpponent(*call.Result().Reservation);
}

// Takes the reservation by value, because it is read again after the wait for the infos, when a
// caller's object might be gone.
Task<GameOpponentData> BoardServer::GetOpponent(ReservationDto reservation)
{
    auto infos = co_await GetInfos({reservation.OpponentId.value_or(0)});
    co_return OpponentOf(reservation, infos);
}

Task<std::optional<GameOpponentData>> BoardServer::OpponentBankHeist()
{
    return Reserve(_api.V1.Match.BankHeistReserveAsync);
}

Task<std::optional<GameOpponentData>> BoardServer::OpponentShutDown()
{
    return Reserve(_api.V1.Match.ShutDownReserveAsync);
}

Task<List<GameOpponentData>> BoardServer::OpponentsSpyHunt()
{
    if (!_rpc->IsConnected())
        co_await Seconds(0.1);
    auto call = _api.V1.Match.SpyHuntReserveAsync({});
    if (!co_await Succeeds(call) || call.Result().Reservations.empty())
        co_return {};

    // Each player is asked for once, but each reservation gives an opponent with its own cell:
    // reservations of 7, 7 and 9 ask for 7 and 9 and give three opponents.
    List<int64_t> ids;
    for (const SpyHuntReservationDto& reservation : call.Result().Reservations) {
        int64_t id = reservation.OpponentId.value_or(0);
        if (!ids.Contains(id))
            ids.push_back(id);
    }
    auto infos = co_await GetInfos(ids);
    List<GameOpponentData> opponents;
    for (const SpyHuntReservationDto& reservation : call.Result().Reservations)
        opponents.emplace_back(OpponentOf(reservation, infos)).CellIndex = reservation.CellIndex;
    co_return opponents;
}

Task<ShutDownReserveRandomResponse> BoardServer::ShutDownReserveRandom(
    Signed<ShutDownPayload> payload, Secret signature)
{
    // The service's own task goes back without Succeeds, so the caller has to deal with a refusal
    // itself, as with the methods down to ShutDownGetRevenges.
    return _api.V1.Match.ShutDownReserveRandomAsync({.Payload = payload, .Signature = signature});
}

Task<ShutDownReserveRevengeResponse> BoardServer::ShutDownReserveRevenge(
    Signed<ShutDownPayload> payload, Secret signature, int64_t opponentId)
{
    return _api.V1.Match.ShutDownReserveRevengeAsync(
        {.Payload = payload, .Signature = signature, .OpponentId = opponentId});
}

Task<ShutDownReserveFriendResponse> BoardServer::ShutDownReserveFriend(
    int64_t friendId, Signed<ShutDownPayload> payload, Secret signature)
{
    return _api.V1.Match.ShutDownReserveFriendAsync(
        {.Payload = payload, .Signature = signature, .FriendId = friendId});
}

Task<ShutDownFriendsResponse> BoardServer::ShutDownGetFriends(std::optional<int32_t> limit)
{
    return _api.V1.Match.ShutDownFriendsAsync(limit);
}

Task<ShutDownRevengesResponse> BoardServer::ShutDownGetRevenges(std::optional<int32_t> limit)
{
    return _api.V1.Match.ShutDownRevengesAsync(limit);
}

Task<bool> BoardServer::CheatCubesStrategy(List<CellType> targetCellTypes)
{
    return Succeeds(_api.V1.Cheats.CubesStrategyAsync({.TargetCellTypes = targetCellTypes}));
}

}
