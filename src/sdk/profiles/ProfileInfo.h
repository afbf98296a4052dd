#pragma once

#include "base/Record.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

// Fields of a profile by their paths, such as "data.name".
struct ProfileInfo {
    int64_t Uid = 0;
    Map<String, Json> Data;

    // None for a field that is missing or of another kind.
    template <class T> std::optional<T> TryGetField(std::string_view path) const
    {
        const Json* value = Data.Find(path);
        if (!value)
            ZandorraDebug::LogError("PROFILES", "Can't find field {} for Profile:{}", path, Uid);
        return value ? TryRead<T>(value->Text()) : std::nullopt;
    }

    // Reads a field whose text is JSON itself.
    template <class T> std::optional<T> TryDeserializeField(std::string_view path) const
    {
        auto text = TryGetField<String>(path);
        return text ? TryRead<T>(*text) : std::nullopt;
    }

private:
    template <class T> static std::optional<T> TryRead(std::string_view text)
    {
        try {
            return FromJson<T>(text);
        } catch (const JsonError&) {
            return std::nullopt;
        }
    }
};

}
