#pragma once

#include "base/Task.h"
#include "engine/platform/Preferences.h"
#include "framework/log/Log.h"

namespace ZandorraSDK {

// What `PlayerPrefsFile` does, for a build that has no files: each value is a JSON text among the engine's
// own preferences. None of ours needs it.
class WebPlayerPrefsFile : public Tracked {
public:
    template <class T> T Get(std::string_view key, T defaultValue = {})
    {
        auto text = Preferences::Find<std::string>(key);
        try {
            return text ? FromJson<T>(*text) : defaultValue;
        } catch (const JsonError& error) {
            Log::Error(LogChannel::Core, "the preference '{}' can't be read: {}", key, error.what());
            return defaultValue;
        }
    }
    template <class T> Task<T> GetAsync(std::string key, T defaultValue = {})
    {
        co_return Get(key, std::move(defaultValue));
    }

    template <class T> void SetAsync(std::string_view key, const T& value)
    {
        Preferences::Set(key, ToJson(value));
    }

    bool Has(std::string_view key) { return Preferences::Has(key); }
    bool Delete(std::string_view key) // false when there was nothing
    {
        bool isThere = Has(key);
        Preferences::Remove(key);
        return isThere;
    }

    // Does nothing, because the place that all share has no folders.
    void ChangeSubPath(std::string) {}
    void Clear() {}
};

}
