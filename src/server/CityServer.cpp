/*
 * Fetches cities and sends what the player does in them to the service. UpgradeItem only puts an
 * upgrade in a queue; SendInTurn sends one portion after another and waits for each answer, so
 * upgrades asked for meanwhile gather for the next portion. Before any other move, the handler set
 * in the constructor sends the whole queue without waiting for answers.
 */
#include "server/CityServer.h"

#include "base/Waits.h"
#include "framework/log/Log.h"
#include "server/PlayerState.h"

namespace Game {

using namespace City;

CityServer::CityServer(RpcManager& rpc) : GameServer(rpc), _api(rpc.Access(rpc.Hosts().City))
{
    // Upgrades go ahead of any other move, because that counts on what was built before.
    rpc.BEFORE_MOVE.Add(this, [this](const Poly<Record>& request) {
        // The upgrades' own requests are left out, or sending one would set off the sending of the
        // rest from within.
        bool isOwn = request.Is<UpgradeRequest>() || request.Is<UpgradeBatchRequest>();
        while (!isOwn && !_upgrades.empty())
            SendNext();
    });
}

Task<bool> CityServer::SetSegment(String segmentKey)
{
    return Succeeds(_api.V1.Segment.UpdateAsync({.SegmentKey = segmentKey}));
}

Task<bool> CityServer::FetchOwnState()
{
    auto call = _api.V1.Game.StateAsync(std::nullopt);
    if (!co_await Succeeds(call))
        co_return false;
    Hand(CityState{.Items = call.Result().CityItems});
    Hand(PlayerState{.City = call.Result().CityIndex});
    co_return true;
}

Task<std::optional<GameOpponentCityData>> CityServer::OpponentShutDownCity(int64_t userId)
{
    if (!_rpc->IsConnected())
        co_await Seconds(0.1); // a search takes a moment
    // BoardServer gives id 0 for a reservation without an opponent, so such an id is answered
    // without asking the service.
    if (userId < 1)
        co_return std::nullopt;
    auto call = _api.V1.Game.StateAsync(userId);
    if (!co_await Succeeds(call))
        co_return std::nullopt;
    co_return GameOpponentCityData{
        .CityIndex = call.Result().CityIndex, .CityItems = call.Result().CityItems};
}

void CityServer::UpgradeItem(
    int32_t cityIndex, String key, List<SignedBooster> boosters, CityUpgradePayload payload, bool freeUpgrade)
{
    UpgradeRequest request{.UpgradeKey = key, .FreeUpgrade = freeUpgrade, .ActiveBoosters = boosters};
    _upgrades.push_back({cityIndex, std::move(request), std::move(payload)});
    if (!_sending.IsRunning())
        _sending = Start(SendInTurn());
}

Routine CityServer::SendInTurn()
{
    while (!_upgrades.empty())
        co_await SendNext();
}

Task<bool> CityServer::SendNext()
{
    // This method is no coroutine, so the upgrades leave the queue during the call itself; the
    // loop in the constructor needs that to end. The queue must not be empty here.
    std::vector<Upgrade> upgrades = TakeUpgrades();
    if (upgrades.size() == 1) {
        auto& [city, request, payload] = upgrades[0];
        Log::Info(LogChannel::Game, "ServerCityUpgrade: {}", request.UpgradeKey);
        return Do(_api.V1.Game.UpgradeAsync, request, payload);
    }
    Log::Info(LogChannel::Game, "ServerCityUpgradeBatch: {}", upgrades.size());
    UpgradeBatchRequest batch;
    for (auto& [city, request, payload] : upgrades) {
        // The batch has one payload for all, so each upgrade's own travels as JSON in its request.
        request.DeveloperPayload = Json::Of(payload);
        batch.Requests.push_back(std::move(request));
    }
    return Do(_api.V1.Game.UpgradeBatchAsync, batch, RpcPayload(RpcPayloadType::CityUpgradeBatch));
}

// Takes the upgrade that has waited longest, and those of the same city that may go with it. A free one goes
// alone, or the service would charge it.
std::vector<CityServer::Upgrade> CityServer::TakeUpgrades()
{
    int32_t city = _upgrades[0].CityIndex;
    int32_t batchLimit = _upgrades[0].Request.FreeUpgrade ? 1 : _rpc->Config().BatchLimit;
    std::vector<Upgrade> taken;
    // With a limit of 2 and the queue A1, B1, A2, A3, where the letter is the city, A1 and A2 are
    // taken. A limit of 0 sets no bound. A free upgrade behind A1 ends the batch instead of being
    // skipped, which keeps the order within the city.
    for (auto next = _upgrades.begin(); next != _upgrades.end();) {
        if (next->CityIndex != city) {
            ++next;
            continue;
        }
        bool isFull = batchLimit > 0 && taken.size() >= size_t(batchLimit);
        if (isFull || (next->Request.FreeUpgrade && !taken.empty()))
            break;
        taken.push_back(std::move(*next));
        next = _upgrades.erase(next);
    }
    return taken;
}

Task<bool> CityServer::Attack(Signed<ShutDownPayload> payload, Secret signature, String itemKey, bool bonusOn)
{
    return Do(_api.V1.Game.AttackAsync,
        {.Payload = payload, .Signature = signature, .ItemKey = itemKey, .BonusOn = bonusOn},
        RpcPayload(RpcPayloadType::CityAttack));
}

Task<AdsPlacementResponse> CityServer::AdsPlacementAsync()
{
    return _api.V1.Game.AdsPlacementAsync();
}

Task<CheatCityIndexResponse> CityServer::CheatSetCity(int32_t cityIndex)
{
    return _api.V1.Cheats.CityIndexAsync({.CityIndex = cityIndex});
}

}
