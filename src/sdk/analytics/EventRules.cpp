/*
 * Tells which event names and parameter keys are refused, and logs a refusal with its reason.
 * Names are compared without regard to case, against fixed lists.
 */
#include "sdk/analytics/EventRules.h"

#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

static constexpr std::string_view eventNames[] = {"AppOpen", "SessionStarted", "SessionFinished", "Install"};
static constexpr std::string_view parameterNames[] = {
    "GameUserId", "Platform", "Language", "AdvertisingId", "DeviceId", "Env", "LTV"};
static constexpr std::string_view allowedSigns =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_-";

// Ignores case, so "appopen" is refused just like "AppOpen".
static bool IsAmong(std::span<const std::string_view> names, std::string_view sought)
{
    return std::ranges::any_of(
        names, [&](std::string_view name) { return EqualsIgnoringCase(name, sought); });
}

bool IsForbiddenEventName(std::string_view name)
{
    return IsAmong(eventNames, name);
}

bool HasForbiddenParameters(const CustomParams& params)
{
    // An entry is judged by its key alone. "level_1" passes, "level 1" fails because of the space,
    // "platform" because it is on the list, and an empty key fails too.
    auto isForbidden = [](const auto& entry) {
        const String& key = entry.first;
        return key.empty() || key.find_first_not_of(allowedSigns) != key.npos || IsAmong(parameterNames, key);
    };
    // The keys are spread over four maps by the type of their value, and one bad key in any of
    // them is enough.
    return std::ranges::any_of(params.mapLong, isForbidden) ||
           std::ranges::any_of(params.mapDouble, isForbidden) ||
           std::ranges::any_of(params.mapString, isForbidden) ||
           std::ranges::any_of(params.mapTimestamp, isForbidden);
}

void LogRefusedEvent(std::string_view reason, std::string_view eventName, const CustomParams& params,
    bool sendWithPreviousToken)
{
    // With 900 parameters the log still shows them all; from 901 on it tells only how many there
    // are, which keeps the line short.
    ZandorraDebug::LogError("CORE", "ERROR - {}. Cannot save and send event{} : eventName = {} : {}", reason,
        sendWithPreviousToken ? " with previous token" : "", eventName,
        params.Size() > maxEventParameters ? fmt::format("size = {}", params.Size())
                                           : "eventData = " + ToJson(params, JsonLayout::ForLog));
}

}
