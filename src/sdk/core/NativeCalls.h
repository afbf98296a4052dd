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
        std::string answer = DeviceServices::CallNative(
            std::string("com.zandorra.core.CoreInteractor.") + method, {fmt::format("{}", arguments)...});
        if constexpr (std::is_same_v<Result, std::string>)
            return answer;
        else if constexpr (!std::is_void_v<Result>)
            return answer.empty() ? Result() : FromJson<Result>(answer);
    }
};

// What the kit calls there, with the names that it has there.
namespace Native {

using Text = std::string_view;
using Texts = List<String>;

// The object that hears of the start, then appId, isAutoSessionManagementEnable, pluginVersion,
// clientVersion, gpu, isGlobalAnalyticsEnabled and isReferrerEnabled.
inline constexpr NativeCall<void, Text, int16_t, bool, Text, Text, Text, bool, bool> InitSDK{"initSDK"};

// The library's data of earlier versions of the game, which had no core of their own.
inline constexpr NativeCall<std::string> GetFullCoreJsonString{"getFullCoreJsonString"};
inline constexpr NativeCall<Texts, int32_t> GetNextEvents{"getNextEvents"};
inline constexpr NativeCall<Texts, int32_t> GetNextGlobalEvents{"getNextGlobalEvents"};
inline constexpr NativeCall<void> DeleteAllEvents{"deleteAllEvents"};
inline constexpr NativeCall<void> DeleteAllGlobalEvents{"deleteAllGlobalEvents"};

inline constexpr NativeCall<std::string> GetFullSystemJsonString{"getFullSystemJsonString"};
inline constexpr NativeCall<void, Text> OpenInstalledApp{"openInstalledApp"};

}

}
