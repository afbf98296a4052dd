/*
 * Checks which channels get through the log, by the change in its line count: the defaults, the
 * file in which a developer chooses channels, and the levels given from outside.
 */
#include "app/GameLog.h"
#include "engine/Runtime.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/log/Log.h"

#include <gtest/gtest.h>

using namespace Game;

namespace {

struct GameLogTest : testing::Test {
    GameLogTest() { GameLog::Start(); }
    ~GameLogTest() override { Log::SetLoggerDebugType(LoggerDebugType::ProductionThread); } // the usual one

    static bool IsWritten(LogChannel channel)
    {
        int32_t count = Log::CountLogs();
        Log::Info(channel, "a line");
        return Log::CountLogs() > count;
    }

    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path}};
};

}

TEST_F(GameLogTest, OnlyADeveloperChoosesTheChannels)
{
    EXPECT_TRUE(IsWritten(LogChannel::Game));
    EXPECT_FALSE(IsWritten(LogChannel::Audio));

    Files::Write(Files::PersistentPath() + "/log_settings.data", "Net\n\nNoise\nUI");
    GameLog::Start();
    // Before the stage is Develop, the file changes nothing.
    EXPECT_TRUE(IsWritten(LogChannel::Game));
    App::Build().stage = ReleaseStage::Develop;
    GameLog::Start();
    EXPECT_FALSE(IsWritten(LogChannel::Game));
    EXPECT_TRUE(IsWritten(LogChannel::Net));
    GameLog::SetLevels({.Level = "Disabled"});
    // The developer's choice outweighs even a level of "Disabled" from outside.
    EXPECT_TRUE(IsWritten(LogChannel::Net));
}

TEST_F(GameLogTest, TakesLevelsFromOutsideIfTheyExist)
{
    // In small letters this names no level, so info lines still pass.
    GameLog::SetLevels({.Level = "warning"});
    EXPECT_TRUE(IsWritten(LogChannel::Game));
    GameLog::SetLevels({.Level = "Warning",
        .ChannelLevels = {{.Channel = "Net", .Level = "Info"}, {.Channel = "Noise", .Level = "Info"}}});
    // Info is now below the general level, but Net has a level of its own.
    EXPECT_FALSE(IsWritten(LogChannel::Game));
    EXPECT_TRUE(IsWritten(LogChannel::Net));
}
