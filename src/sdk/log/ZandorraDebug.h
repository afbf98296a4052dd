#pragma once

#include "base/Enum.h"
#include "base/Map.h"

namespace ZandorraSDK {

// A bit for each level. A category's mask holds those that are written.
ENUM(ZandorraLogType, (Disabled), (Trace, 1), (Debug, 2), (Info, 4), (Warning, 8), (Error, 16));

// The kit's log, for any thread. Each service writes in a category of its own:
//
//     ZandorraDebug::LogWarning("IAP", "no answer from {}", host);
//
// The lines go to the game's log, to the channel `Zandorra`. What isn't written isn't even formatted.
class ZandorraDebug {
public:
    // For the levels that have no function of their own: `Trace` and `Info`.
    template <class... Args>
    static void Log(
        std::string_view category, ZandorraLogType type, fmt::format_string<Args...> text, Args&&... args)
    {
        Write(category, type, text, fmt::make_format_args(args...));
    }
    template <class... Args>
    static void LogDebug(std::string_view category, fmt::format_string<Args...> text, Args&&... args)
    {
        Write(category, ZandorraLogType::Debug, text, fmt::make_format_args(args...));
    }
    template <class... Args>
    static void LogWarning(std::string_view category, fmt::format_string<Args...> text, Args&&... args)
    {
        Write(category, ZandorraLogType::Warning, text, fmt::make_format_args(args...));
    }
    template <class... Args>
    static void LogError(std::string_view category, fmt::format_string<Args...> text, Args&&... args)
    {
        Write(category, ZandorraLogType::Error, text, fmt::make_format_args(args...));
    }

    // For lines that cost much to prepare.
    static bool IsLogAllowed(std::string_view category, ZandorraLogType type);

    // The masks of all categories; "*" stands for those that are not listed. Null changes nothing.
    static void SetSettings(const Map<String, int32_t>& masks);

    // Switches levels of one category, for whoever looks into it while the game runs. One that isn't listed
    // yet gets these levels alone.
    static void SetActiveLog(std::string_view category, ZandorraLogType types, bool isActive);

private:
    static void Write(
        std::string_view category, ZandorraLogType type, fmt::string_view text, fmt::format_args args);
};

}
