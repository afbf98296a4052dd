#pragma once

#include "base/Console.h"
#include "base/DateTime.h"
#include "base/List.h"
#include "base/Map.h"
#include "framework/log/LogChannel.h"

namespace ZandorraSDK {

ENUM(LoggerLevelType, (Info, 1), (Warning), (Error), (Exception), (Disabled));

// The places where lines are written besides the ring of the latest ones.
ENUM(LoggerDebugType, (EngineConsole), // to the console too
    (SandboxThread),                   // nowhere else
    (ProductionThread)); // nowhere else, and only a short ring of warnings and worse

struct LogLevels {
    LoggerLevelType Level = LoggerLevelType::Info; // the least that is written
    Map<LogChannel, LoggerLevelType> ChannelLevels;
};

// Makes a line's text each time that it is shown. It is told when the line was written.
using LateText = std::function<std::string(DateTime time)>;

struct LogData {
    LineKind LogType = LineKind::Log;
    std::optional<LogChannel> Channel; // none where there is no line, or none any more
    DateTime Time;
    std::string Data;
    LateText Late; // in place of `Data`
};

// The game's log, for any thread:
//
//     Log::Info(LogChannel::City, "building {} has level {}", id, level);
//     catch (...) { Log::Exception(LogChannel::Net); }
//
// A line is written when its channel is enabled and its level reaches the least one for that channel; else
// its text isn't even made. The latest lines, those of the console included, can be read back.
class Log {
public:
    static void Info(LogChannel channel, std::string_view text) { Write(info, channel, text); }
    static void Warning(LogChannel channel, std::string_view text) { Write(warning, channel, text); }
    static void Error(LogChannel channel, std::string_view text) { Write(error, channel, text); }
    static void Exception(LogChannel channel, const std::exception_ptr& caught = std::current_exception());

    template <class First, class... More>
    static void Info(
        LogChannel channel, fmt::format_string<First, More...> text, First&& first, More&&... more)
    {
        Write(info, channel, text, fmt::make_format_args(first, more...));
    }
    template <class First, class... More>
    static void Warning(
        LogChannel channel, fmt::format_string<First, More...> text, First&& first, More&&... more)
    {
        Write(warning, channel, text, fmt::make_format_args(first, more...));
    }
    template <class First, class... More>
    static void Error(
        LogChannel channel, fmt::format_string<First, More...> text, First&& first, More&&... more)
    {
        Write(error, channel, text, fmt::make_format_args(first, more...));
    }

    // For lines that cost much to describe and are hardly ever looked at. Whoever shows the line calls
    // `text`, on any thread.
    static void Info(LogChannel channel, LateText text);

    // --- Set-up, on the main thread. Before it nothing is written:
    //
    //     Log::SetLoggerDebugType(LoggerDebugType::EngineConsole);
    //     Log::Channels = {LogChannel::Core, LogChannel::Net};
    //     Log::UpdateChannels();

    static inline std::string Header; // at the start of every line
    static inline bool IsUseTimeFormat = false;

    static inline List<LogChannel> Channels; // the enabled ones, as of the next `UpdateChannels`
    static void UpdateChannels();
    static void SetLevels(LogLevels levels);

    // Another type starts afresh: an empty ring, no enabled channels, no levels.
    static void SetLoggerDebugType(LoggerDebugType type);

    static bool IsChannelContains(LogChannel channel);
    static bool IsWritten(LogChannel channel, LoggerLevelType level); // for lines that cost much to prepare

    // --- The ring of the latest lines

    // (kind), after each line, on the thread that wrote it, but not for lines that a handler writes.
    static SharedEvent<LineKind>& LOGGED();

    static int32_t CountLogs(); // how many were ever written: the number of the next one
    static LogData Record(int32_t number);
    static std::string GetLog(const LogData& data); // as it is shown

private:
    static constexpr LoggerLevelType info = LoggerLevelType::Info;
    static constexpr LoggerLevelType warning = LoggerLevelType::Warning;
    static constexpr LoggerLevelType error = LoggerLevelType::Error;

    static void Write(LoggerLevelType level, LogChannel channel, std::string_view text);
    static void Write(
        LoggerLevelType level, LogChannel channel, fmt::string_view text, fmt::format_args arguments);
};

}
