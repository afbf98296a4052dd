#include "sdk/analytics/AnalyticsManager.h"

#include "base/SecureRandom.h"
#include "sdk/analytics/EventRules.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

static AnalyticsCoreData CoreDataOf(const CoreLocalData& data, int32_t order, bool isOfPreviousAccount)
{
    AnalyticsCoreData core{
        .appId = data.appId,
        .sessionId = data.sessionId,
        .installUid = data.installUid,
        .advertisingId = data.advertisingId,
        .gameUserId = data.gameUseId,
        .bundleId = data.bundleId,
        .isLimitAdTracking = data.isLimitAdTracking,
        .language = data.language.empty() ? "en" : data.language,
        .order = order,
        .pluginVersion = data.pluginVersion,
        .nativeVersion = data.nativeVersion,
        .clientVersion = data.clientVersion,
        .referrer = data.referrer,
        .serverId = data.serverId,
        .installGeo = data.installGeo,
        .ab = data.ab,
        .abGroup = data.abGroup,
        .mediaCampaign = data.mediaCampaign,
        .mediaSource = data.mediaSource,
        .trafficType = data.trafficType,
        .registrationTime = data.registrationTime,
        .loginTime = data.loginTime,
        .installTimeStamp = data.installTime,
    };
    if (isOfPreviousAccount) {
        core.sessionId = data.previousSessionId;
        core.gameUserId = data.previousGameUseId;
        core.ab = data.previousAb;
        core.abGroup = data.previousAbGroup;
        core.mediaCampaign = data.previousMediaCampaign;
        core.mediaSource = data.previousMediaSource;
        core.trafficType = data.previousTrafficType;
        core.registrationTime = data.previousRegistrationTime;
        core.loginTime = data.previousLoginTime;
    }
    if (core.ab == 0 || core.abGroup == 0)
        core.ab = core.abGroup = 0; // one says nothing without the other
    return core;
}

void AnalyticsManager::SendEvent(
    std::string_view eventName, const CustomParams& params, bool sendWithPreviousToken)
{
    auto refuse = [&](std::string_view reason) {
        LogRefusedEvent(reason, eventName, params, sendWithPreviousToken);
    };
    if (params.Size() > maxEventParameters)
        return refuse("custom params limit has been reached");
    if (HasForbiddenParameters(params))
        return refuse("forbidden parameter's name");
    if (sendWithPreviousToken && _core->Data().previousToken.empty())
        return refuse("there is no previous token");
    if (!sendWithPreviousToken && _core->Data().currentToken.empty())
        return refuse("there is no token");
    if (eventName.empty())
        return refuse("there is no event name");

    UPDATE_REQUIRED.Invoke();
    CreateAndSaveEvent(eventName, params, sendWithPreviousToken);
    if (!sendWithPreviousToken)
        _sessions->UpdateLastActiveTime();
}

void AnalyticsManager::AppOpen()
{
    CustomParams params;
    if (auto hash = _system->GetBhash())
        params.Put("bhash", *hash);
    if (!_core->Player.webPlatform.empty())
        params.Put("web_platform", _core->Player.webPlatform);
    SendEvent("AppOpen", params);
}

void AnalyticsManager::Install()
{
    SendEvent("Install");
    INSTALLED.Invoke();
}

void AnalyticsManager::SetAbInfo(int32_t ab, int32_t abGroup)
{
    _core->Change([=](CoreLocalData& data) {
        data.ab = ab;
        data.abGroup = abGroup;
    });
}

void AnalyticsManager::SetIapJsonString(const String& text)
{
    Json iapData;
    try {
        if (!text.IsNull())
            iapData = Json::Parse(text);
    } catch (const JsonError& error) {
        ZandorraDebug::LogError("ANALYTICS", "Iap Json String Parse Failed. Message = {}", error.what());
    }
    _core->Change([&](CoreLocalData& data) { data.iapData = std::move(iapData); });
}

void AnalyticsManager::CreateAndSaveEvent(
    std::string_view eventName, const CustomParams& params, bool sendWithPreviousToken)
{
    _core->Change([](CoreLocalData& data) {
        bool isLast = data.lastOrder < 0 || data.lastOrder == std::numeric_limits<int32_t>::max();
        data.lastOrder = isLast ? 1 : data.lastOrder + 1;
    });

    const CoreLocalData& core = _core->Data();
    AnalyticsEventData event{
        .currentToken = core.currentToken,
        .currentUserId = core.currentUserId,
        .order = core.lastOrder,
        .eventBody = CreateBody(core.lastOrder, sendWithPreviousToken),
    };
    event.eventBody.eventName = eventName;
    event.eventBody.eventData = params;
    if (eventName == sessionFinishedEvent) {
        event.currentToken = core.sessionToken;
        event.currentUserId = core.sessionUserId;
    } else if (sendWithPreviousToken) {
        event.currentToken = core.previousToken;
        event.currentUserId = core.previousUserId;
    }
    if (ZandorraDebug::IsLogAllowed("ANALYTICS", ZandorraLogType::Debug))
        ZandorraDebug::LogDebug(
            "ANALYTICS", "CREATED EVENT : {} :\n{}", eventName, ToJson(params, JsonLayout::ForLog));
    SaveEvent(event);
}

void AnalyticsManager::SaveEvent(const AnalyticsEventData& event)
{
    const String& name = event.eventBody.eventName;
    _sender->Add(event, name == "AppOpen" || name == "Purchase");
    if (name == sessionFinishedEvent)
        SESSION_FINISHED.Invoke(event);
}

AnalyticsEventBody AnalyticsManager::GenerateEvent()
{
    UPDATE_REQUIRED.Invoke();
    AnalyticsEventBody body = CreateBody(0, false);
    body.currentTimeStamp = body.eventTimeStamp;
    return body;
}

AnalyticsEventBody AnalyticsManager::CreateBody(int32_t order, bool isOfPreviousAccount) const
{
    const CoreLocalData& core = _core->Data();
    return {
        .hash = NewGuid(),
        .eventTimeStamp = _time->GetCurrentUnixTimeInt(),
        .systemData = _system->CreateAnalyticsSystemData(),
        .coreData = CoreDataOf(core, order, isOfPreviousAccount),
        .iapData = isOfPreviousAccount ? core.previousIapData : core.iapData,
    };
}

}
