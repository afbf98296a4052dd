#pragma once

#include "framework/Manager.h"
#include "sdk/remoteconfigs/AdvertisingConfig.h"
#include "sdk/remoteconfigs/Filters.h"

#include <map>

namespace ZandorraSDK {

class INtpTimer;
class IZandorraIdService;
class KitFiles;
class RemoteConfigsService;
class RuntimeConfig;
class ZandorraSettings;

ENUM(AdvertisingAvailabilityStatus, (NotAvailable), (Available), (Cooldown));

// What may be shown in some place.
struct AdUnit {
    String type;
    int32_t secondsLeft = 0; // of the cooldown
    Json customField;
    Map<String, int32_t> rewards;
    std::vector<String> mediatorPriority; // whom to ask first for an advertisement

    int32_t registrationDay = 0;
    int32_t impressionsPerDayTotal = 0;
    int32_t impressionsPerDayLeft = 0;
    int32_t impressionsPerSessionTotal = 0;
    int32_t impressionsPerSessionLeft = 0;
};

struct AdvertisingAvailabilityResult {
    AdvertisingAvailabilityStatus status = AdvertisingAvailabilityStatus::NotAvailable;
    AdUnit unit;
};

struct AdvertisingResult {
    std::vector<AdUnit> availableUnits;
    std::vector<AdUnit> cooldownUnits;
};

// Keeps the player from seeing too many advertisements. How many there may be in a place of the game says the
// remote configuration; what was shown is counted here.
class AdvertisingConfigService final : public Manager {
public:
    bool HasAdvertisingConfig(std::string_view placement);

    // Answers by the first config that is meant for the player.
    AdvertisingAvailabilityResult IsAdvertisingAvailable(
        std::string_view placement, const CheckContext& context);

    // Answers by all configs that are meant for the player.
    AdvertisingResult GetAdvertising(std::string_view placement, const CheckContext& context);

    void AddImpression(std::string_view placement, std::string_view mediator);
    void ClearImpressionCounters();

protected:
    void Initialize() override;

private:
    struct Config {
        AdvertisingConfig data;
        Filters filters;
    };
    using Configs = std::vector<Config>;

    const Configs& ConfigsOf(std::string_view placement);
    Configs ReadConfigs(std::string_view placement) const;

    std::optional<AdUnit> MakeUnit(std::string_view placement, const AdvertisingConfig& config);
    void RemoveOldImpressions(ImpressionCounters& counters);
    int64_t GetRemoveTime() const;

    Map<String, ImpressionCounters>& Counters();
    void SaveCounters();

    Inject<ZandorraSettings> _settings{this};
    Inject<KitFiles> _files{this};
    Inject<IZandorraIdService> _account{this};
    Inject<INtpTimer> _clock{this};
    Inject<RemoteConfigsService> _configs{this};

    std::shared_ptr<const RuntimeConfig> _source; // of what was read
    std::map<std::string, Configs, std::less<>> _read;
    std::optional<Map<String, ImpressionCounters>> _counters; // none until they are needed
};

}
