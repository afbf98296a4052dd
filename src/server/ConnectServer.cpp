/*
 * Runs the start as one chain: connect, take over the player, fetch the settings, settle what
 * earlier runs left unsent, then fetch the states side by side. The order matters, because old
 * claims and requests change the very states that are fetched after them. When the settings or a
 * needed state fail, Run gives up the connection and completes with false. Purchases come last and
 * can't fail the start.
 */
#include "server/ConnectServer.h"

#include "base/Delay.h"
#include "base/Waits.h"
#include "base/WhenAll.h"
#include "framework/log/Log.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "server/BoardServer.h"
#include "server/CityServer.h"
#include "server/IFeatures.h"
#include "server/ProfileServer.h"
#include "server/notify/GameNotifyManager.h"
#include "server/settings/GameSettingsManager.h"
#include "server/states/GameStorageManager.h"

namespace Game {

Routine ConnectServer::Run()
{
    auto config = _configs->TryParseConfig<RpcConfig>("rpc");
    if (!config)
        Log::Warning(LogChannel::Game, "Can't parse remote config rpc");
    // Without a readable config the default one serves, so a bad remote value doesn't stop the
    // start.
    _rpc->Connect(config.value_or(RpcConfig()), _account->JsonWebToken());
    _storage->TakePlayer(_rpc->UserId());
    _notify->OnSettingsFetch();
    // If the settings fail, the states aren't even asked for. The late claims begin only once the
    // states are in.
    if (co_await _settings->Fetch() && co_await FetchStates())
        co_return _profileServer->RepeatOtherClaims();
    _rpc->GiveUp();
    Complete(false);
}

Task<bool> ConnectServer::FetchStates()
{
    // One source serves both waits below, so they share a single span of RpcWaits::Start instead
    // of getting one each.
    CancelSource late; // the player waits for what was left to be sent, which counts in what is fetched
    Delay(this, RpcWaits::Start, [late] { late.Cancel(); });
    co_await _profileServer->RepeatClaims(late.GetToken()); // the player may have spent what they bring
    co_await _rpc->Queue().SendOld(late.GetToken()).Ended();
    _notify->OnStatesFetch();
    // With separate requests this list grows to 17 fetches, or 19 with both features on; otherwise
    // it ends at 3. A single false among them fails the start.
    std::vector<Task<bool>> fetches{_boardServer->FetchState(), _cityServer->FetchOwnState()};
    std::vector<Task<bool>> extras; // the lobby can do without them
    if (_rpc->Config().UseGameStateRequests) {
        for (auto fetch :
            {&ProfileServer::FetchItems, &ProfileServer::FetchState, &ProfileServer::FetchCards,
                &ProfileServer::FetchMissionsState, &ProfileServer::FetchTutorialState,
                &ProfileServer::FetchBoosters, &ProfileServer::FetchChest,
                &ProfileServer::FetchActiveBoosters, &ProfileServer::FetchGiftsHistory,
                &ProfileServer::FetchRewards, &ProfileServer::FetchJournal, &ProfileServer::FetchChallenges,
                &ProfileServer::FetchActiveChallengeEvents, &ProfileServer::FetchThimbles,
                &ProfileServer::FetchActiveThimbleEvents})
            fetches.push_back((*_profileServer.*fetch)());
        extras.push_back(_profileServer->FetchSkins());
        if (IsAvailable(_features, FeatureType::MilestoneCheckPoints))
            fetches.push_back(_profileServer->FetchMilestoneState());
        if (IsAvailable(_features, FeatureType::Calendar))
            fetches.push_back(_profileServer->FetchCalendarState());
    } else {
        fetches.push_back(_profileServer->FetchFullGameState());
    }
    if (IsAvailable(_features, FeatureType::Referrals))
        _profileServer->FetchReferrals(); // only a popup needs them
    // The results are dropped here, so skins that fail don't fail the start. The other fetches are
    // already on their way meanwhile.
    co_await WhenAll(std::move(extras));
    if (std::ranges::count(co_await WhenAll(std::move(fetches)), false) > 0)
        co_return false;
    // Only now, else one that is taken meanwhile would be in the states and in the list.
    co_await WhenAny(_profileServer->FetchPurchases(), RealSeconds(RpcWaits::Purchases));
    co_return true;
}

}
