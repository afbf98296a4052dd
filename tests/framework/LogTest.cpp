/*
 * Checks which lines Log records, how it formats them and what differs between its logger types.
 * Log's state is static, so the fixture sets up channels and logger before a test and puts back
 * channels, header, time format and logger after it. Most tests write a line and then read it back
 * by its index in the record.
 */
#include "framework/log/Log.h"

#include "base/MainLoop.h"
#include "base/SharedEvent.h"
#include "base/Text.h"
#include "framework/events/OneListener.h"

using namespace ZandorraSDK;

namespace {

class LogTest : public testing::Test {
protected:
    LogTest() { Start(LoggerDebugType::SandboxThread); }
    ~LogTest() override
    {
        Log::Channels.clear();
        Log::Header.clear();
        Log::IsUseTimeFormat = false;
        Log::SetLoggerDebugType(LoggerDebugType::ProductionThread);
    }

    // A test calls this again to change the logger. Channels is a plain list, so UpdateChannels
    // has to follow a change to it.
    static void Start(LoggerDebugType type)
    {
        Log::SetLoggerDebugType(type);
        Log::Channels = {LogChannel::Board, LogChannel::Net, LogChannel::Log};
        Log::UpdateChannels();
    }

    // Needs at least one recorded line, as the index is the count less one.
    static std::string LastText() { return Log::Record(Log::CountLogs() - 1).Data; }

    MainLoop loop{{.manual = true}};
};

}

TEST_F(LogTest, WritesWhatItsChannelAndLevelLetThrough)
{
    // Net now takes errors but no warnings, Board has no level of its own and takes Info, and City
    // isn't among the enabled channels, so even its error is dropped.
    Log::SetLevels({.ChannelLevels = {{LogChannel::Net, LoggerLevelType::Error}}});
    Log::Info(LogChannel::Board, "dice {}", 6);
    Log::Info(LogChannel::City, "no");
    Log::Error(LogChannel::City, "no");
    Log::Warning(LogChannel::Net, "no");
    EXPECT_EQ(Log::CountLogs(), 1);
    EXPECT_EQ(LastText(), "dice 6");

    Log::Error(LogChannel::Net, "down");
    try {
        throw std::runtime_error("broken");
    } catch (...) {
        // No exception is passed, so this must be called inside the catch block, where the current
        // one can still be found.
        Log::Exception(LogChannel::Net);
    }
    EXPECT_EQ(Log::CountLogs(), 3);
    EXPECT_EQ(Log::Record(2).LogType, LineKind::Exception);
    EXPECT_EQ(LastText(), "broken (runtime_error)");
}

TEST_F(LogTest, HasTheErrorsOfSafeListenersWhateverIsEnabled)
{
    Log::Channels.clear();
    Log::UpdateChannels();
    Tracked owner;
    SafeOneListener<> event;
    bool isNextCalled = false;
    // The first handler throws, yet the second must run; the error is recorded although no channel
    // is enabled.
    event.Add(&owner, [] { throw std::runtime_error("broken"); });
    event.Add(&owner, [&] { isNextCalled = true; });
    event.Invoke();
    EXPECT_TRUE(isNextCalled);
    EXPECT_EQ(Split(LastText(), "\n")[0], "event handler of Tracked: broken (runtime_error)");
    EXPECT_EQ(Log::Record(Log::CountLogs() - 1).Channel, LogChannel::SafeOneListener);
    ExpectError("broken");
}

TEST_F(LogTest, PutsTheHeaderBeforeALineWhenItIsShown)
{
    Log::Header = "H";
    Log::IsUseTimeFormat = true;
    // 120 milliseconds are shown as ".12" without the trailing zero, and a whole second, as in the
    // second line, has no fraction at all.
    LogData line{LineKind::Log, LogChannel::Board,
        DateTime(2024, 1, 1, 9, 5, 7) + TimeSpan::FromMilliseconds(120), "x"};
    EXPECT_EQ(Log::GetLog(line), "H 09:05:07.12 <b>[Board]</b>: x");
    line.Time = DateTime(2024, 1, 1, 9, 5, 7);
    EXPECT_EQ(Log::GetLog(line), "H 09:05:07 <b>[Board]</b>: x");
}

TEST_F(LogTest, MakesALateTextOnlyWhenItIsShown)
{
    int made = 0;
    auto text = [&](DateTime) { return fmt::format("made {}", ++made); };
    Log::Info(LogChannel::City, text);
    // The line is counted at once, but its function isn't called until GetLog needs the text. For
    // City, which is off, it isn't called at all, so the first text made has the number 1.
    Log::Info(LogChannel::Board, text);
    EXPECT_EQ(made, 0);
    EXPECT_EQ(Log::CountLogs(), 1);
    EXPECT_EQ(Log::GetLog(Log::Record(0)), " <b>[Board]</b>: made 1");

    Start(LoggerDebugType::EngineConsole);
    // The console needs the finished text immediately, so the record already holds the formatted
    // line with its channel.
    Log::Info(LogChannel::Board, text);
    EXPECT_EQ(LastText(), " <b>[Board]</b>: made 2");
}

TEST_F(LogTest, TheConsoleLoggerRecordsALineOnceAndOnItsChannel)
{
    Start(LoggerDebugType::EngineConsole);
    Log::Header = "H";
    int told = 0;
    uint32_t token = Log::LOGGED().Add(nullptr, [&](LineKind) { ++told; });
    Log::Info(LogChannel::Board, "x");
    Console::Warn("from elsewhere");
    Log::LOGGED().Remove(token);

    // One call for each line: our own line also passes through the console but must not be told a
    // second time.
    EXPECT_EQ(told, 2);
    EXPECT_EQ(Log::Record(0).Data, "H <b>[Board]</b>: x");
    EXPECT_EQ(Log::Record(0).Channel, LogChannel::Board);
    EXPECT_EQ(Log::Record(1).Channel, LogChannel::Log);
    EXPECT_EQ(Log::Record(1).LogType, LineKind::Warning);
}

TEST_F(LogTest, ProductionKeepsAShortRingOfWarningsAndWorse)
{
    Start(LoggerDebugType::ProductionThread);
    Log::Info(LogChannel::Board, "no");
    EXPECT_EQ(Log::CountLogs(), 0);
    // Writes 1001 warnings, numbered 0 to 1000. The count goes on to 1001, but the ring has room
    // for 1000, so record 0 has lost its channel and record 1 is the oldest one left.
    for (int i = 0; i <= 1000; ++i)
        Log::Warning(LogChannel::Board, "{}", i);
    EXPECT_EQ(Log::CountLogs(), 1001);
    EXPECT_EQ(LastText(), "1000");
    EXPECT_FALSE(Log::Record(0).Channel);
    EXPECT_EQ(Log::Record(1).Data, "1");
}

TEST_F(LogTest, AHandlerMayLog)
{
    int told = 0;
    uint32_t token =
        Log::LOGGED().Add(nullptr, [&](LineKind) { Log::Info(LogChannel::Board, "{}", ++told); });
    Log::Info(LogChannel::Board, "x");
    Log::LOGGED().Remove(token);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(Log::CountLogs(), 2);
}
