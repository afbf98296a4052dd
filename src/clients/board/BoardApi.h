/*
 * Binds the board service's calls to typed members, so that a caller reaches the dice throw as
 * `V1.Game.DiceRollAsync`. `BoardApi` hands `_access` to `BoardApiV1`, which hands it on to five
 * clients, and there a call member takes its client's `this` with a path or a settings scope. A
 * call that sends a record names just the request, whose `PayloadRequest` base fixes the response;
 * a `Get` names the response and its arguments instead. When a throw yields a shut-down ticket,
 * the match calls may trade it before the city service takes it in an attack.
 */
#pragma once

#include "clients/ServiceProxy.h"
#include "clients/SettingsClient.h"
#include "clients/board/CheatRecords.h"
#include "clients/board/GameRecords.h"
#include "clients/board/SettingsScopes.h"

// The clients of the board service.
namespace Shared::Board {

struct CheatsV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Wish<CheatCubesStrategyRequest> CubesStrategyAsync{this, "Cheats/cubes/strategy"};
    Wish<CheatBankHeistReserveRequest> BankHeistReserveAsync{this, "Cheats/bank/heist/reserve"};
    Wish<CheatShutDownReserveRequest> ShutDownReserveAsync{this, "Cheats/shut/down/reserve"};
    Wish<CheatSpyHuntReserveRequest> SpyHuntReserveAsync{this, "Cheats/spy/hunt/reserve"};
};

struct GameV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<StateResponse()> StateAsync{this, "Game/state"};
    Vital<RollDiceRequest> DiceRollAsync{this, "Game/dice/roll"};
    // The periods asked for come back as entries that carry their own `NumberOfDays`, so a reader
    // can match them by that and need not rely on their order.
    Get<DiceStatsResponse(List<int32_t>)> DiceStatsAsync{this, "Game/dice/stats?requestedPeriods"};
    Wish<MultiplierSetRequest> MultiplierSetAsync{this, "Game/multiplier/set"};
    Vital<ChestCollectRequest> ChestCollectAsync{this, "Game/chest/collect"};
    Draw<FortuneWheelSpinRequest> FortuneWheelSpinAsync{this, "Game/fortune/wheel/spin"};
};

struct MatchV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Get<BankHeistFriendsResponse()> BankHeistFriendsAsync{this, "Match/bank/heist/friends"};
    Question<BankHeistReserveRequest> BankHeistReserveAsync{this, "Match/bank/heist/reserve"};
    Wish<BankHeistReserveRandomRequest> BankHeistReserveRandomAsync{this, "Match/bank/heist/reserve/random"};
    Wish<BankHeistReserveFriendRequest> BankHeistReserveFriendAsync{this, "Match/bank/heist/reserve/friend"};
    // The names after the question mark go with the types in the signature: here the one optional
    // argument is `limit`. Change both together.
    Get<ShutDownFriendsResponse(std::optional<int32_t>)> ShutDownFriendsAsync{
        this, "Match/shut/down/friends?limit"};
    Get<ShutDownRevengesResponse(std::optional<int32_t>)> ShutDownRevengesAsync{
        this, "Match/shut/down/revenges?limit"};
    // Takes a payload and signature but answers with just a reservation, so the caller goes on
    // holding the same ticket.
    Question<ShutDownReserveRequest> ShutDownReserveAsync{this, "Match/shut/down/reserve"};
    // This call and the friend and revenge calls answer with a whole new `ShutDownTicket`. If a
    // throw gave ticket A and this call turns it into B, the next trade or the attack sends B,
    // payload and signature together.
    Wish<ShutDownReserveRandomRequest> ShutDownReserveRandomAsync{this, "Match/shut/down/reserve/random"};
    Wish<ShutDownReserveFriendRequest> ShutDownReserveFriendAsync{this, "Match/shut/down/reserve/friend"};
    Wish<ShutDownReserveRevengeRequest> ShutDownReserveRevengeAsync{this, "Match/shut/down/reserve/revenge"};
    Question<SpyHuntReserveRequest> SpyHuntReserveAsync{this, "Match/spy/hunt/reserve"};
};

struct SegmentV1Client : ServiceClient {
    using ServiceClient::ServiceClient;

    Notice<SegmentUpdateRequest> UpdateAsync{this, "Segment/update"};
};

struct SettingsV1Client : SettingsClient {
    using SettingsClient::SettingsClient;

    // Record type and scope constant are paired by hand in these lines, so a new scope needs its
    // record, its constant and a member here.
    GetSettings<CommonScopeDto> TarvoBoardCommonAsync{this, Scopes::Common};
    GetSettings<CommonSegmentScopeDto> TarvoBoardCommonSegmentsAsync{this, Scopes::CommonSegments};
    GetSettings<EngineCellScopeDto> TarvoBoardEngineCellsAsync{this, Scopes::EngineCells};
    GetSettings<EngineStarScopeDto> TarvoBoardEngineStarsAsync{this, Scopes::EngineStars};
    GetSettings<EngineShieldScopeDto> TarvoBoardEngineShieldsAsync{this, Scopes::EngineShields};
    GetSettings<EngineSpyHuntScopeDto> TarvoBoardEngineSpyhuntsAsync{this, Scopes::EngineSpyHunts};
    GetSettings<EnginePredefinedScopeDto> TarvoBoardEnginePredefinedAsync{this, Scopes::EnginePredefined};
    GetSettings<EngineEventPointsScopeDto> TarvoBoardEngineEventPointsAsync{this, Scopes::EngineEventPoints};
    GetSettings<EngineEventPointsVisualScopeDto> TarvoBoardEngineEventPointsVisualAsync{
        this, Scopes::EngineEventPointsVisual};
    GetSettings<EngineBoosterScopeDto> TarvoBoardEngineBoostersAsync{this, Scopes::EngineBoosters};
    GetSettings<RuleCellScopeDto> TarvoBoardRuleCellsAsync{this, Scopes::RuleCells};
    GetSettings<RuleDiceScopeDto> TarvoBoardRuleDicesAsync{this, Scopes::RuleDices};
    GetSettings<RuleShieldScopeDto> TarvoBoardRuleShieldsAsync{this, Scopes::RuleShields};
    GetSettings<RuleSpyHuntScopeDto> TarvoBoardRuleSpyhuntsAsync{this, Scopes::RuleSpyHunts};
};

struct BoardApiV1 : ServiceProxy {
    using ServiceProxy::ServiceProxy;

    // `_access` comes from the base, which C++ builds before these members, so it is ready when
    // they are initialised.
    CheatsV1Client Cheats{_access};
    GameV1Client Game{_access};
    MatchV1Client Match{_access};
    SegmentV1Client Segment{_access};
    SettingsV1Client Settings{_access};
};

struct BoardApi : ServiceProxy {
    using ServiceProxy::ServiceProxy;

    BoardApiV1 V1{_access};
};

}
