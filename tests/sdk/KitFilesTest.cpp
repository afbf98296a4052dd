/*
 * Checks that records written through KitFiles reach the disk with the next frame, encrypted where
 * the file has a password. Until then a read answers from what waits to be written.
 */
#include "sdk/files/KitFiles.h"

#include "base/ByteText.h"
#include "sdk/KitTest.h"

using namespace ZandorraSDK;

namespace {

RECORD(Save, Record, (int32_t) Seed);

const KitFile file{"zandorra/db/save", "zandorra/db/save-test", &KitPasswords::Core};

struct KitFilesTest : KitTest {
    std::string folder = Files::PersistentPath() + "/zandorra/db/";
    KitFiles& files = Get<KitFiles>();
};

}

TEST_F(KitFilesTest, EncryptsAsEarlierVersionsDid)
{
    files.Write(file, Save{.Seed = 4});
    files.Write(file, Save{.Seed = 5});
    EXPECT_EQ(files.Read<Save>(file)->Seed, 5);
    EXPECT_FALSE(Files::Exists(folder + "save-test"));

    runtime.Step();
    // Writing and reading back would also succeed with another cipher or password, so the exact
    // bytes are compared.
    EXPECT_EQ(ToHex(Files::Read(folder + "save-test")), "485c7bd7821d198572ef3e4ff09cee06");
    EXPECT_EQ(files.Read<Save>(file)->Seed, 5);

    settings.IsProduction = true;
    // A production run looks under the other name, where nothing was written.
    EXPECT_FALSE(files.Read<Save>(file));
}

TEST_F(KitFilesTest, KeepsWhatItCantRead)
{
    // The first text has 22 bytes, which no whole blocks of 16 make up; the second is exactly one
    // block, but no record comes out of it.
    for (const char* damaged : {"no multiple of a block", "sixteen letters!"}) {
        Files::CreateFolder(folder);
        Files::Write(folder + "save-test", damaged);
        EXPECT_FALSE(files.Read<Save>(file));
        files.Write(file, Save{.Seed = 5});
        runtime.Step();
    }
    EXPECT_EQ(Files::Read(folder + "save-test.damaged"), "no multiple of a block");
    EXPECT_EQ(Files::Read(folder + "save-test.damaged2"), "sixteen letters!");
    EXPECT_EQ(files.Read<Save>(file)->Seed, 5);
}

TEST_F(KitFilesTest, DeletesWhenTheRestIsWritten)
{
    // The second can't be written while save-test is a file, because its path needs a folder
    // there.
    const KitFile oldFile{"old"}, unwritable{"zandorra/db/save-test/new"};
    files.Write(oldFile, Save{.Seed = 5});
    files.Write(file, Save());
    runtime.Step();

    files.Write(unwritable, Save{.Seed = 5});
    files.Delete(oldFile);
    runtime.Step();
    // The deletion already counts for readers, but the file stays on disk as long as another write
    // fails.
    EXPECT_FALSE(files.Read<Save>(oldFile));
    EXPECT_EQ(Files::Read(Files::PersistentPath() + "/old"), R"({"Seed":5})");

    files.Delete(file);
    // Makes room for the folder at once, since a deletion through KitFiles would wait for the very
    // write that is blocked.
    Files::Delete(folder + "save-test");
    runtime.Step();
    EXPECT_EQ(Files::Read(folder + "save-test/new"), R"({"Seed":5})");
    EXPECT_FALSE(Files::Exists(Files::PersistentPath() + "/old"));
}
