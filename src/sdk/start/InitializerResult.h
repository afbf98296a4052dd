#pragma once

#include "base/Enum.h"
#include "base/TimeSpan.h"

namespace ZandorraSDK {

ENUM(ErrorCode, (None), (DependencyNotInitialized, 100), (NetworkError), (ExceptionThrowed), (InternalError),
    (TimeoutError), (NotInitialized), (Filtered), (StoreAccountDisconnected, 200), (HistorySyncFailed),
    (EngineServicesNotInitialized), (StoreInternalError), (FacebookTokenIsNull, 300),
    (FacebookCloudUserCloseOverlay, 400), (WebTokenIsNull, 500));

// The result of one service's start or refresh. An empty one is a success.
struct InitializerResult {
    ErrorCode errorCode = ErrorCode::None;
    std::string errorMessage;
    std::string ServiceName; // the class's full name
    TimeSpan timeSpend;

    bool IsSucceed() const { return errorCode == ErrorCode::None; }
    bool IsFiltered() const { return errorCode == ErrorCode::Filtered; } // nobody wanted it
};

// The results of all services, in the order of their list.
struct GlobalInitializerResult {
    std::vector<InitializerResult> results;

    bool IsSucceed() const
    {
        return std::ranges::all_of(
            results, [](const auto& result) { return result.IsSucceed() || result.IsFiltered(); });
    }
};

}
