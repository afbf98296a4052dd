/*
 * Decides which lines of the kit are written and passes them to the game's log. A line must get
 * past the game's own log level, in develop builds the game's channel of the same name, and the
 * mask of its category. The masks are shared by all threads, so they are read and changed only
 * under `mutex`. `Write` formats after these checks.
 */
#include "sdk/log/ZandorraDebug.h"

#include "engine/platform/App.h"
#include "framework/log/Log.h"

#include <mutex>

namespace ZandorraSDK {

// All five levels: 1 + 2 + 4 + 8 + 16.
static constexpr int32_t allLogsType = 31;

static std::mutex mutex;

static Map<String, int32_t>& Masks()
{
    // Never destroyed, because anything may log until the very end.
    static auto& masks = *new Map<String, int32_t>{{"*", allLogsType}, {"EXTRA_UDP", 0}, {"UDP", 0}};
    return masks;
}

static LogChannel ChannelOf(std::string_view category)
{
    return category == "CONFIGS_CONTEXT" ? LogChannel::Segmentation : LogChannel::Zandorra;
}

static LoggerLevelType LevelOf(ZandorraLogType type)
{
    // The game's log has fewer levels here: `Trace`, `Debug` and `Info` all become `Info`.
    return type == ZandorraLogType::Error     ? LoggerLevelType::Error
           : type == ZandorraLogType::Warning ? LoggerLevelType::Warning
                                              : LoggerLevelType::Info;
}

// Whether a developer has switched off the game's channel of the same name.
static bool IsUnwanted(std::string_view category)
{
    if (App::Build().stage != ReleaseStage::Develop)
        return false;
    auto namesake = ParseEnumIgnoringCase<LogChannel>(category);
    return namesake && !Log::IsChannelContains(*namesake);
}

bool ZandorraDebug::IsLogAllowed(std::string_view category, ZandorraLogType type)
{
    if (!Log::IsWritten(ChannelOf(category), LevelOf(type)) || IsUnwanted(category))
        return false;
    std::lock_guard lock(mutex);
    int32_t mask = Masks().Get(category, Masks().Get("*"));
    // Each bit of `type` must be in the mask. With mask 24 (`Warning` and `Error`), 16 leaves 0
    // and is written, while `Debug`, 2, remains and is not.
    return (int32_t(type) & ~mask) == 0;
}

void ZandorraDebug::SetSettings(const Map<String, int32_t>& masks)
{
    std::lock_guard lock(mutex);
    if (!masks.IsNull())
        Masks() = masks;
}

void ZandorraDebug::SetActiveLog(std::string_view category, ZandorraLogType types, bool isActive)
{
    std::lock_guard lock(mutex);
    int32_t* mask = Masks().Find(category);
    if (isActive)
        Masks()[category] = (mask ? *mask : 0) | int32_t(types);
    else if (mask && (int32_t(types) & ~*mask) == 0) // unless some of them are off already
        *mask &= ~int32_t(types);
}

void ZandorraDebug::Write(
    std::string_view category, ZandorraLogType type, fmt::string_view text, fmt::format_args args)
{
    // `Disabled` is 0 and would pass any mask, so it needs a test of its own.
    if (type == ZandorraLogType::Disabled || !IsLogAllowed(category, type))
        return;
    std::string line = fmt::format("[{}] {}", category, fmt::vformat(text, args));
    LogChannel channel = ChannelOf(category);
    if (type == ZandorraLogType::Error)
        Log::Error(channel, line);
    else if (type == ZandorraLogType::Warning)
        Log::Warning(channel, line);
    else
        Log::Info(channel, line);
}

}
