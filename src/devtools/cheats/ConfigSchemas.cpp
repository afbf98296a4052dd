/*
 * Writes a schema file for each remote configuration in a fixed table. The table pairs a name with
 * a function that makes the schema of one type, and WriteConfigSchemas calls these functions one
 * after another. It needs neither the panel nor the parts that register configurations there, so a
 * configuration has to be entered here by hand.
 */
#include "devtools/cheats/ConfigSchemas.h"

#include "app/GameLog.h"
#include "app/audio/VibrationManager.h"
#include "app/kit/GameParamsManager.h"
#include "engine/platform/Files.h"
#include "features/analytics/BackOffice.h"
#include "features/friends/GameFriendsManager.h"
#include "features/gifts/GameGiftManager.h"
#include "features/tutorial/TutorialManager.h"
#include "framework/log/Log.h"
#include "game/offers/TriggerOffersManager.h"
#include "game/queue/QueueSettings.h"
#include "game/settings/RateUsManager.h"
#include "game/shop/AdsConfig.h"
#include "sdk/gameservices/GameAvailabilityService.h"
#include "sdk/profiles/ProfilesRecencyService.h"
#include "sdk/remoteconfigs/JsonSchemaGenerator.h"
#include "sdk/shop/IapRemoteConfig.h"
#include "sdk/shop/history/RfmService.h"
#include "sdk/time/NtpTimer.h"
#include "server/RpcSettings.h"
#include "start/ApplicationReloadManager.h"
#include "start/MaintenanceManager.h"
#include "start/states/AppStates.h"

namespace Game {

// Gives every type a function of the same signature, so that the table can hold plain pointers to
// them. Nothing is generated until such a pointer is called.
template <class T> static std::string SchemaOf()
{
    return JsonSchemaGenerator().GetSchema<T>();
}

// The name becomes the file's name, so it has to be unique, or two entries would write to one
// path. The entries are sorted by name for the reader; the loop below does not depend on it.
static constexpr std::pair<const char*, std::string (*)()> configs[] = {
    {"addressables_version", SchemaOf<BundleCatalogVersionConfig>},
    {"ads", SchemaOf<AdsConfig>},
    {"analytics", SchemaOf<AnalyticsConfig>},
    {"availability", SchemaOf<List<GameAvailabilityData>>},
    {"external_analytics", SchemaOf<ExternalAnalyticsConfig>},
    {"feature_available", SchemaOf<Map<String, bool>>},
    {"force_update", SchemaOf<ForceUpdateConfig>},
    {"friends_settings", SchemaOf<FriendListSettings>},
    {"game_params", SchemaOf<GameParamsConfig>},
    {"iap_params", SchemaOf<IapRemoteConfig>},
    {"iap_rfm_params", SchemaOf<RfmParamsConfig>},
    {"iap_rfm_segments", SchemaOf<RfmSegmentsConfig>},
    {"log_levels", SchemaOf<ZandorraLogLevels>},
    {"maintenance", SchemaOf<MaintenanceConfig>},
    {"ntp_time", SchemaOf<NtpRemoteConfig>},
    {"rate_us", SchemaOf<RateUsConfig>},
    {"recency", SchemaOf<ProfilesRecencyConfig>},
    {"reload", SchemaOf<ApplicationReloadConfig>},
    {"reward_params", SchemaOf<GiftRemoteConfig>},
    {"rpc", SchemaOf<RpcConfig>},
    {"trigger_offer_placements", SchemaOf<TriggerOfferPlacementsConfig>},
    {"tutorial_config", SchemaOf<TutorialConfig>},
    {"vibration", SchemaOf<VibrationRemoteConfig>},
    {"windows_queue_config", SchemaOf<QueueSettings>},
};

void WriteConfigSchemas()
{
    std::string folder = Files::PersistentPath();
    // Builds the same paths as the row in ConfigCheats, for instance "rpc.schema.json" in the
    // persistent folder. For a name known to both, they write to the same file.
    for (auto [name, describe] : configs)
        Files::Write(fmt::format("{}/{}.schema.json", folder, name), describe());
    Log::Info(LogChannel::Zandorra, "The schemas of all configurations lie in {}", folder);
}

}
