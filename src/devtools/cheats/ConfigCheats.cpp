/*
 * Registers the types of many remote configurations under their names and adds a row that writes a
 * schema file for each. AddConfig stores only a function in the map of CheatManager; the schema
 * itself is made when the row is used. Other parts put their own configurations into the same map,
 * so the row writes theirs too.
 */
#include "app/GameLog.h"
#include "app/audio/VibrationManager.h"
#include "app/kit/GameParamsManager.h"
#include "devtools/cheats/Cheats.h"
#include "engine/platform/Files.h"
#include "framework/log/Log.h"
#include "game/offers/TriggerOffersManager.h"
#include "game/queue/QueueSettings.h"
#include "game/settings/RateUsManager.h"
#include "game/shop/AdsConfig.h"
#include "sdk/gameservices/GameAvailabilityService.h"
#include "sdk/profiles/ProfilesRecencyService.h"
#include "sdk/shop/IapRemoteConfig.h"
#include "sdk/shop/history/RfmService.h"
#include "sdk/time/NtpTimer.h"
#include "server/RpcSettings.h"
#include "start/ApplicationReloadManager.h"
#include "start/MaintenanceManager.h"
#include "start/states/AppStates.h"

namespace Game {

namespace {

// Describes to whoever writes the remote configurations what they may say, in a file for each.
class ConfigCheats : public Cheats {
    void Initialize() override
    {
        // Puts this part on the panel's list; without it the row below would not be shown.
        Cheats::Initialize();
        AddConfig<BundleCatalogVersionConfig>("addressables_version");
        AddConfig<AdsConfig>("ads");
        AddConfig<List<GameAvailabilityData>>("availability");
        AddConfig<Map<String, bool>>("feature_available");
        AddConfig<ForceUpdateConfig>("force_update");
        AddConfig<GameParamsConfig>("game_params");
        AddConfig<IapRemoteConfig>("iap_params");
        AddConfig<RfmParamsConfig>("iap_rfm_params");
        AddConfig<RfmSegmentsConfig>("iap_rfm_segments");
        AddConfig<ZandorraLogLevels>("log_levels");
        AddConfig<MaintenanceConfig>("maintenance");
        AddConfig<NtpRemoteConfig>("ntp_time");
        AddConfig<RateUsConfig>("rate_us");
        AddConfig<ProfilesRecencyConfig>("recency");
        AddConfig<ApplicationReloadConfig>("reload");
        AddConfig<RpcConfig>("rpc");
        AddConfig<TriggerOfferPlacementsConfig>("trigger_offer_placements");
        AddConfig<VibrationRemoteConfig>("vibration");
        AddConfig<QueueSettings>("windows_queue_config");
    }

    std::vector<Cheat> GetRows() override
    {
        // Stands only in an online game, and is also a command without parameters.
        return {{CheatCategory::Common, CheatPlace::Online, "Write schemas of configurations",
            CheatButton{[this] { WriteSchemas(); }}}};
    }

    void WriteSchemas() const
    {
        std::string folder = Files::PersistentPath();
        // Goes through whatever the map holds at the click, in the order of the names. "ads"
        // becomes "ads.schema.json" in the persistent folder. The map has one entry for a name, so
        // a later AddConfig with the same name replaces the earlier one.
        for (auto [name, describe] : _panel->Schemas)
            Files::Write(fmt::format("{}/{}.schema.json", folder, name), describe());
        Log::Info(LogChannel::Zandorra, "The schemas of all configurations lie in {}", folder);
    }
};

}

// Creates the part in the context of the game; its Initialize then makes it known to the panel.
void InstallConfigCheats(IContext& game)
{
    game.Install<ConfigCheats>();
}

}
