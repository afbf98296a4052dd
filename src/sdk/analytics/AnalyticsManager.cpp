/*
 * Checks, numbers and builds analytics events and passes them to the sender. SendEvent refuses
 * what breaks the rules, then CreateAndSaveEvent takes the next order number and SaveEvent hands
 * the event on and announces it. GenerateEvent builds a body from the same data but neither
 * numbers nor saves it. The account data comes from the core's local data, which keeps a current
 * and a previous account.
 */
#include "sdk/analytics/AnalyticsManager.h"

#include "base/SecureRandom.h"
#include "sdk/analytics/EventRules.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

static AnalyticsCoreData CoreDataOf(const CoreLocalData& data, const CoreAccountData& account, int32_t order)
{
    // With a test of 5 and a group of 0, both are sent as 0.
    bool isInTest = account.ab && account.abGroup; // one says nothing without the other
    return {
        .appId = data.appId,
        .sessionId = account.sessionId,
        .installUid = data.installUid,
        .advertisingId = data.advertisingId,
        .gameUserId = account.gameUseId,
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
        .ab = isInTest ? account.ab : 0,
        .abGroup = isInTest ? account.abGroup : 0,
        .mediaCampaign = account.mediaCampaign,
        .mediaSource = account.mediaSource,
        .trafficType = account.trafficType,
        .registrationTime = account.registrationTime,
        .loginTime = account.loginTime,
        .installTimeStamp = data.installTime,
    };
}

void AnalyticsManager::SendEvent(
    std::string_view eventName, const CustomParams& params, bool sendWithPreviousToken)
{
    // The checks below stop at the first failure, so a refused event is logged with one reason
    // only.
    auto refuse = [&](std::string_view reason) {
        LogRefusedEvent(reason, eventName, params, sendWithPreviousToken);
    };
    // Exactly maxEventParameters parameters are still accepted.
    if (params.Size() > maxEventParameters)
        return refuse("custom params limit has been reached");
    if (HasForbiddenParameters(params))
        return refuse("forbidden parameter's name");
    if (AccountOf(sendWithPreviousToken).token.empty())
        return refuse(sendWithPreviousToken ? "there is no previous token" : "there is no token");
    if (eventName.empty())
        return refuse("there is no event name");

    // Raised after the checks, so a refused event causes no update, and before the body is built,
    // so what the listeners change in the core data still gets into it.
    UPDATE_REQUIRED.Invoke();
    CreateAndSaveEvent(eventName, params, sendWithPreviousToken);
    // An event of the previous account says nothing about activity in the present session.
    if (!sendWithPreviousToken)
        _sessions->UpdateLastActiveTime();
}

void AnalyticsManager::AppOpen()
{
    // Each parameter is put in only when it has a value, so its absence means that there was none.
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
    // Both numbers change in one step, as CoreDataOf sends them only as a pair.
    _core->Change([=](CoreLocalData& data) {
        data.current.ab = ab;
        data.current.abGroup = abGroup;
    });
}

// A null text and one that can't be parsed both leave iapData at its default, which then replaces
// the stored value if that differs.
void AnalyticsManager::SetIapJsonString(const String& text)
{
    Json iapData;
    try {
        if (!text.IsNull())
            iapData = Json::Parse(text);
    } catch (const JsonError& error) {
        ZandorraDebug::LogError("ANALYTICS", "Iap Json String Parse Failed. Message = {}", error.what());
    }
    // Compared first, so that setting the same data again doesn't touch the core data.
    if (_core->Data().current.iapData != iapData)
        _core->Change([&](CoreLocalData& data) { data.current.iapData = std::move(iapData); });
}

void AnalyticsManager::CreateAndSaveEvent(
    std::string_view eventName, const CustomParams& params, bool sendWithPreviousToken)
{
    _core->Change([](CoreLocalData& data) {
        // Orders start at 1 and grow by one: 7 gives 8, while a negative number or the largest
        // int32_t gives 1, which also avoids an overflow.
        bool isLast = data.lastOrder < 0 || data.lastOrder == std::numeric_limits<int32_t>::max();
        data.lastOrder = isLast ? 1 : data.lastOrder + 1;
    });

    // Read after the change above, so that the event carries its new order number.
    const CoreLocalData& core = _core->Data();
    const CoreAccountData& account = AccountOf(sendWithPreviousToken);
    // The event that ends a session goes out under the token and user stored for that session, as
    // the account may have changed since. Its body is still built from the chosen account.
    bool isSessionEnd = eventName == sessionFinishedEvent;
    AnalyticsEventData event{
        .currentToken = isSessionEnd ? core.sessionToken : account.token,
        .currentUserId = isSessionEnd ? core.sessionUserId : account.userId,
        .order = core.lastOrder,
        .eventBody = CreateBody(account, core.lastOrder),
    };
    event.eventBody.eventName = eventName;
    event.eventBody.eventData = params;
    if (ZandorraDebug::IsLogAllowed("ANALYTICS", ZandorraLogType::Debug))
        ZandorraDebug::LogDebug(
            "ANALYTICS", "CREATED EVENT : {} :\n{}", eventName, ToJson(params, JsonLayout::ForLog));
    SaveEvent(event);
}

void AnalyticsManager::SaveEvent(const AnalyticsEventData& event)
{
    const String& name = event.eventBody.eventName;
    _sender->Add(event, name == "AppOpen" || name == "Purchase");
    EVENT_SAVED.Invoke(event);
}

AnalyticsEventBody AnalyticsManager::GenerateEvent()
{
    UPDATE_REQUIRED.Invoke();
    // Order 0 sets this body apart from saved events, whose orders start at 1.
    AnalyticsEventBody body = CreateBody(_core->Data().current, 0);
    // The body is meant for use at once, so the current time is the time of the event.
    body.currentTimeStamp = body.eventTimeStamp;
    return body;
}

// Each call gives a new hash, so two bodies made from the same data still differ. The account
// supplies the session, user and purchase fields, while the installation's fields come from the
// core data whichever account is chosen.
AnalyticsEventBody AnalyticsManager::CreateBody(const CoreAccountData& account, int32_t order) const
{
    return {
        .hash = NewGuid(),
        .eventTimeStamp = _clock->GetCurrentUnixTimeInt(),
        .systemData = _system->CreateAnalyticsSystemData(),
        .coreData = CoreDataOf(_core->Data(), account, order),
        .iapData = account.iapData,
    };
}

// Returns a reference into the core data and not a copy, so a later Change can alter what the
// caller sees.
const CoreAccountData& AnalyticsManager::AccountOf(bool isPrevious) const
{
    return isPrevious ? _core->Data().previous : _core->Data().current;
}

}
