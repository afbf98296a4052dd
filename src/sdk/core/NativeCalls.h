#pragma once

#include "base/Json.h"
#include "base/List.h"
#include "engine/services/DeviceServices.h"

namespace ZandorraSDK {

// A method of the kit's native library, called like a function. Without the library the result is empty.
template <class Result, class... Arguments> struct NativeCall {
    const char* method;

    Result operator()(const Arguments&... arguments) const
    {
        std::string answer = DeviceServices::CallNative(Function(), {fmt::format("{}", arguments)...});
        if constexpr (std::is_same_v<Result, std::string>)
            return answer;
        else if constexpr (!std::is_void_v<Result>)
            return answer.empty() ? Result() : FromJson<Result>(answer);
    }

    bool IsThere() const { return DeviceServices::HasNative(Function()); }

private:
    std::string Function() const { return std::string("com.zandorra.core.CoreInteractor.") + method; }
};

// Its methods, with the names that they have there. The kit itself calls only a few of them: it has a core of
// its own. The install's id and the platform can't be changed there.
namespace Native {

using Text = std::string_view;
using Texts = List<String>;

// The object that hears of the start, then appId, isAutoSessionManagementEnable, pluginVersion,
// clientVersion, gpu, isGlobalAnalyticsEnabled and isReferrerEnabled.
inline constexpr NativeCall<void, Text, int16_t, bool, Text, Text, Text, bool, bool> InitSDK{"initSDK"};
inline constexpr NativeCall<void, bool> SetLogEnabled{"setLogEnabled"};

// The library has sessions and events of its own; the kit only takes over those of earlier versions of the
// game, which had no core. An event has its name and data, and whether it counts for the previous account.
inline constexpr NativeCall<void> StartSession{"startSession"};
inline constexpr NativeCall<void> FinishSession{"finishSession"};
inline constexpr NativeCall<void> PauseSession{"pauseSession"};
inline constexpr NativeCall<void> UnpauseSession{"unpauseSession"};
inline constexpr NativeCall<void> UpdateLastActiveTime{"updateLastActiveTime"};
inline constexpr NativeCall<void, int32_t> SetInterSessionTime{"setInterSessionTime"};
inline constexpr NativeCall<void, Text, Text, bool> SaveEvent{"saveEvent"};
inline constexpr NativeCall<Texts, int32_t> GetNextEvents{"getNextEvents"};
inline constexpr NativeCall<void, int32_t> DeleteEvent{"deleteEvent"};
inline constexpr NativeCall<void> DeleteAllEvents{"deleteAllEvents"};
inline constexpr NativeCall<Texts, int32_t> GetNextGlobalEvents{"getNextGlobalEvents"};
inline constexpr NativeCall<void, int32_t> DeleteGlobalEvent{"deleteGlobalEvent"};
inline constexpr NativeCall<void> DeleteAllGlobalEvents{"deleteAllGlobalEvents"};
inline constexpr NativeCall<void, Text> SetIapJsonString{"setIapJsonString"};
inline constexpr NativeCall<std::string> GenerateEventJsonString{"generateEventJsonString"};

// What the library knows of the install and the player. The first call tells all of it at once.
inline constexpr NativeCall<std::string> GetFullCoreJsonString{"getFullCoreJsonString"};
inline constexpr NativeCall<int32_t> GetAppId{"getAppId"};
inline constexpr NativeCall<std::string> GetSessionId{"getSessionId"};
inline constexpr NativeCall<std::string> GetInstallUid{"getInstallUid"};
inline constexpr NativeCall<std::string> GetAdvertisingId{"getAdvertisingId"};
inline constexpr NativeCall<bool> IsLimitAdTracking{"isLimitAdTracking"};
inline constexpr NativeCall<void, Text> SetGameUserId{"setGameUserId"};
inline constexpr NativeCall<std::string> GetGameUserId{"getGameUserId"};
inline constexpr NativeCall<std::string> GetBundleId{"getBundleId"};
inline constexpr NativeCall<void, Text> SetLanguage{"setLanguage"};
inline constexpr NativeCall<std::string> GetLanguage{"getLanguage"};
inline constexpr NativeCall<std::string> GetReferrer{"getReferrer"};
inline constexpr NativeCall<std::string> GetPluginVersion{"getPluginVersion"};
inline constexpr NativeCall<std::string> GetCoreNativeVersion{"getCoreNativeVersion"};
inline constexpr NativeCall<std::string> GetClientVersion{"getClientVersion"};
inline constexpr NativeCall<void, int32_t, int32_t> SetAbInfo{"setAbInfo"};
inline constexpr NativeCall<int32_t> GetAb{"getAb"};
inline constexpr NativeCall<int32_t> GetAbGroup{"getAbGroup"};
inline constexpr NativeCall<void, Text> SetServerId{"setServerId"};
inline constexpr NativeCall<std::string> GetServerId{"getServerId"};
inline constexpr NativeCall<void, int32_t> SetInstallTime{"setInstallTime"};
inline constexpr NativeCall<int32_t> GetInstallTime{"getInstallTime"};
inline constexpr NativeCall<void, Text> SetInstallGeo{"setInstallGeo"};
inline constexpr NativeCall<std::string> GetInstallGeo{"getInstallGeo"};

// Tokens come with their user. The account has its times of registration and login, campaign, source and
// type of traffic.
inline constexpr NativeCall<void, Text, int64_t> SetCurrentToken{"setCurrentToken"};
inline constexpr NativeCall<std::string> GetCurrentToken{"getCurrentToken"};
inline constexpr NativeCall<void, Text, int64_t> SetPreviousToken{"setPreviousToken"};
inline constexpr NativeCall<std::string> GetPreviousToken{"getPreviousToken"};
inline constexpr NativeCall<void> SavePreviousAccountData{"savePreviousAccountData"};
inline constexpr NativeCall<void> ClearAccountData{"clearAccountData"};
inline constexpr NativeCall<void, int32_t, int32_t, Text, Text, Text> SetAccountInfo{"setAccountInfo"};

// What the library knows of the device. The first call tells all of it at once.
inline constexpr NativeCall<std::string> GetFullSystemJsonString{"getFullSystemJsonString"};
inline constexpr NativeCall<std::string> GetDeviceId{"getDeviceId"};
inline constexpr NativeCall<std::string> GetDeviceModel{"getDeviceModel"};
inline constexpr NativeCall<std::string> GetDeviceManufacturer{"getDeviceManufacturer"};
inline constexpr NativeCall<std::string> GetDeviceCategory{"getDeviceCategory"};
inline constexpr NativeCall<std::string> GetOsVersion{"getOsVersion"};
inline constexpr NativeCall<std::string> GetOpenGlVersion{"getOpenGLVersion"};
inline constexpr NativeCall<std::string> GetBatteryLevel{"getBatteryLevel"};
inline constexpr NativeCall<std::string> GetSpaceTotal{"getSpaceTotal"};
inline constexpr NativeCall<std::string> GetSpaceFree{"getSpaceFree"};
inline constexpr NativeCall<int32_t> GetScreenWidth{"getScreenWidth"};
inline constexpr NativeCall<int32_t> GetScreenHeight{"getScreenHeight"};
inline constexpr NativeCall<std::string> GetScreenDpi{"getScreenDpi"};
inline constexpr NativeCall<std::string> GetCpuModel{"getCpuModel"};
inline constexpr NativeCall<std::string> GetCpuMake{"getCpuMake"};
inline constexpr NativeCall<std::string> GetGpuType{"getGpuType"};
inline constexpr NativeCall<int32_t> GetDeviceRam{"getDeviceRam"};
inline constexpr NativeCall<std::string> GetNetwork{"getNetwork"};
inline constexpr NativeCall<std::string> GetCarrier{"getCarrier"};
inline constexpr NativeCall<std::string> GetOperator{"getOperator"};
inline constexpr NativeCall<std::string> GetMacAddress{"getMacAddress"};
inline constexpr NativeCall<bool> IsWiFi{"isWiFi"};
inline constexpr NativeCall<int32_t> GetTimeZone{"getTimeZone"};
inline constexpr NativeCall<std::string> GetLocale{"getLocale"};
inline constexpr NativeCall<std::string> GetCountry{"getCountry"};
inline constexpr NativeCall<void, int32_t> SetStore{"setStore"};
inline constexpr NativeCall<int32_t> GetStore{"getStore"};
inline constexpr NativeCall<void, int32_t> SetPaymentProvider{"setPaymentProvider"};
inline constexpr NativeCall<int32_t> GetPaymentProvider{"getPaymentProvider"};

// Other games, by the names of their packages.
inline constexpr NativeCall<bool, Text> IsAppInstalled{"isAppInstalled"};
inline constexpr NativeCall<void, Text> OpenInstalledApp{"openInstalledApp"};

}

}
