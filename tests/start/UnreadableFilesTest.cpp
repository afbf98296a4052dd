/*
 * Checks what becomes of a saved file that can't be read for the length of one game. One game
 * leaves values behind, the next finds a link in place of the file and plays on, and a third must
 * find the values of the first. The test runs once for each of the five paths at the end.
 */
#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "start/KilledGame.h"

using namespace Game;

namespace {

struct UnreadableFilesTest : KilledGame, testing::WithParamInterface<const char*> {
    UnreadableFilesTest() : KilledGame({.queue = "{}"}) {}

    void Throw()
    {
        ASSERT_TRUE(player->Press("ROLL"));
        Rest();
    }

    void Quit()
    {
        // Both are gone before the files are touched, so the next Start() has to read from the
        // disk.
        player.reset();
        runtime.reset();
    }
};

}

// A file that is a link to itself can't be read by anyone. Missing rights wouldn't stop root.
TEST_P(UnreadableFilesTest, NothingTakesTheirPlaceUntilTheNextStart)
{
    Rest();
    Throw();
    Preferences::Set("choice", 1);
    // Read after the throw and before the file is hidden; the last game is compared with these.
    int64_t money = Money(), dices = Dices();
    std::string device = Device::Facts().id;
    Quit();

    std::string file = fmt::format("{}/{}", Folder(), GetParam());
    std::filesystem::rename(file, file + ".hidden");
    std::filesystem::create_symlink(file, file);
    Start();
    Preferences::Set("choice", 2);
    Device::Facts();
    player->Press("ROLL"); // unless the player has been told already
    std::string message = fmt::format("The game can't read {}: Too many levels of symbolic links.", file);
    EXPECT_TRUE(player->Until(
        [&] {
            return std::ranges::any_of(
                player->VisibleTexts(), [&](const std::string& text) { return text.starts_with(message); });
        },
        30));
    ASSERT_TRUE(player->Until([&] { return player->Press("OK"); }));
    std::filesystem::rename(file + ".hidden", file); // put right too late for this game
    Rest();
    // The file is readable again, yet this throw must not reach it: money and dice have to match
    // the first game.
    Throw();
    Quit();
    ExpectError(file);

    Start();
    EXPECT_EQ(Money(), money);
    EXPECT_EQ(Dices(), dices);
    EXPECT_EQ(Preferences::GetInt("choice"), 1);
    EXPECT_EQ(Device::Facts().id, device);
}

INSTANTIATE_TEST_SUITE_P(OfAllKinds, UnreadableFilesTest,
    testing::Values("engine/preferences", "engine/device-id", "files/prefs_first_player.bytes",
        "files/game/dices-state.data", "files/zandorra/sample-logics.data"));
