/*
 * Checks that FileStore carries its writes through a journal, so that what couldn't be written out
 * is still readable and is finished by a later store with the same journal. The tests put folders,
 * links and odd journals in its way, then compare the files on disk. Creating a second store on
 * the same path plays the part of a new start of the program.
 */
#include "framework/files/FileStore.h"

#include "base/MainLoop.h"
#include "engine/platform/Files.h"
#include "engine/platform/TemporaryRoot.h"

#include <filesystem>

using namespace ZandorraSDK;

namespace {

struct FileStoreTest : testing::Test {
    // root comes first because the paths below are built from it while the fixture is constructed.
    TemporaryRoot root;
    MainLoop loop{{.manual = true}};
    std::string journal = root.path + "/unfinished", money = root.path + "/money", dice = root.path + "/dice";
};

std::function<std::string()> Text(std::string text)
{
    return [text] { return text; };
}

}

TEST_F(FileStoreTest, WhatWaitsInTheJournalIsReadEvenIfTheDiskStillRefusesIt)
{
    // A folder that isn't empty takes the name under which money is first written, so WriteOut has
    // to fail.
    Files::CreateFolder(money + ".unfinished/in the way");
    // The second round writes nothing itself, so its "90" and "11" can come only from the journal
    // left by the first store.
    for (int start = 0; start < 2; ++start) {
        FileStore store(journal);
        if (start == 0)
            store.WriteTogether({{money, Text("90")}, {dice, Text("11")}});
        EXPECT_FALSE(store.WriteOut());
        EXPECT_EQ(store.Read(money), "90");
        EXPECT_EQ(store.Read(dice), "11");
    }

    Files::DeleteFolder(money + ".unfinished");
    // Constructing the store is enough to finish the journal: money is on disk and the journal
    // gone without a call to WriteOut.
    FileStore store(journal);
    EXPECT_EQ(Files::Read(money), "90");
    EXPECT_FALSE(Files::Exists(journal));
}

TEST_F(FileStoreTest, AJournalThatCantBeDeletedStopsNothing)
{
    Files::CreateFolder(journal + "/in the way");
    FileStore store(journal);
    store.Write(money, "90");
    loop.Step();
    store.Write(money, "80");
    loop.Step();
    EXPECT_EQ(Files::Read(money), "80");
}

TEST_F(FileStoreTest, AJournalFromSomebodyElseWritesNowhereElse)
{
    std::string saved = root.path + "/saved", elsewhere = root.path + "/elsewhere";
    Files::CreateFolder(saved);
    Files::CreateFolder(elsewhere);
    Files::Write(dice, "50");
    std::filesystem::create_directory_symlink(elsewhere, saved + "/link");
    // Writing money through this link would overwrite dice, which must still read "50" at the end.
    std::filesystem::create_symlink(dice, saved + "/money.unfinished");
    Files::Write(
        saved + "/unfinished", R"({"Texts":{"../dice":"0","link/dice":"0","":"0","new/":"0","money":"90"}})");
    FileStore store(saved + "/unfinished");
    EXPECT_TRUE(store.WriteOut());
    EXPECT_EQ(Files::Read(saved + "/money"), "90");
    EXPECT_EQ(Files::Read(dice), "50");
    EXPECT_TRUE(std::filesystem::is_empty(elsewhere));
    EXPECT_FALSE(Files::Exists(saved + "/unfinished"));
}

TEST_F(FileStoreTest, AJournalForNamesThatAreTakenIsFinishedAllTheSame)
{
    Files::CreateFolder(root.path + "/game");
    Files::Write(dice, "50");
    // Here a name is already a folder, a parent is the file dice, or two entries need the same
    // path as both file and folder, in either order. None can ever succeed, so keeping them would
    // block the journal for good.
    for (const char* texts : {R"({"game":"x"})", R"({"dice/x":"x"})", R"({"new":"x","new/x":"x"})",
             R"({"old/x/y":"x","old/x":"x"})"}) {
        Files::Write(journal, fmt::format(R"({{"Texts":{}}})", texts));
        FileStore store(journal);
        store.Write(money, "90");
        EXPECT_TRUE(store.WriteOut()) << texts;
        EXPECT_FALSE(Files::Exists(journal)) << texts;
        EXPECT_EQ(Files::Read(dice), "50");
    }
}

TEST_F(FileStoreTest, AJournalWaitsForAFolderThatCantBeEntered)
{
    std::string game = root.path + "/game";
    Files::Write(journal, R"({"Texts":{"game/money":"90","game/dice":"11"}})");
    // A link to itself can't be resolved, so the entries under game fail for a reason that may
    // pass, and the journal has to stay.
    std::filesystem::create_directory_symlink(game, game);
    FileStore(journal).Write(dice, "12");
    EXPECT_TRUE(Files::Exists(journal));

    std::filesystem::remove(game);
    Files::SetRoot("");
    Files::SetRoot(root.path); // the next start
    FileStore store(journal);
    EXPECT_EQ(Files::Read(game + "/money"), "90");
    EXPECT_EQ(Files::Read(game + "/dice"), "11");
}
