/*
 * Fetches the bundles of a location ahead of their use. `CacheLocationAction` lists the resource
 * names when it is made and downloads them in turn, and `LocationBundles` decides when: the
 * current location as part of loading, the next one in the background.
 */
#include "game/city/LocationBundles.h"

#include "app/PlayerModel.h"
#include "app/kit/GameParamsManager.h"
#include "base/Waits.h"
#include "engine/assets/Bundles.h"
#include "framework/log/Log.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/places/GameCityVisualManager.h"
#include "server/RpcManager.h"

namespace Game {

CacheLocationAction::CacheLocationAction(const CityInfo& location)
{
    // Location 7 with two meta parts gives 7_board_env, 7_map, 7_logo, 7_meta_1 and 7_meta_2.
    for (const char* part : {"board_env", "map", "logo"})
        _resources.push_back(fmt::format("{}_{}", location.LocationId, part));
    for (int32_t tile = 1; tile <= location.MetaPartsCount; ++tile)
        _resources.push_back(fmt::format("{}_meta_{}", location.LocationId, tile));
}

Routine CacheLocationAction::Run()
{
    for (const std::string& resource : _resources) {
        Log::Info(LogChannel::Bundles, "Try caching bundle with resource {}", resource);
        // With nothing left to fetch the resource is skipped, so running the action again for the
        // same location costs little.
        if (co_await Bundles::DownloadSize(resource) <= 0)
            continue;
        Log::Info(LogChannel::Bundles, "Start caching bundle with resource {}", resource);
        // Each download has its own timer. It must be stopped afterwards, or the error would
        // appear for a resource that has arrived.
        RoutineHandle patience = Start(GiveUp(resource));
        co_await Bundles::Download(resource);
        Stop(patience);
    }
}

// Tells the player that the download takes long. It goes on all the same.
Routine CacheLocationAction::GiveUp(std::string resource)
{
    int32_t seconds = _params->Config().BundlesCachingTimeout;
    // A timeout of 0 or less turns the warning off, not the download.
    if (seconds <= 0)
        co_return;
    co_await Seconds(seconds);
    Log::Error(LogChannel::Bundles, "BundleLoadingTimeout - {}", resource);
    _rpc->ShowError(RpcNetworkState::NetworkNotReachable);
}

void LocationBundles::Initialize()
{
    Manager::Initialize();
    // The action joins the interlude's own list here, unlike the next location, which is handed to
    // the action manager.
    _states->INTERLUDE[InterludeTurn::Offers].Add(this, [this](InterludeMoment moment,
                                                            InterludeActions& actions) {
        if (moment == InterludeMoment::Load)
            actions.push_back(std::make_shared<CacheLocationAction>(_visuals->GetCityInfo(_player->City())));
    });
    _states->FINISH_STATE.Add(this, [this](GameState state) {
        constexpr int32_t newcomersExperience = 10; // with no more the next location is far away
        // An experience of 10 starts nothing yet, 11 does.
        if (state == GameState::Show && _experience->GetExperience() > newcomersExperience)
            CacheNextLocation();
    });
    // The last upgrade starts the download while the player is still in the finished city.
    _city->ON_CHANGE.Add(this, [this](const String&) {
        if (_city->IsCompleted())
            CacheNextLocation();
    });
}

void LocationBundles::CacheNextLocation()
{
    // Both events can ask for it, so a running download is kept and no second one starts beside
    // it. Once it is complete, a new one may follow for a later city.
    if (!_next || _next->IsComplete())
        _next = _actions->AddAction<CacheLocationAction>(_visuals->GetNextLocationInfo(_player->City()));
}

}
