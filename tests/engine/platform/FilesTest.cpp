#include "engine/platform/Files.h"
#include "engine/platform/TemporaryRoot.h"

#include <gmock/gmock.h>

#include <csignal>
#include <filesystem>
#include <future>
#include <random>

#include <fcntl.h>
#include <poll.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Engine {

using testing::ElementsAre;

struct FilesTest : testing::Test {
    TemporaryRoot root;
    std::string file = root.path + "/file";
};

TEST_F(FilesTest, WritesWhatOnlyTheOwnerMayRead)
{
    std::string content("line\r\n\0end", 10);
    Files::Write(file, content);
    EXPECT_EQ(Files::Read(file), content);

    struct stat facts{};
    stat(file.c_str(), &facts);
    EXPECT_EQ(facts.st_mode & 0777, 0600u);
}

TEST_F(FilesTest, FailedWriteSaysSoAndLeavesNothingBehind)
{
    Files::CreateFolder(file + "/inside");
    EXPECT_THROW(Files::Write(file, "a folder is in the way"), FileError);
    EXPECT_THROW(Files::Write(root.path + "/missing/file", ""), FileError);
    EXPECT_THROW(Files::Read(root.path + "/missing"), FileError);
    EXPECT_THAT(Files::List(root.path), ElementsAre());
}

TEST_F(FilesTest, ListsByPrefixInByteOrder)
{
    for (const char* name : {"log_b", "log_B", "other", "log_a"})
        Files::Write(root.path + "/" + name, "");
    Files::CreateFolder(root.path + "/log_folder/deep");

    EXPECT_THAT(Files::List(root.path, "log_"),
        ElementsAre(root.path + "/log_B", root.path + "/log_a", root.path + "/log_b"));

    Files::Delete(root.path + "/log_a");
    Files::Delete(root.path + "/log_a");
    Files::DeleteFolder(root.path + "/log_folder");
    EXPECT_FALSE(Files::Exists(root.path + "/log_a") || Files::FolderExists(root.path + "/log_folder"));
}

// What lies behind a link to itself can't be looked at by anyone. Missing rights wouldn't stop root.
TEST_F(FilesTest, WhatCantBeLookedAtMayBeThere)
{
    std::filesystem::create_symlink(file, file);
    EXPECT_TRUE(Files::FolderExists(file + "/inside"));
    EXPECT_THROW(Files::ReadSaved(file + "/inside"), FileError);
    EXPECT_THROW(Files::Write(root.path + "/other", ""), FileError);

    std::string longest = root.path + "/" + std::string(300, 'x');
    EXPECT_FALSE(Files::FolderExists(longest));
    EXPECT_EQ(Files::ReadSaved(longest), std::nullopt);
}

// Players move their files to other disks and leave links.
TEST_F(FilesTest, WhatComesWithAMissingDiskIsntReplaced)
{
    std::string link = root.path + "/link", disk = root.path + "/disk";
    std::filesystem::create_directory_symlink(disk, link);
    EXPECT_THROW(Files::ReadSaved(link + "/game/saved"), FileError);
    Files::CreateFolder(disk + "/game");
    EXPECT_THROW(Files::Write(link + "/game/saved", ""), FileError);
}

TEST_F(FilesTest, ASlowWriteHoldsUpNoOtherFile)
{
    std::string slow = root.path + "/slow";
    std::string pipe = slow + ".unfinished"; // when it is full, the write waits for a reader
    mkfifo(pipe.c_str(), 0600);
    pollfd reader{.fd = open(pipe.c_str(), O_RDONLY | O_NONBLOCK), .events = POLLIN};
    auto writing = std::async(std::launch::async,
        [&] { EXPECT_THROW(Files::Write(slow, std::string(10'000'000, 'x')), FileError); });
    EXPECT_EQ(poll(&reader, 1, -1), 1); // the write has begun

    auto other = std::async(std::launch::async, [&] { Files::Write(file, "x"); });
    EXPECT_EQ(other.wait_for(std::chrono::seconds(5)), std::future_status::ready);
    Files::Read(pipe);
    writing.wait();
    close(reader.fd);
}

// A process that saves again and again is killed at random moments.
TEST_F(FilesTest, KilledWriterLeavesTheOldFileOrTheNewOne)
{
    constexpr size_t size = 300'000;
    Files::Write(file, std::string(size, 'a'));
    std::minstd_rand random(1);
    int kills = 0;
    for (; kills < 60; ++kills) {
        pid_t writer = fork();
        if (writer == 0) {
            for (char letter = 'a';; letter = letter == 'z' ? 'a' : char(letter + 1))
                Files::Write(file, std::string(size, letter));
        }
        usleep(500 + random() % 8000);
        kill(writer, SIGKILL);
        int status = 0;
        waitpid(writer, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status)) << "the writer ended by itself";

        std::string content = Files::Read(file);
        ASSERT_EQ(content.size(), size);
        ASSERT_EQ(content.find_first_not_of(content[0]), content.npos) << "a mixture after kill " << kills;
    }
    EXPECT_THAT(Files::List(root.path), ElementsAre(file));
}

TEST_F(FilesTest, TheDesktopHasTheNameThatTheSystemGaveIt)
{
    setenv("XDG_CONFIG_HOME", root.path.c_str(), 1);
    EXPECT_THAT(Files::DesktopPath(), testing::EndsWith("/Desktop"));
    Files::Write(root.path + "/user-dirs.dirs",
        "# XDG_DESKTOP_DIR=\"/no\"\nXDG_DESKTOP_DIR=\"/home/ada/Schreibtisch\"\n");
    EXPECT_EQ(Files::DesktopPath(), "/home/ada/Schreibtisch");
    unsetenv("XDG_CONFIG_HOME");
}

}
