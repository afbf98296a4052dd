#pragma once

#include "sdk/remoteconfigs/CheckContext.h"
#include "sdk/remoteconfigs/RuntimeConfig.h"
#include "sdk/requests/Requester.h"
#include "sdk/start/KitService.h"

namespace ZandorraSDK {

class EventBase;
class IAnalyticsService;
class INtpTimer;
class IZandorraIdService;
class KitFiles;
class NtpTimer;
class UdpService;
class ZandorraSettings;
struct FetchConfigsResponseData;

// Flags, a bit each.
ENUM(ConfigResponseFlags, (None), (Keep), (Filtered), (Missed, 4));

// The result of a question to the server.
struct ConfigResponse {
    bool success = false;         // the configuration is up to date
    Nested<AbConfig> newAbConfig; // waits for `ApplyAb`
    ConfigResponseFlags flags = ConfigResponseFlags::None;

    bool IsFiltered() const { return int32_t(flags) & int32_t(ConfigResponseFlags::Filtered); }
    bool IsMissed() const { return int32_t(flags) & int32_t(ConfigResponseFlags::Missed); }
};

// What the game's designers have decided for this player, and may change at any time:
//
//     if (auto ads = _configs->TryParseConfig<AdsConfig>("ads"))
//         _interval = ads->Interval;
//
// It is there from the start, as it was when the game ended. Another player begins without any.
class RemoteConfigsService final : public KitService {
public:
    Event<const ConfigResponse&> FETCH_COMPLETED; // with or without success
    Event<> RESET;                                // what was counted for the player has to go as well

    // Other services add what they know to every CheckContext.
    Event<SpecialFields&> POPULATE_SPECIAL_FIELDS;
    Event<SpecialFeatureFields&> POPULATE_SPECIAL_FEATURE_FIELDS;

    Task<InitializerResult> Init() override;
    bool IsInitialized() const { return _isInitialized; }

    // Asks the server what has changed, and tells it the fields that were given last.
    Task<InitializerResult> Fetch() override;
    Task<ConfigResponse> FetchConfigs(CustomFields customFields);
    void UpdateCustomFields(CustomFields customFields) { _customFields = std::move(customFields); }
    bool IsFetchRequired() const { return _isFetchRequired; }

    template <class T> std::optional<T> TryParseConfig(std::string_view key)
    {
        return TryParseConfig<T>(defaultConfigScope, key);
    }
    template <class T> std::optional<T> TryParseConfig(std::string_view scope, std::string_view key)
    {
        ConfigValues values = _config->Find(scope, key);
        auto value = values.As<T>();
        if (values.isDamaged)
            AskForAll();
        return value;
    }
    const std::shared_ptr<const RuntimeConfig>& GetRuntimeConfig() const { return _config; }

    // Lets the next question, perhaps that of the next start, ask for all values, not only for those that
    // have changed. For a value that can't be read: the server may have erred only once.
    void AskForAll();

    // A new A/B group waits until the game takes it over, in a moment when that disturbs nobody.
    const Nested<AbConfig>& GetAbConfig() const { return _config->Data().ab; }
    void ApplyAb();

    void ResetAb();
    void ResetAll();

    // The present facts about the player. Custom fields and the player's segments stay as they were last set,
    // until it is reset.
    CheckContext& GetDefaultCheckContext();
    void ResetDefaultCheckContext() { _context = {}; }
    // Describes the player by these fields from now on. For whoever then asks what is meant for him.
    CheckContext& DescribePlayer(CustomFields customFields);

private:
    Task<ConfigResponse> Ask();
    KitServer Server() const;
    Map<String, Json> Question();
    SpecialFields GetSpecialFields();
    void Apply(const FetchConfigsResponseData& answer);

    void OnAccountChanged();
    void BeginAnew(ConfigsLocalData data);
    void Replace(ConfigsLocalData data);
    void Use(ConfigsLocalData data);
    bool IsReady() const;

    Inject<ZandorraSettings> _settings{this};
    Inject<KitFiles> _files{this};
    Inject<Requester> _requester{this};
    Inject<EventBase> _events{this};
    Inject<IAnalyticsService> _analytics{this};
    Inject<IZandorraIdService> _account{this};
    Inject<INtpTimer> _clock{this};
    Inject<NtpTimer> _ntp{this}; // whose settings come with the others
    Inject<UdpService> _udp{this};

    bool _isInitialized = false;
    bool _isFetchRequired = true;
    bool _asksForAll = false;
    std::shared_ptr<const RuntimeConfig> _config = std::make_shared<const RuntimeConfig>();
    Nested<AbConfig> _newAbConfig;
    std::optional<CustomFields> _customFields;
    CheckContext _context;

    int32_t _lastQuestion = 0;
    int32_t _lastAnswered = 0; // answers up to here come too late
};

}
