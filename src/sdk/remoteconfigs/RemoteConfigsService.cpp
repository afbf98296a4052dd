#include "sdk/remoteconfigs/RemoteConfigsService.h"

#include "engine/platform/App.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/events/EventBase.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/ConfigsLocalStorage.h"
#include "sdk/settings/UserAgent.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/time/NtpTimer.h"
#include "sdk/udp/UdpService.h"

namespace ZandorraSDK {

static constexpr const char* category = "CONFIGS";

// Only what has changed since the last answer. What is missing of the A/B group and the segments is no more.
struct FetchConfigsResponseData : Record {
    ConfigResponseFlags flags = ConfigResponseFlags::None;
    Nested<AbConfig> ab;
    uint64_t configsSync = 0;
    List<ConfigData> newConfigs;
    Nested<SegmentData> segmentData;

    FIELDS(Record, FIELD(flags, "f"), FIELD(ab), FIELD(configsSync, "c"), FIELD(newConfigs, "configs"),
        FIELD(segmentData, "s"))
};

Task<InitializerResult> RemoteConfigsService::Init()
{
    if (_isInitialized) {
        ZandorraDebug::LogError(category, "Remote Configs has been already initialized");
        co_return {};
    }
    Use(ConfigsLocalStorage::Load(*_files));
    _isInitialized = true;

    const ConfigsLocalData& data = _config->Data();
    if (!data.appVersion.empty() && data.appVersion != App::Build().version) {
        ZandorraDebug::LogDebug(category, "Reset Configs If App Version Changed");
        Replace({.userId = data.userId});
    }
    _events->ACCOUNT_CHANGED.Add(this, [this](const String&) { OnAccountChanged(); });
    _events->TOKEN_CHANGED.Add(this, [this](const String&) { OnAccountChanged(); });
    _udp->SetRule(UdpEventId::AbConfigReload, {.maxDelay = 10});
    _udp->EVENT_RECEIVED.Add(this, [this](const UdpEvent& event) {
        if (event.id == UdpEventId::AbConfigReload && _customFields) // else the game has not asked yet
            Ask();
    });
    OnAccountChanged();
    co_return {};
}

bool RemoteConfigsService::IsReady() const
{
    if (!_isInitialized)
        ZandorraDebug::LogError(category, "Remote Configs init required");
    return _isInitialized;
}

Task<InitializerResult> RemoteConfigsService::Fetch()
{
    ConfigResponse response = co_await Ask();
    if (!response.success)
        co_return {ErrorCode::NetworkError, "Remote Configs Fetch failed due to network error"};
    co_return {};
}

Task<ConfigResponse> RemoteConfigsService::FetchConfigs(CustomFields customFields)
{
    UpdateCustomFields(std::move(customFields));
    return Ask();
}

Task<ConfigResponse> RemoteConfigsService::Ask()
{
    if (!IsReady())
        co_return {};
    int32_t number = ++_lastQuestion;
    bool isForAll = false;
    auto ask = [this, &isForAll] {
        isForAll = _asksForAll || _config->Data().configsSync == 0;
        return _requester->Post<Nested<FetchConfigsResponseData>>(Server(), "v2", Question());
    };
    auto answer = co_await ask();
    for (int32_t repeats = 0; answer.IsLost() && repeats < 2; ++repeats)
        answer = co_await ask();

    bool isRead = !answer.IsError() && answer.data;
    if (isRead && number > _lastAnswered) {
        _lastAnswered = number;
        _asksForAll &= !isForAll;
        Apply(*answer.data);
    }
    ConfigResponse response;
    if (isRead && !_isFetchRequired)
        response = {.success = true, .newAbConfig = _newAbConfig, .flags = answer.data->flags};
    FETCH_COMPLETED.Invoke(response);
    co_return response;
}

void RemoteConfigsService::AskForAll()
{
    if (std::exchange(_asksForAll, true))
        return;
    ConfigsLocalData data = _config->Data();
    data.configsSync = 0;
    ConfigsLocalStorage::Save(*_files, data);
}

KitServer RemoteConfigsService::Server() const
{
    return {_settings->Hosts().Configs, category,
        {{"User-Agent", GetCoreUserAgentString() + " RemoteConfigs/3.3.0"},
            {"X-App", fmt::format("{}", _settings->ApplicationId)},
            {"Authorization", "Token " + _account->Token()}}};
}

// Makes the question: who asks, and which configurations are there already.
Map<String, Json> RemoteConfigsService::Question()
{
    static constexpr std::string_view ownNames[] = {"c", "v", "p", "s", "f", "ab"};

    Map<String, Json> question;
    for (const auto& [name, value] : GetSpecialFields())
        question[name] = JsonOf(value);
    for (const auto& [name, value] : _customFields.value_or(CustomFields())) {
        if (std::ranges::find(ownNames, std::string_view(name)) == std::end(ownNames))
            question[name] = JsonOf(value);
        else
            ZandorraDebug::LogWarning(category, "the server can't be told of the custom field {}", name);
    }

    const ConfigsLocalData& data = _config->Data();
    String version = App::Build().version;
    question["c"] = Json::Of(_asksForAll ? 0 : data.configsSync);
    question["v"] = Json::Of(version);
    question["p"] = Json::Of(_settings->GetPlatformSettings().platform);
    if (data.segmentData && !_config->GetSegmentation()->IsDamaged())
        question["s"] = Json::Of(data.segmentData->nonce);
    question["f"] = Json::Of(int32_t(data.appVersion != version));
    if (data.ab)
        question["ab"] = Json::Of(data.ab->groupId);
    return question;
}

// Values of the same name are replaced, the others stay.
static void Merge(List<ConfigData>& configs, const List<ConfigData>& changes)
{
    Map<String, Map<String, int32_t>> places; // by scope and key
    for (int32_t i = 0; i < configs.Count(); ++i)
        places[configs[i].scope][configs[i].key] = i;
    for (const ConfigData& change : changes) {
        Map<String, int32_t>& scope = places[change.scope];
        if (const int32_t* place = scope.Find(change.key)) {
            configs[*place].value = change.value;
        } else {
            scope[change.key] = configs.Count();
            configs.push_back(change);
        }
    }
}

void RemoteConfigsService::Apply(const FetchConfigsResponseData& answer)
{
    ConfigsLocalData data = _config->Data();
    data.appVersion = App::Build().version;
    data.configsSync = _asksForAll ? 0 : answer.configsSync;
    Merge(data.configs, answer.newConfigs);
    bool hasSameSegments =
        data.segmentData && answer.segmentData && data.segmentData->nonce == answer.segmentData->nonce;
    if (!hasSameSegments ||
        (_config->GetSegmentation()->IsDamaged() && !answer.segmentData->segments.empty()))
        data.segmentData = answer.segmentData;

    bool isSameGroup = data.ab && answer.ab && data.ab == answer.ab;
    _newAbConfig = isSameGroup ? nullptr : answer.ab;
    if (!isSameGroup)
        data.ab = nullptr;

    _isFetchRequired = false;
    ResetDefaultCheckContext();
    Replace(std::move(data));
}

void RemoteConfigsService::ApplyAb()
{
    if (!IsReady() || !_newAbConfig)
        return;
    ConfigsLocalData data = _config->Data();
    data.ab = std::exchange(_newAbConfig, nullptr);
    ZandorraDebug::LogDebug(category, "Apply new A/B\nab = {}", ToJson(data.ab));
    Replace(std::move(data));
}

void RemoteConfigsService::ResetAb()
{
    if (!IsReady())
        return;
    ZandorraDebug::LogDebug(category, "Reset A/B");
    ConfigsLocalData data = _config->Data();
    data.ab = nullptr;
    _isFetchRequired = true;
    Replace(std::move(data));
    RESET.Invoke();
}

void RemoteConfigsService::ResetAll()
{
    if (!IsReady())
        return;
    ZandorraDebug::LogDebug(category, "Reset All");
    BeginAnew({.userId = _config->Data().userId});
    RESET.Invoke();
}

void RemoteConfigsService::OnAccountChanged()
{
    const ConfigsLocalData& data = _config->Data();
    int64_t userId = _account->GetAccountInternalUserId();
    if (data.userId == userId)
        return;
    // Earlier versions did not note whose the A/B group is.
    bool isOtherPlayer = data.userId.has_value();
    BeginAnew({.userId = userId,
        .appVersion = data.appVersion,
        .ab = isOtherPlayer ? Nested<AbConfig>() : data.ab});
    _customFields.reset();
    if (isOtherPlayer)
        RESET.Invoke();
}

// Takes these data as the only ones. Answers that are still on their way come too late.
void RemoteConfigsService::BeginAnew(ConfigsLocalData data)
{
    _isFetchRequired = true;
    _lastAnswered = _lastQuestion;
    _newAbConfig = nullptr;
    ResetDefaultCheckContext();
    Replace(std::move(data));
}

void RemoteConfigsService::Replace(ConfigsLocalData data)
{
    ConfigsLocalStorage::Save(*_files, data);
    Use(std::move(data));
}

void RemoteConfigsService::Use(ConfigsLocalData data)
{
    _config = std::make_shared<const RuntimeConfig>(std::move(data), *_config);
    _analytics->SetAbInfo(GetAbConfig()->id, GetAbConfig()->groupId);
    _ntp->SetRemoteConfig(TryParseConfig<Json>("ntp_time").value_or(Json()));
}

CheckContext& RemoteConfigsService::GetDefaultCheckContext()
{
    _context.specialFields = GetSpecialFields();
    _context.specialFields.Put("$zid", _account->GetAccountId());
    _context.specialFields.Put("$uid", _account->GetAccountInternalUserId());
    _context.segmentation = _config->GetSegmentation();
    _context.specialFeatureFields = {};
    POPULATE_SPECIAL_FEATURE_FIELDS.Invoke(_context.specialFeatureFields);
    return _context;
}

CheckContext& RemoteConfigsService::DescribePlayer(CustomFields customFields)
{
    CheckContext& player = GetDefaultCheckContext();
    player.customFields = std::move(customFields);
    return player;
}

static FieldValue ValueOf(const String& text)
{
    return text.IsNull() ? FieldValue() : text;
}

SpecialFields RemoteConfigsService::GetSpecialFields()
{
    DateTime time = _clock->GetTime().dateTime;
    int64_t now = time.ToUnixSeconds();
    int64_t created = _account->GetAccountCreateTimestamp();
    int64_t login = _account->GetAccountLoginTimestamp() > 0 ? _account->GetAccountLoginTimestamp() : now;
    const Nested<AbConfig>& ab = GetAbConfig();
    PlatformSettings platform = _settings->GetPlatformSettings();
    constexpr int64_t day = 86400;

    SpecialFields fields;
    if (!_account->GetMediaCampaign().IsNull())
        fields.Put("$mc", _account->GetMediaCampaign());
    if (!_account->GetMediaSource().IsNull())
        fields.Put("$ms", _account->GetMediaSource());
    fields.Put("$mt", ValueOf(_account->GetTrafficType()));
    fields.Put("$rat", created);
    fields.Put("$reg", (now - created) / day);
    fields.Put("$lat", login);
    fields.Put("$log", (now - login) / day);
    if (!_account->CountryCode().empty())
        fields.Put("$geo", _account->CountryCode());
    fields.Put("$savg", _account->GetAverageSessionTime());
    fields.Put("$ab", std::string(ab->key)); // empty without a test, not missing
    fields.Put("$abg", std::string(ab->characterGroupId));
    fields.Put("$abgid", ab ? ab->groupId : -1);
    fields.Put("$dw", int32_t(time.DayOfWeek()));
    fields.Put("$tz", int64_t((time.ToLocal() - time).TotalMinutes()));
    fields.Put("$plf", _account->GetAccountRegistrationPlatform());
    POPULATE_SPECIAL_FIELDS.Invoke(fields);
    fields.Put("$platform", int32_t(platform.platform));
    fields.Put("$st", int32_t(platform.store));
    fields.Put("$pp", int32_t(platform.paymentProvider));
    fields.Put("$ts", now);
    return fields;
}

}
