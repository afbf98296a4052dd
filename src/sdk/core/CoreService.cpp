#include "sdk/core/CoreService.h"

#include "base/SecureRandom.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "sdk/analytics/EventRules.h"
#include "sdk/core/NativeCalls.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/settings/UserAgent.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/udp/UdpService.h"

namespace ZandorraSDK {

RECORD(MediaSource, Record, (String) ms, (String) mc);

// The object that the native library calls.
class CoreInteractor : public Component {
public:
    static Ref<CoreInteractor> GetInstance()
    {
        if (auto known = FindAnywhere<CoreInteractor>())
            return known;
        Ref<SceneObject> object = SceneObject::Create("CoreInteractor");
        Scenes::KeepAcross(object);
        return object->Add<CoreInteractor>();
    }

    Task<> InitPromise() const { return _init.GetTask(); }

private:
    void OnCreate() override
    {
        Expose("onInitFinished", [this](std::string_view) {
            ZandorraDebug::LogDebug("CORE", "onInitFinished");
            _init.Set();
        });
        Expose("onSessionFinished",
            [](std::string_view) { ZandorraDebug::LogDebug("CORE", "native onSessionFinished"); });
    }

    Completion<> _init;
};

void CoreService::Initialize()
{
    KitService::Initialize();
    Web::GZIP_FAILED.Add(this, [this] {
        ZandorraDebug::LogError("REQUESTER", "Gzip Response Decompression Error");
        _analytics->SendEvent("GzipDecompressionError");
    });
    _udp->CUSTOM_EVENT_RECEIVED.Add(this, [this](const std::string& name, const std::string& data) {
        if (name == "MediaSourceUpdated")
            UpdateMediaSource(data);
    });
}

Task<InitializerResult> CoreService::Init()
{
    ZandorraDebug::LogDebug("CORE", "versions: {}", GetDefaultUserAgentString());
    if (!co_await _storage->Load())
        co_return {ErrorCode::NetworkError, "the server that keeps the core record can't be reached"};

    const BuildInfo& build = App::Build();
    Task<> start = Native::InitSDK.IsThere() ? CoreInteractor::GetInstance()->InitPromise() : Task<>();
    Native::InitSDK("CoreInteractor", _settings->ApplicationId, _settings->IsAutoSessionManagementEnabled,
        kitVersion, build.version, Device::Facts().graphics, _settings->IsGlobalAnalyticsEnabled,
        _settings->IsReferrerEnabled);
    co_await start;
    _system->Init();
    TakeOverNativeData();
    _storage->Change([&](CoreLocalData& data) {
        data.appId = _settings->ApplicationId;
        data.isAutoSessionManagementEnable = _settings->IsAutoSessionManagementEnabled;
        data.interSessionTime = _settings->InterSessionTime;
        data.pluginVersion = kitVersion;
        data.clientVersion = build.version;
        data.bundleId = build.bundleId;
        if (data.installUid.empty())
            data.installUid = fmt::format("{}-{}", _clock->GetCurrentUnixTimeInt(), NewGuid());
    });
    _sender->Start();
    co_return {};
}

// The first start of this core goes on with what the native library knows of the install. Later ones only ask
// for what may have changed.
void CoreService::TakeOverNativeData()
try {
    std::string text = Native::GetFullCoreJsonString();
    if (text.empty())
        return;
    auto native = FromJson<CoreLocalData>(text);
    if (_storage->Data().installUid.empty()) {
        _storage->Change([&](CoreLocalData& data) { data = std::move(native); });
        _sender->TakeOverNativeEvents();
        return ZandorraDebug::LogDebug("CORE", "took over {} bytes of native core data", text.size());
    }
    _storage->Change([&](CoreLocalData& data) {
        data.advertisingId = native.advertisingId;
        data.isLimitAdTracking = native.isLimitAdTracking;
        data.nativeVersion = native.nativeVersion;
        data.referrer = native.referrer;
    });
} catch (const JsonError& error) {
    ZandorraDebug::LogError("CORE", "the native core data can't be read: {}", error.what());
}

void CoreService::UpdateAdvertisingId()
{
    bool wasLimited = _storage->Data().isLimitAdTracking;
    ZandorraDebug::LogDebug("CORE", "UpdateAdvertisingId call lat = {}", wasLimited);
    if (!wasLimited || !Native::IsLimitAdTracking.IsThere())
        return;
    bool isLimited = Native::IsLimitAdTracking();
    ZandorraDebug::LogDebug("CORE", "UpdateAdvertisingId new lat = {}", isLimited);
    if (isLimited)
        return;
    _storage->Change([](CoreLocalData& data) {
        data.isLimitAdTracking = false;
        data.advertisingId = Native::GetAdvertisingId();
    });
    ZandorraDebug::LogDebug("CORE", "Update advertising id in local cache");
}

void CoreService::SendEvent(
    std::string_view eventName, const CustomParams& params, bool sendWithPreviousToken)
{
    if (_analytics->IsEventsBlocked())
        return LogRefusedEvent(
            "events blocked if ZID window has been opened", eventName, params, sendWithPreviousToken);
    if (IsForbiddenEventName(eventName))
        return LogRefusedEvent(
            "event name has not been permitted for custom event", eventName, params, sendWithPreviousToken);
    _analytics->SendEvent(eventName, params, sendWithPreviousToken);
}

void CoreService::SetLogEnabled(bool isEnabled)
{
    Native::SetLogEnabled(isEnabled || !_settings->IsProduction);
}

void CoreService::StartSession()
{
    if (MayManageSessions())
        _sessions->StartSession();
}

void CoreService::FinishSession()
{
    if (!MayManageSessions())
        return;
    _sessions->UpdateLastActiveTime();
    _sessions->FinishSession();
}

bool CoreService::MayManageSessions() const
{
    if (_settings->IsAutoSessionManagementEnabled)
        ZandorraDebug::LogError("CORE", "ERROR - You have no possibility to manage session in auto mode");
    return !_settings->IsAutoSessionManagementEnabled;
}

// Takes over where the player came from, as a server says: {"ms": source, "mc": campaign}.
void CoreService::UpdateMediaSource(std::string_view json)
try {
    auto source = FromJson<Nested<MediaSource>>(json);
    if (source.IsNull())
        return;
    ZandorraDebug::LogDebug("CORE", "SetMediaSource {} {}", source->ms, source->mc);
    _storage->Change([&](CoreLocalData& data) {
        data.current.mediaSource = source->ms;
        data.current.mediaCampaign = source->mc;
        data.current.trafficType = _account ? _account->GetTrafficType() : String();
    });
    MEDIA_SOURCE_UPDATED.Invoke();
} catch (const JsonError& error) {
    ZandorraDebug::LogDebug("CORE", "a media source can't be read: {}", error.what());
}

}
