/*
 * Checks that PlayerPrefsFile answers from memory at once while its files, one for each key, are
 * written later on a worker. Tests step a manual loop to let the writing happen, or call Start to
 * replace the object, which makes the next one rely on what reached the disk. Damaged files, odd
 * keys, a missing folder, several threads and a blocked disk are covered too, and a last test does
 * the same in short for the web variant.
 */
#include "framework/preferences/PlayerPrefsFile.h"

#include "base/MainLoop.h"
#include "base/Workers.h"
#include "engine/platform/Files.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/log/Log.h"
#include "framework/preferences/WebPlayerPrefsFile.h"

#include <thread>

#include <sys/stat.h>

using namespace ZandorraSDK;

namespace {

class PlayerPrefsFileTest : public testing::Test {
protected:
    PlayerPrefsFileTest() { Start(); }
    ~PlayerPrefsFileTest() override
    {
        // The sub path outlives the object that set it, so it is put back here for the next test.
        prefs->ChangeSubPath("");
        prefs.reset();
    }

    void Start()
    {
        // The old object must be gone before the new one is made, because its destruction writes
        // out what is still waiting.
        prefs.reset();
        // The extra slashes must make no difference: FileOf builds its paths without them.
        prefs = std::make_unique<PlayerPrefsFile>(folder + "//");
    }
    std::string FileOf(std::string_view key) { return fmt::format("{}/prefs_{}.bytes", folder, key); }

    TemporaryRoot root;
    // Asked for after root is in place, so member order matters here.
    std::string folder = Files::PersistentPath();
    MainLoop loop{{.manual = true}};
    std::unique_ptr<PlayerPrefsFile> prefs;
};

}

TEST_F(PlayerPrefsFileTest, AnswersAtOnceAndWritesOnAWorker)
{
    prefs->SetAsync("music", false);
    prefs->SetAsync("music", true);
    EXPECT_TRUE(prefs->Has("music"));
    EXPECT_TRUE(prefs->Get("music", false));
    // Reads already see the new value, though nothing is on disk before the loop has been stepped.
    EXPECT_FALSE(Files::Exists(FileOf("music")));
    loop.Step();
    EXPECT_EQ(Files::Read(FileOf("music")), "\x01\x01");

    EXPECT_EQ(prefs->Get("none", 5), 5);
    EXPECT_FALSE(prefs->Has("none"));
    EXPECT_FALSE(prefs->Delete("none"));
}

TEST_F(PlayerPrefsFileTest, TheNewestChangeWins)
{
    prefs->SetAsync("day", 1);
    loop.Step();
    Start();
    // This read begins while the file holds 1, but the key is deleted and set before it is done.
    // It must give 2, neither the old 1 nor the default 0.
    Task<int32_t> late = prefs->GetAsync("day", 0);
    EXPECT_TRUE(prefs->Delete("day"));
    prefs->SetAsync("day", 2);
    loop.Step();
    EXPECT_EQ(late.Result(), 2);
    EXPECT_EQ(prefs->Get("day", 0), 2);
    EXPECT_EQ(Files::Read(FileOf("day")), "\x02\x02");
}

TEST_F(PlayerPrefsFileTest, WritesWhatWasSetJustBeforeTheEnd)
{
    prefs->SetAsync("language", String("English"));
    // There was no loop step, so the value survives only if destroying the old object writes it.
    Start();
    EXPECT_EQ(prefs->Get<String>("language"), "English");
    EXPECT_EQ(prefs->GetAsync<String>("language").Result(), "English");
}

TEST_F(PlayerPrefsFileTest, ADamagedFileReadsAsTheCallersDefault)
{
    Files::Write(FileOf("vibration"), "\x0e\xff");
    EXPECT_TRUE(prefs->Get("vibration", true));
    // Asking with both defaults proves that the answer is the caller's and not something read from
    // the damaged bytes.
    EXPECT_FALSE(prefs->Get("vibration", false));
    Files::Write(FileOf("name"), "\x11");
    EXPECT_EQ(prefs->Get<String>("name", "nobody"), "nobody");
}

TEST_F(PlayerPrefsFileTest, ClearTakesAllKeysAndNothingElse)
{
    Files::Write(folder + "/save.json", "{}");
    Files::Write(FileOf("old"), "\x01\x01");
    prefs->SetAsync("new", true);
    // "old" exists just as a file and "new" just as a waiting change; Clear has to take both, and
    // the waiting write must not bring "new" back.
    prefs->Clear();
    EXPECT_FALSE(prefs->Has("old"));
    EXPECT_FALSE(prefs->Has("new"));
    loop.Step();
    EXPECT_EQ(Files::List(folder), std::vector{folder + "/save.json"});
}

TEST_F(PlayerPrefsFileTest, KeysFromServersStayInTheFolder)
{
    // 300 characters are more than common file systems allow in one name, and the other keys
    // contain slashes, so a key can't simply become the file name.
    std::string longest(300, 'x');
    for (const char* key : {"summer/2027", "a/../../outside", longest.c_str()}) {
        prefs->SetAsync(key, 1);
        Start();
        EXPECT_EQ(prefs->Get(key, 0), 1) << key;
    }
    // Three keys give three entries directly in the folder: none made a sub folder, landed outside
    // or shared a file with another.
    EXPECT_EQ(Files::List(folder).size(), 3);
    prefs->Clear();
    Start();
    EXPECT_FALSE(prefs->Has("summer/2027"));
}

TEST_F(PlayerPrefsFileTest, ClearsWhatItKnowsThoughItsFolderIsGone)
{
    prefs->SetAsync("a", 1);
    loop.Step();
    Files::DeleteFolder(folder);
    prefs->Clear();
    EXPECT_FALSE(prefs->Has("a"));
}

TEST_F(PlayerPrefsFileTest, GoesOnInASubFolder)
{
    prefs->SetAsync("a", 1);
    prefs->ChangeSubPath("p");
    EXPECT_FALSE(prefs->Has("a"));
    prefs->SetAsync("a", 2);
    // The new object still works in "p" and finds 2 there. The 1 set before the change of folder
    // had not been written yet and must not be lost or mixed up with it.
    Start();
    EXPECT_EQ(prefs->Get("a", 0), 2);
    prefs->ChangeSubPath("");
    EXPECT_EQ(prefs->Get("a", 0), 1);
}

TEST(PlayerPrefsFile, ServesSeveralThreads)
{
    TemporaryRoot root;
    MainLoop loop;
    auto key = [](int thread) { return fmt::format("own{}", thread); };
    {
        PlayerPrefsFile prefs(root.path);
        std::vector<std::thread> threads;
        for (int thread = 0; thread < 4; ++thread) {
            threads.emplace_back([&, thread] {
                for (int i = 0; i < 50; ++i) {
                    prefs.SetAsync(key(thread), i);
                    prefs.SetAsync("shared", i);
                    EXPECT_EQ(prefs.Get(key(thread), -1), i);
                    // A thread deletes the shared key after each time it sets it, so whichever
                    // thread is last, the key ends up missing.
                    prefs.Delete("shared");
                }
            });
        }
        for (std::thread& thread : threads)
            thread.join();
    }
    // The first object was destroyed with the block above, so these values come from the files; 49
    // is the last i of each thread.
    PlayerPrefsFile prefs(root.path);
    for (int thread = 0; thread < 4; ++thread)
        EXPECT_EQ(prefs.Get(key(thread), -1), 49);
    EXPECT_FALSE(prefs.Has("shared"));
}

TEST(PlayerPrefsFile, ASlowDiskKeepsOnlyOneWorkerBusy)
{
    TemporaryRoot root;
    MainLoop loop;
    PlayerPrefsFile prefs(root.path);
    // This is the name under which key "0" is first written, so that write hangs on the pipe.
    std::string slow = root.path + "/prefs_0.bytes.unfinished";
    ASSERT_EQ(mkfifo(slow.c_str(), 0600), 0); // whoever writes there waits for a reader
    for (int i = 0; i < 10; ++i)
        prefs.SetAsync(std::to_string(i), i);

    // If each of the ten keys held a worker while waiting, this empty job might not get its turn
    // within the 1000 tries of about a millisecond.
    auto other = Workers::Run([] {});
    for (int i = 0; i < 1000 && !other.IsDone(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        loop.Step();
    }
    EXPECT_TRUE(other.IsDone());
    // Reading releases the stuck writer; without it prefs could not finish its writes when it is
    // destroyed.
    Files::Read(slow);
}

TEST_F(PlayerPrefsFileTest, TellsWhenAFileCannotBeWrittenAndTriesAgainWithTheNext)
{
    Log::SetLoggerDebugType(LoggerDebugType::SandboxThread);
    Log::Channels = {LogChannel::Core};
    Log::UpdateChannels();
    Files::CreateFolder(FileOf("a")); // a folder in place of the file, which therefore can't be written
    prefs->SetAsync("a", 1);
    loop.Step();
    EXPECT_EQ(Log::Record(0).LogType, LineKind::Exception);
    EXPECT_EQ(prefs->Get("a", 0), 1);

    Files::DeleteFolder(FileOf("a"));
    // Writing "b" is what sets off another try for "a", whose value was kept in memory after the
    // failure.
    prefs->SetAsync("b", 1);
    loop.Step();
    EXPECT_TRUE(Files::Exists(FileOf("a")));
    Log::SetLoggerDebugType(LoggerDebugType::ProductionThread);
}

TEST(WebPlayerPrefsFile, KeepsItsValuesAmongTheEnginesPreferences)
{
    TemporaryRoot root;
    Preferences::Reset();
    WebPlayerPrefsFile prefs;
    prefs.SetAsync("day", 3);
    EXPECT_EQ(prefs.Get("day", 0), 3);
    EXPECT_EQ(prefs.Get("none", 5), 5);
    // The key exists but holds a number, so asking for text gives the default and no conversion.
    EXPECT_EQ(prefs.Get<String>("day", "no text"), "no text");
    EXPECT_TRUE(prefs.Delete("day"));
    EXPECT_FALSE(prefs.Delete("day"));
    Preferences::Reset();
}
