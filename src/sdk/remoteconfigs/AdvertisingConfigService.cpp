/*
 * Decides whether an advertisement may be shown in a placement, and counts what was shown. A
 * question goes from ConfigsOf, which reads the placement's configs once per runtime
 * configuration, through the filters of a config to MakeUnit, which holds its limits against the
 * counters and makes an AdUnit of what is left. AddImpression moves the same counters on, so the
 * limits work only if it is called for what was shown. Counters loads them at first use, and
 * SaveCounters writes them back whole, to a preference in the browser and to a file elsewhere.
 */
#include "sdk/remoteconfigs/AdvertisingConfigService.h"

#include "sdk/account/IZandorraIdService.h"
#include "sdk/files/JsonPreference.h"
#include "sdk/files/KitFiles.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

static constexpr const char* category = "CONFIGS";
static constexpr std::string_view scope = "admonetization";

static const KitFile file{"zandorra/ads.data", "zandorra/ads-test.data", &KitPasswords::Ads};

static const char* BrowserKey(const ZandorraSettings& settings)
{
    return settings.IsProduction ? "zandorra_ads_data" : "zandorra_ads_test_data";
}

struct AdvertisingLocalData : Record {
    Map<String, ImpressionCounters> impressionCounters; // by placement

    FIELDS(Record, FIELD(impressionCounters, "ic", leftOutWhenNull))
};

void AdvertisingConfigService::Initialize()
{
    Manager::Initialize();
    _configs->RESET.Add(this, &AdvertisingConfigService::ClearImpressionCounters);
}

bool AdvertisingConfigService::HasAdvertisingConfig(std::string_view placement)
{
    return !_configs->GetRuntimeConfig()->Find(scope, placement).empty();
}

const AdvertisingConfigService::Configs& AdvertisingConfigService::ConfigsOf(std::string_view placement)
{
    // Comparing pointers is enough to notice a new configuration: _source shares ownership of the
    // old one, so its address can't be taken by another meanwhile. References handed out earlier
    // end with the clear.
    if (_source != _configs->GetRuntimeConfig()) {
        _source = _configs->GetRuntimeConfig();
        _read.clear();
    }
    auto read = _read.find(placement);
    if (read == _read.end())
        read = _read.emplace(placement, ReadConfigs(placement)).first;
    return read->second;
}

AdvertisingConfigService::Configs AdvertisingConfigService::ReadConfigs(std::string_view placement) const
{
    // Looks in _source, not in _configs, so ConfigsOf has to set it first.
    ConfigValues values = _source->Find(scope, placement);
    if (values.empty()) {
        ZandorraDebug::LogDebug(category, "Config for placement {} has not been found", placement);
        return {};
    }
    Configs configs;
    try {
        bool isList = values[0]->Text().starts_with('[');
        for (const Json& value : isList ? values[0]->As<List<Json>>() : List<Json>{*values[0]}) {
            auto data = value.As<AdvertisingConfig>();
            configs.push_back({data, Filters(data.filters)});
        }
    } catch (const JsonError& error) {
        ZandorraDebug::LogError(
            category, "for {} only the configs before a wrong one count: {}", placement, error.what());
        // What was read is cached even after an error, so this call is made once for a placement
        // and configuration, not with each question.
        _configs->AskForAll();
    }
    return configs;
}

AdvertisingAvailabilityResult AdvertisingConfigService::IsAdvertisingAvailable(
    std::string_view placement, const CheckContext& context)
{
    using enum AdvertisingAvailabilityStatus;
    const Configs& configs = ConfigsOf(placement);
    // The first config whose filters pass decides alone: if its limits refuse, later ones aren't
    // tried.
    auto config =
        std::ranges::find_if(configs, [&](const Config& config) { return config.filters.Check(context); });
    auto unit = config == configs.end() ? std::nullopt : MakeUnit(placement, config->data);
    if (!unit)
        return {};
    return {unit->secondsLeft > 0 ? Cooldown : Available, *unit};
}

AdvertisingResult AdvertisingConfigService::GetAdvertising(
    std::string_view placement, const CheckContext& context)
{
    AdvertisingResult result;
    for (const Config& config : ConfigsOf(placement)) {
        if (!config.filters.Check(context))
            continue;
        // A config whose limits refuse goes into neither list; one that only has to wait goes into
        // cooldownUnits.
        if (auto unit = MakeUnit(placement, config.data))
            (unit->secondsLeft > 0 ? result.cooldownUnits : result.availableUnits).push_back(*unit);
    }
    return result;
}

// The one that lags furthest behind its part of the impressions comes first.
static std::vector<String> GetMediatorPriority(
    const ImpressionCounters& counters, const List<AdvertisingMediation>& mediations)
{
    float impressions = 0, ratios = 0;
    for (const AdvertisingMediation& mediation : mediations) {
        if (mediation.ratio <= 0)
            continue;
        impressions += float(counters.impressionsPerMediator.Get(mediation.name));
        ratios += float(mediation.ratio);
    }

    std::vector<std::pair<float, String>> deficits;
    for (const AdvertisingMediation& mediation : mediations) {
        if (mediation.ratio <= 0)
            continue;
        // With ratios 70 and 30 and 8 and 2 impressions the deficits are 0.8 - 0.7 = 0.1 and 0.2 -
        // 0.3 = -0.1, so the second is asked first. Before the first impression all get the same
        // part, which puts the largest ratio in front: 0.5 - 0.7 = -0.2 against 0.5 - 0.3 = 0.2.
        float part = impressions > 0
                         ? float(counters.impressionsPerMediator.Get(mediation.name)) / impressions
                         : 1 / float(mediations.size());
        deficits.emplace_back(part - float(mediation.ratio) / ratios, mediation.name);
    }
    // The most negative comes first; equal ones keep the order of the configuration.
    std::ranges::stable_sort(deficits, {}, &std::pair<float, String>::first);

    std::vector<String> names;
    names.reserve(deficits.size());
    for (const auto& [deficit, name] : deficits)
        names.push_back(name);
    return names;
}

std::optional<AdUnit> AdvertisingConfigService::MakeUnit(
    std::string_view placement, const AdvertisingConfig& config)
{
    // Creates empty counters for a placement that has none yet. Old times must go before they are
    // counted below.
    ImpressionCounters& counters = Counters()[placement];
    RemoveOldImpressions(counters);

    const AdvertisingSettings& limits = config.settings;
    int32_t now = _clock->GetCurrentUnixTimeInt();
    // Only whole days count: 36 hours after the account was created this is 1, enough for a limit
    // of 1 but not of 2.
    int32_t days = (now - _account->GetAccountCreateTimestamp()) / 86400;
    int32_t impressions = counters.dayImpressionTimes.Count();
    std::vector<String> mediators = GetMediatorPriority(counters, config.mediations);

    // The order decides only which reason is logged. A limit of 0 impressions, also the default,
    // refuses from the start, since 0 >= 0.
    const std::pair<bool, const char*> refusals[] = {
        {days < limits.day, "the player is too new"},
        {counters.impressionsPerSession >= limits.impressionsPerSession, "the session had enough"},
        {impressions >= limits.impressionsPerDay, "the day had enough"},
        {mediators.empty(), "nobody delivers any"},
    };
    for (const auto& [isRefused, reason] : refusals) {
        if (!isRefused)
            continue;
        ZandorraDebug::LogDebug(category, "No advertisement in {}: {}", placement, reason);
        return {};
    }
    // With the last impression at 1000, a cooldown of 2 minutes and now at 1030 this gives 1000 +
    // 120 - 1030 = 90. Before the first impression the last time is 0, and the result is cut off
    // at 0.
    int32_t secondsLeft = std::max(counters.lastImpressionTime + limits.cooldown * 60 - now, 0);
    if (secondsLeft > 0)
        ZandorraDebug::LogDebug(
            category, "Advertising for placement {} will be available in {} seconds", placement, secondsLeft);
    return AdUnit{.type = config.adUnit,
        .secondsLeft = secondsLeft,
        .customField = config.customField,
        .rewards = config.rewards,
        .mediatorPriority = std::move(mediators),
        .registrationDay = limits.day,
        .impressionsPerDayTotal = limits.impressionsPerDay,
        .impressionsPerDayLeft = limits.impressionsPerDay - impressions,
        .impressionsPerSessionTotal = limits.impressionsPerSession,
        .impressionsPerSessionLeft = limits.impressionsPerSession - counters.impressionsPerSession};
}

// Drops only the times for the daily limit; the counts per mediator stay, so the parts in
// GetMediatorPriority reach back to the last clearing.
void AdvertisingConfigService::RemoveOldImpressions(ImpressionCounters& counters)
{
    int64_t oldest = GetRemoveTime();
    if (counters.dayImpressionTimes.RemoveWhere([&](int32_t time) { return time < oldest; }))
        SaveCounters();
}

int64_t AdvertisingConfigService::GetRemoveTime() const
{
    DateTime now = _clock->GetTime().dateTime;
    switch (_settings->AdvertisingLimitation) {
    case AdvertisingLimitationType::DayLocal:
        // The time of day is cut off in local time and only then turned to UTC; the other way
        // round would give midnight UTC.
        return now.ToLocal().Date().ToUtc().ToUnixSeconds();
    case AdvertisingLimitationType::DayUtc:
        return now.Date().ToUnixSeconds();
    default:
        // A sliding window of 24 hours: impressions run out one by one, not all at midnight.
        return now.ToUnixSeconds() - 86400;
    }
}

void AdvertisingConfigService::AddImpression(std::string_view placement, std::string_view mediator)
{
    ZandorraDebug::LogDebug(category, "Add impression for placement {} and mediator {}", placement, mediator);
    int32_t now = _clock->GetCurrentUnixTimeInt();
    ImpressionCounters& counters = Counters()[placement];
    counters.dayImpressionTimes.push_back(now);
    counters.lastImpressionTime = now;
    ++counters.impressionsPerSession;
    ++counters.impressionsPerMediator[mediator];
    SaveCounters();
}

void AdvertisingConfigService::ClearImpressionCounters()
{
    _counters.emplace();
    SaveCounters();
}

// The session counts aren't among the kept fields, so they start at 0 after a load. Without kept
// data the map is empty.
Map<String, ImpressionCounters>& AdvertisingConfigService::Counters()
{
    if (!_counters) {
        auto data = _settings->Arrangement == KitArrangement::Browser
                        ? ReadPreference<AdvertisingLocalData>(BrowserKey(*_settings))
                        : _files->Read<AdvertisingLocalData>(file);
        _counters = data.value_or(AdvertisingLocalData()).impressionCounters;
    }
    return *_counters;
}

// Needs _counters to be filled, so its callers go through Counters or emplace first.
void AdvertisingConfigService::SaveCounters()
{
    AdvertisingLocalData data{.impressionCounters = *_counters};
    if (_settings->Arrangement == KitArrangement::Browser)
        Preferences::Set(BrowserKey(*_settings), ToJson(data));
    else
        _files->Write(file, std::move(data));
}

}
