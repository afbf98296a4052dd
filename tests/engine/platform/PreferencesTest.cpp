#include "engine/platform/Preferences.h"

#include "base/SharedEvent.h"
#include "engine/platform/TemporaryRoot.h"

namespace Engine {

struct PreferencesTest : testing::Test {
    static void Restart()
    {
        Preferences::Save();
        Preferences::Reset();
    }

    TemporaryRoot root;
};

TEST_F(PreferencesTest, EveryKindOutlivesARestart)
{
    std::string awkward = "tab\t, line\nand back\\slash\\n";
    Preferences::Set(awkward, awkward);
    Preferences::Set("empty", "");
    Preferences::Set("whole", INT32_MIN);
    Preferences::Set("float", 0.1f);
    Preferences::Set("gone", 1);
    Preferences::Remove("gone");
    Restart();

    EXPECT_EQ(Preferences::GetText(awkward), awkward);
    EXPECT_EQ(Preferences::Find<std::string>("empty"), "");
    EXPECT_EQ(Preferences::GetInt("whole"), INT32_MIN);
    EXPECT_EQ(Preferences::GetFloat("float"), 0.1f);
    EXPECT_FALSE(Preferences::Has("gone"));
}

TEST_F(PreferencesTest, AbsentAndOtherKindsGiveTheDefault)
{
    Preferences::Set("text", "7");
    EXPECT_EQ(Preferences::GetInt("text", 3), 3);
    EXPECT_EQ(Preferences::Find<float>("absent"), std::nullopt);
    EXPECT_EQ(Preferences::GetText("absent"), "");
}

TEST_F(PreferencesTest, DamagedLinesCostOnlyThemselves)
{
    Files::Write(
        Files::EnginePath() + "/preferences", "\n\t\nrubbish\nix\t12y\ni\ni\t5\nigood\t7\ntlast\tcut\\");
    EXPECT_EQ(Preferences::GetInt("good"), 7);
    EXPECT_EQ(Preferences::GetText("last"), "cut\\");
    EXPECT_FALSE(Preferences::Has("x"));
}

TEST_F(PreferencesTest, WhoListensToTheLogMayAskForThem)
{
    ExpectError("preferences are kept in memory");
    Files::Write(Files::EnginePath() + "/preferences", "rubbish\niuser\t7");
    Tracked owner;
    std::vector<int32_t> users;
    Console::Lines().Add(&owner, [&](auto...) { users.push_back(Preferences::GetInt("user")); });
    Preferences::Set("user", 8);

    Files::DeleteFolder(Files::EnginePath());
    Files::Write(root.path + "/engine", "in the way");
    Preferences::Save();
    EXPECT_EQ(users, (std::vector{7, 8}));

    Files::Delete(root.path + "/engine");
    Restart();
    EXPECT_EQ(Preferences::GetInt("user"), 8) << "what could not be written is tried again";
}

}
