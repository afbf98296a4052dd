/*
 * Offers the city service's calls as typed members, reached for example as `V1.Game.UpgradeAsync`.
 * `CityApi` hands `_access` to `CityApiV1`, which hands it on to its four clients; their call
 * members take the client's `this` with a path or a scope.
 */
#pragma once

#include "clients/ServiceProxy.h"
#include "clients/SettingsClient.h"
#include "clients/city/GameRecords.h"
#include "clients/city/SettingsScopes.h"

// The clients of the city service.
namespace Shared::City {

struct CheatsV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Wish<CheatCityIndexRequest> CityIndexAsync{this, "Cheats/city/index"};
};

struct GameV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<StateResponse(std::optional<int64_t>)> StateAsync{this, "Game/state?userId"}; // missing: one's own
    Get<AdsPlacementResponse()> AdsPlacementAsync{this, "Game/ads/placement"};
    Vital<UpgradeRequest> UpgradeAsync{this, "Game/upgrade"};
    // Sends several `UpgradeRequest` records in one call and gets one answer for all of them.
    Vital<UpgradeBatchRequest> UpgradeBatchAsync{this, "Game/upgrade/batch"};
    Vital<AttackRequest> AttackAsync{this, "Game/attack"};
};

struct SegmentV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Notice<SegmentUpdateRequest> UpdateAsync{this, "Segment/update"};
};

struct SettingsV1Client : SettingsClient {
    using SettingsClient::SettingsClient;

    // `CommonScopeDto` and `CommonSegmentScopeDto` are names that the board's namespace has too;
    // written without a qualifier here, they mean the city's own.
    GetSettings<CommonScopeDto> TarvoCityCommonAsync{this, Scopes::Common};
    GetSettings<CommonSegmentScopeDto> TarvoCityCommonSegmentsAsync{this, Scopes::CommonSegments};
    GetSettings<CityDistrictScopeDto> TarvoCityDistrictsAsync{this, Scopes::Districts};
    GetSettings<CityUpgradeScopeDto> TarvoCityUpgradesAsync{this, Scopes::Upgrades};
    GetSettings<CityVisualScopeDto> TarvoCityVisualsAsync{this, Scopes::Visuals};
};

struct CityApiV1 : ServiceProxy {
    using ServiceProxy::ServiceProxy;

    CheatsV1Client Cheats{_access};
    GameV1Client Game{_access};
    SegmentV1Client Segment{_access};
    SettingsV1Client Settings{_access};
};

struct CityApi : ServiceProxy {
    using ServiceProxy::ServiceProxy;

    CityApiV1 V1{_access};
};

}
