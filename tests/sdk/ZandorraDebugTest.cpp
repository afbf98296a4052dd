/*
 * Checks how log levels are switched for a single category and which lines are then written.
 * Written() lists the levels that CORE lets through at the moment, so a test can compare the state
 * after each change.
 */
#include "sdk/log/ZandorraDebug.h"

#include "sdk/KitTest.h"

using namespace ZandorraSDK;

struct ZandorraDebugTest : testing::Test, KitLog {
    // The settings are static and outlive a test, so they are put back for the next one.
    ~ZandorraDebugTest() override { ZandorraDebug::SetSettings({{"*", 31}, {"EXTRA_UDP", 0}, {"UDP", 0}}); }

    static std::string Written()
    {
        std::string levels;
        for (auto type : {ZandorraLogType::Debug, ZandorraLogType::Warning, ZandorraLogType::Error})
            levels += ZandorraDebug::IsLogAllowed("CORE", type) ? NameOf(type) + " " : "";
        return levels;
    }
};

TEST_F(ZandorraDebugTest, ACategoryGetsLevelsOfItsOwn)
{
    using enum ZandorraLogType;
    EXPECT_EQ(Written(), "Debug Warning Error ");
    ZandorraDebug::SetActiveLog("CORE", Warning, false);
    EXPECT_EQ(Written(), "Debug Warning Error ");
    ZandorraDebug::SetActiveLog("CORE", Warning, true);
    // The first level switched on replaces the general settings for CORE, so Debug and Error drop
    // out.
    EXPECT_EQ(Written(), "Warning ");
    // Warning alone is set here, and switching off Debug and Warning together leaves it on.
    ZandorraDebug::SetActiveLog("CORE", ZandorraLogType(int32_t(Debug) | int32_t(Warning)), false);
    EXPECT_EQ(Written(), "Warning ");
    ZandorraDebug::SetActiveLog("CORE", Warning, false);
    EXPECT_EQ(Written(), "");
}

TEST_F(ZandorraDebugTest, WritesLinesOfAnyLevel)
{
    ZandorraDebug::Log("CORE", ZandorraLogType::Trace, "step {}", 5);
    ZandorraDebug::Log("CORE", ZandorraLogType::Disabled, "nothing");
    ZandorraDebug::SetActiveLog("CORE", ZandorraLogType::Info, true);
    ZandorraDebug::Log("CORE", ZandorraLogType::Trace, "nothing");
    EXPECT_EQ(Log::CountLogs(), 1);
    EXPECT_EQ(Log::Record(0).Data, "[CORE] step 5");
}
