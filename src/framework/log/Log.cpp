/*
 * Decides which lines are written, keeps the latest in a ring and tells listeners of them. With a
 * logger that writes to the console, a line goes there first and comes back through the handler
 * that LogRing adds; otherwise WriteLine records it directly. No channel is enabled until
 * UpdateChannels is called, and it has to be called again after a change of type.
 */
#include "framework/log/Log.h"

#include "base/SharedEvent.h"

#include <atomic>

namespace ZandorraSDK {

namespace {

struct Logger {
    size_t limit; // of the ring
    LoggerLevelType least;
    bool writesToConsole;
};

// Indexed by LoggerDebugType, so the order must match its values.
constexpr std::array<Logger, 3> loggers{{
    {10'000, LoggerLevelType::Info, true},
    {10'000, LoggerLevelType::Info, false},
    {1'000, LoggerLevelType::Warning, false},
}};

// Holds only while ZandorraBridge is the last channel; `_least` is indexed by channel.
constexpr size_t channelCount = size_t(LogChannel::ZandorraBridge) + 1;
constexpr uint8_t notEnabled = 255; // above every level

// The channel of what this thread is writing to the console.
thread_local LogChannel consoleChannel = LogChannel::Log;

// Errors of event handlers have one of their own. They come from the console, which begins them so.
LogChannel ChannelOf(std::string_view line)
{
    return line.starts_with("event handler of ") ? LogChannel::SafeOneListener : consoleChannel;
}

class LogRing {
public:
    LogRing()
    {
        // Sizes the ring before the handler can record, because Record divides by that size.
        SetType(LoggerDebugType::ProductionThread);
        Console::Lines().Add(nullptr, [this](std::string_view text, std::string_view stack, LineKind kind) {
            bool hasStack = !stack.empty() && (kind == LineKind::Error || kind == LineKind::Exception);
            Record(kind, ChannelOf(text), hasStack ? fmt::format("{}\n{}", text, stack) : std::string(text));
        });
    }

    void SetType(LoggerDebugType newType)
    {
        std::lock_guard lock(_mutex);
        type = newType;
        // All lines and levels are dropped and every channel is turned off, so levels and channels
        // have to be set again.
        _lines.assign(loggers[size_t(newType)].limit, {});
        _next = 0;
        _levels = {};
        for (auto& least : _least)
            least = notEnabled;
    }

    void SetLevels(LogLevels levels)
    {
        std::lock_guard lock(_mutex);
        _levels = std::move(levels);
        for (size_t channel = 0; channel < channelCount; ++channel) {
            // A disabled channel stays disabled; Enable gives it the new level when it is turned
            // on.
            if (_least[channel] != notEnabled)
                _least[channel] = LeastOf(LogChannel(channel));
        }
    }

    void Enable(const List<LogChannel>& channels)
    {
        std::lock_guard lock(_mutex);
        for (size_t channel = 0; channel < channelCount; ++channel)
            _least[channel] =
                channels.Contains(LogChannel(channel)) ? LeastOf(LogChannel(channel)) : notEnabled;
    }

    bool IsEnabled(LogChannel channel) const { return _least[size_t(channel)] != notEnabled; }
    bool IsAllowed(LogChannel channel, LoggerLevelType level) const
    {
        return uint8_t(level) >= _least[size_t(channel)];
    }

    void Record(LineKind kind, LogChannel channel, std::string text, LateText late = {})
    {
        {
            // Released before the listeners are called: they may log or read lines, which locks
            // again.
            std::lock_guard lock(_mutex);
            _lines[_next++ % _lines.size()] = {
                kind, channel, DateTime::Now(), std::move(text), std::move(late)};
        }
        // A line logged by a listener is recorded but not told, or the listener could call itself
        // without end.
        thread_local bool isTelling = false;
        if (std::exchange(isTelling, true))
            return;
        logged.Invoke(kind);
        isTelling = false;
    }

    size_t Next()
    {
        std::lock_guard lock(_mutex);
        return _next;
    }

    LogData At(size_t number)
    {
        std::lock_guard lock(_mutex);
        // With 1,000 places and 1,500 lines written, 500 to 1,499 are there; 499 is not, as 499 +
        // 1,000 is below 1,500.
        bool isThere = number < _next && number + _lines.size() >= _next;
        return isThere ? _lines[number % _lines.size()] : LogData();
    }

    std::atomic<LoggerDebugType> type;
    SharedEvent<LineKind> logged;

private:
    // Reads `_levels`, so callers must hold the lock.
    uint8_t LeastOf(LogChannel channel) const
    {
        return uint8_t(_levels.ChannelLevels.Get(channel, _levels.Level));
    }

    std::mutex _mutex;
    std::vector<LogData> _lines;
    size_t _next = 0; // counts on when the ring is full
    LogLevels _levels;
    // Changed under the lock but read without it, so that asking whether a line is wanted never
    // waits.
    std::array<std::atomic<uint8_t>, channelCount> _least;
};

// Never destroyed, because anything may log until the very end.
LogRing& Ring()
{
    static auto& ring = *new LogRing;
    return ring;
}

std::string WithHeader(LogChannel channel, DateTime time, std::string_view text)
{
    std::string clock = Log::IsUseTimeFormat ? time.ToString("HH:mm:ss.FFF") + " " : "";
    return fmt::format("{} {}<b>[{}]</b>: {}", Log::Header, clock, NameOf(channel), text);
}

void WriteLine(LineKind kind, LogChannel channel, std::string text)
{
    // Recorded without a header; GetLog adds it.
    if (!loggers[size_t(Ring().type.load())].writesToConsole)
        return Ring().Record(kind, channel, std::move(text));

    consoleChannel = channel; // the line comes back from there
    Console::Write(kind, WithHeader(channel, DateTime::Now(), text));
    // What else this thread sends to the console counts as channel Log again.
    consoleChannel = LogChannel::Log;
}

LineKind KindOf(LoggerLevelType level)
{
    // Any other level, Exception included, becomes an Error; Log::Exception passes its own kind
    // instead.
    return level == LoggerLevelType::Info      ? LineKind::Log
           : level == LoggerLevelType::Warning ? LineKind::Warning
                                               : LineKind::Error;
}

}

void Log::Write(LoggerLevelType level, LogChannel channel, std::string_view text)
{
    if (IsWritten(channel, level))
        WriteLine(KindOf(level), channel, std::string(text));
}

void Log::Write(LoggerLevelType level, LogChannel channel, fmt::string_view text, fmt::format_args arguments)
{
    if (IsWritten(channel, level))
        WriteLine(KindOf(level), channel, fmt::vformat(text, arguments));
}

void Log::Info(LogChannel channel, LateText text)
{
    if (!IsWritten(channel, info))
        return;
    // Without the console the function itself is kept in the ring and called by GetLog, so what it
    // captures has to stay valid as long.
    if (loggers[size_t(Ring().type.load())].writesToConsole)
        WriteLine(LineKind::Log, channel, text(DateTime::Now()));
    else
        Ring().Record(LineKind::Log, channel, {}, std::move(text));
}

void Log::Exception(LogChannel channel, const std::exception_ptr& caught)
{
    if (IsWritten(channel, LoggerLevelType::Exception))
        WriteLine(LineKind::Exception, channel, DescribeError(caught));
}

void Log::UpdateChannels()
{
    // A change of Channels has no effect before this call.
    Ring().Enable(Channels);
}

void Log::SetLevels(LogLevels levels)
{
    Ring().SetLevels(std::move(levels));
}

void Log::SetLoggerDebugType(LoggerDebugType type)
{
    // Setting the same type again keeps the lines and channels.
    if (type != Ring().type)
        Ring().SetType(type);
}

bool Log::IsChannelContains(LogChannel channel)
{
    return Ring().IsEnabled(channel);
}

bool Log::IsWritten(LogChannel channel, LoggerLevelType level)
{
    // Both limits count: with the third logger a level below Warning stays out, whatever its
    // channel admits.
    return Ring().IsAllowed(channel, level) && level >= loggers[size_t(Ring().type.load())].least;
}

SharedEvent<LineKind>& Log::LOGGED()
{
    return Ring().logged;
}

int32_t Log::CountLogs()
{
    // Overwritten lines count too, so this can exceed what the ring holds.
    return static_cast<int32_t>(Ring().Next());
}

LogData Log::Record(int32_t number)
{
    // A negative number turns into a huge one and gives an empty record.
    return Ring().At(size_t(number));
}

std::string Log::GetLog(const LogData& data)
{
    // The present type fits all lines in the ring, since a change of type empties it. Those sent
    // to the console by WriteLine got their header there.
    bool hasHeader = loggers[size_t(Ring().type.load())].writesToConsole;
    std::string text = data.Late ? data.Late(data.Time) : data.Data;
    return hasHeader || !data.Channel ? text : WithHeader(*data.Channel, data.Time, text);
}

}
