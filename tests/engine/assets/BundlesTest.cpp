/*
 * Acts as both the server and the device of a game that downloads content: a fake web answers from
 * a map, and a temporary root keeps the files from one runtime to the next. Publish announces a
 * bundle by the names, sizes and checksums of its files and lets the game take up the new
 * catalogue, and a call of Download then fetches the contents. Start makes a new runtime on the
 * same folder, as if the game had been started again. What the player would get is read through
 * Text, while errors and requests are noted on the way.
 */
#include "engine/assets/Bundles.h"

#include "base/ByteText.h"
#include "base/Hash.h"
#include "engine/Runtime.h"
#include "engine/assets/BundleCache.h"
#include "engine/assets/Texture.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/TemporaryRoot.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

std::string ChecksumOf(std::string_view content)
{
    return ToHex(Sha256(content));
}

// Describes content whether or not the server has it, so a test can announce a file without
// putting it there.
BundleFile FileOf(std::string_view name, std::string_view content)
{
    return {.Name = name, .Size = std::ssize(content), .Sha256 = ChecksumOf(content)};
}

// Its server has published some texts, and its device keeps what it has downloaded.
class BundlesTest : public testing::Test {
protected:
    BundlesTest() { Start(); }

    void Start()
    {
        // What was only in memory ends here, while the folder and the server's content stay for
        // the next runtime.
        runtime.reset();
        runtime.emplace(RuntimeOptions{.manual = true, .root = root.path});
        Web::Fake([this](const WebQuery& query) {
            // Four characters are enough to tell requests apart: "cata" for the hash of the
            // catalogue, or the first digits of a file's checksum.
            requests += query.url.substr(query.url.rfind('/') + 1, 4) + " ";
            auto answer = server.find(query.url);
            if (answer == server.end())
                return WebAnswer::Of(404);
            // Plays the limit of a real transfer, so content that is longer than announced fails
            // here.
            if (std::ssize(answer->second) > query.maxBytes)
                return WebAnswer::Failed(WebResult::DataError, "too large");
            return WebAnswer::Of(200, answer->second);
        });
        Bundles::SetErrorHandler([this](const std::exception& error) { errors += error.what(); });
        Finish(Bundles::Initialize("http://c/catalog.hash"));
    }

    template <class T> T Finish(Task<T> task)
    {
        // Nothing else moves a manual runtime on, so a task that never finishes would hang the
        // test here.
        while (!task.IsDone())
            runtime->Step();
        return task.Result();
    }

    void Put(const std::string& content) { server["http://c/files/" + ChecksumOf(content)] = content; }

    void Publish(List<BundleFile> files)
    {
        std::string catalogue = ToJson(BundleCatalogue{.Bundles = {{.Name = "start", .Files = files}}});
        Put(catalogue);
        // Only this address is fixed. It holds the checksum of the catalogue, which is put on the
        // server first, under that checksum like any other content. The line break at the end must
        // not disturb the reader.
        server["http://c/catalog.hash"] = ChecksumOf(catalogue) + "\n";
        Finish(Bundles::UpdateCatalogues(Finish(Bundles::CheckCatalogues())));
    }

    std::string Text(const std::string& path)
    {
        auto text = Assets::Load<TextAsset>(path);
        return text ? text->text : "none";
    }

    size_t CountFiles() { return Files::List(Files::EnginePath() + "/bundles").size(); }

    TemporaryRoot root;
    std::map<std::string, std::string> server;
    std::string requests, errors;
    // Declared last and so destroyed first, while the folder, the map and the strings that its
    // handlers use are still there.
    std::optional<Runtime> runtime;
};

}

TEST_F(BundlesTest, ABundleIsShownOnceItIsWhole)
{
    std::string own = Text("Localization/localization_en");
    Put("1");
    // Both files are announced, 1 + 2 = 3 bytes, but only the first is on the server. The download
    // fails at the second, and the player keeps the old text although the new one has arrived.
    Publish({FileOf("Localization/localization_en.json", "1"), FileOf("texts/new.txt", "22")});
    EXPECT_EQ(Finish(Bundles::DownloadSize("start")), 3);
    Finish(Bundles::Download("start"));
    EXPECT_EQ(errors, "start: texts/new.txt: the server answered with status 404");
    EXPECT_EQ(Text("Localization/localization_en"), own);

    Start(); // after the game was killed
    Put("22");
    requests.clear();
    // The first file was kept over the restart, so only the 2 bytes of the other one are left, and
    // a single request fetches them.
    EXPECT_EQ(Finish(Bundles::DownloadSize("new")), 2) << "a file's name leads to its bundle";
    Finish(Bundles::Download("new"));
    EXPECT_EQ(requests, ChecksumOf("22").substr(0, 4) + " ");
    EXPECT_EQ(Text("Localization/localization_en"), "1") << "although another one was loaded before";
    EXPECT_EQ(Assets::Names("texts"), std::vector<std::string>{"texts/new"});

    // A newer version takes the place of the old one only when all of it is there.
    Publish({FileOf("Localization/localization_en.json", "333")});
    EXPECT_EQ(Text("Localization/localization_en"), "1");
    Put("333");
    Finish(Bundles::Download("start"));
    EXPECT_EQ(Text("Localization/localization_en"), "333");
    // The new version no longer lists this file. It is gone from the names, and on the disk only
    // the one new file is left of three.
    EXPECT_EQ(Text("texts/new"), "none");
    EXPECT_EQ(CountFiles(), 1u);

    Start();
    EXPECT_EQ(Text("Localization/localization_en"), "333");
    EXPECT_TRUE(Finish(Bundles::CheckCatalogues()).empty());

    App::Build().version = "2.0.0"; // an update of the game brings newer texts than the download
    Bundles::Open();
    EXPECT_EQ(Text("Localization/localization_en"), own);
    requests.clear();
    // The same content is still on the device, so it is shown again without a call of Download.
    Publish({FileOf("Localization/localization_en.json", "333")});
    EXPECT_EQ(Text("Localization/localization_en"), "333") << "what is there isn't fetched again";

    // An empty bundle takes back all it brought: the game's own text returns and the stored files
    // are deleted.
    Publish({});
    EXPECT_EQ(Text("Localization/localization_en"), own);
    EXPECT_EQ(CountFiles(), 0u);
}

TEST_F(BundlesTest, WhatTheDiskHasDamagedIsFetchedAgain)
{
    std::string name = "Localization/localization_en.json", own = Text("Localization/localization_en");
    Put("new");
    Publish({FileOf(name, "new")});
    Finish(Bundles::Download("start"));
    // Cuts the stored file from 3 bytes to 1. After the restart it must not be shown, and its full
    // size is due for download again.
    Files::Write(fmt::format("{}/bundles/{}", Files::EnginePath(), ChecksumOf("new")), "n");

    Start();
    EXPECT_EQ(Text("Localization/localization_en"), own);
    EXPECT_EQ(Finish(Bundles::DownloadSize("start")), 3);
    Finish(Bundles::Download("start"));
    EXPECT_EQ(Text("Localization/localization_en"), "new");
}

TEST_F(BundlesTest, NothingBadIsTaken)
{
    // A good version is in place first, and each bad one that follows has to leave it standing.
    Put("good");
    Publish({FileOf("texts/a.txt", "good")});
    Finish(Bundles::Download("start"));

    BundleFile wrong = FileOf("texts/a.txt", "wrong"), large = FileOf("texts/a.txt", "large");
    // Has the announced length, so only the checksum can tell that it is other content.
    server["http://c/files/" + wrong.Sha256] = "WRONG";
    Put("large");
    // The other way round: the checksum is right, but the 5 bytes are more than the 4 announced.
    large.Size = 4;
    // Files are stored and asked for under their checksum, so a path in its place must be refused
    // like a bad name.
    BundleFile noChecksum{.Name = "texts/a.txt", .Size = 1, .Sha256 = "../../device-id"};
    Put("senseless");
    Bundles::SetFileCheck([](const std::string& name, const std::string& content) {
        if (name == "texts/a.txt" && content == "senseless")
            throw std::runtime_error("it makes no sense");
    });
    // "good" is on the server with the right size and checksum, so for ../a.txt and /etc/a.txt
    // only the name can be the reason.
    for (const auto& [file, problem] :
        std::initializer_list<std::pair<BundleFile, std::string>>{{wrong, "its checksum is another one"},
            {FileOf("texts/a.txt", "senseless"), "it makes no sense"}, {large, "too large"},
            {FileOf("../a.txt", "good"), "'../a.txt', which can't be a file"},
            {FileOf("/etc/a.txt", "good"), "'/etc/a.txt', which can't be a file"},
            {noChecksum, "which can't be a file"}}) {
        errors.clear();
        Publish({file});
        Finish(Bundles::Download("start"));
        EXPECT_NE(errors.find(problem), errors.npos) << errors;
        EXPECT_EQ(Text("texts/a"), "good") << problem;
    }
}

// Pictures that are let go while nobody looks are read again from where they came, and that file may be gone.
TEST_F(BundlesTest, WhoeverHoldsAnOldPictureKeepsIt)
{
    auto publish = [&](Color32 color) {
        auto png = Texture(2, 2, color).EncodePng();
        std::string file(png.begin(), png.end());
        Put(file);
        Publish({FileOf("pictures/new.png", file)});
        Finish(Bundles::Download("start"));
    };
    publish({255, 0, 0, 255});
    Ref<Texture> old = Assets::Load<Texture>("new");
    ASSERT_EQ(old->Pixels()[0].r, 255);
    publish({0, 255, 0, 255});
    EXPECT_EQ(Assets::Load<Texture>("new")->Pixels()[0].g, 255);
    // The name now leads to the green picture, whose red is 0, so a red of 255 shows that the old
    // one was not read again by its name.
    Texture::UnloadUnused(-1);
    EXPECT_EQ(old->Pixels()[0].r, 255);
    EXPECT_EQ(old->Pixels()[0].a, 255);
}
