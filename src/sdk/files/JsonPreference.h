#pragma once

#include "base/Json.h"
#include "engine/platform/Preferences.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

// A record among the preferences, where a game in a browser keeps what others have in a file. None where
// there is no such entry, or one that can't be read.
template <class T> std::optional<T> ReadPreference(const std::string& key)
try {
    std::string text = Preferences::GetText(key);
    return text.empty() ? std::nullopt : std::optional(FromJson<T>(text));
} catch (const JsonError& error) {
    ZandorraDebug::LogError("FILES", "the preference '{}' can't be read: {}", key, error.what());
    return {};
}

}
