#pragma once

#include "sdk/core/CustomParams.h"

namespace ZandorraSDK {

inline constexpr int32_t maxEventParameters = 900;

// Events that the kit sends by itself, and nobody else may.
bool IsForbiddenEventName(std::string_view name);

// Parameters called like what the server adds, or with other signs than letters, digits, "_" and "-".
bool HasForbiddenParameters(const CustomParams& params);

void LogRefusedEvent(std::string_view reason, std::string_view eventName, const CustomParams& params,
    bool sendWithPreviousToken);

}
