#pragma once

#include "clients/city/CityApi.h"
#include "server/GameServer.h"
#include "server/Opponents.h"

namespace Game {

class CityServer : public GameServer {
public:
    explicit CityServer(RpcManager& rpc);

    Task<bool> SetSegment(String segmentKey);
    Task<bool> FetchOwnState();
    Task<std::optional<GameOpponentCityData>> OpponentShutDownCity(int64_t userId); // none for a bot

    // Upgrades of one city that wait at the same time go as one request.
    void UpgradeItem(int32_t cityIndex, String key, List<SignedBooster> boosters, CityUpgradePayload payload,
        bool freeUpgrade);
    bool HasUpgrades() const { return !_upgrades.empty(); } // that are still to be sent

    Task<bool> Attack(Signed<ShutDownPayload> payload, Secret signature, String itemKey, bool bonusOn);
    Task<City::AdsPlacementResponse> AdsPlacementAsync();

    Task<City::CheatCityIndexResponse> CheatSetCity(int32_t cityIndex); // for development

private:
    struct Upgrade {
        int32_t CityIndex;
        City::UpgradeRequest Request;
        CityUpgradePayload Payload;
    };

    Routine SendInTurn();
    Task<bool> SendNext();
    std::vector<Upgrade> TakeUpgrades();

    City::CityApi _api;
    std::vector<Upgrade> _upgrades; // those that wait
    RoutineHandle _sending;
};

}
