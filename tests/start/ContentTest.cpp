/*
 * Publishes content to a folder of the local content service and checks what the game makes of it:
 * a new text and icon list are used, a broken table is refused, and a late picture leads to a
 * connection error until it arrives. Put collects files, and Publish must run before StartGame for
 * the start to find them.
 */
#include "ExpectError.h"
#include "base/Text.h"
#include "engine/assets/ContentFolder.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/Texture.h"
#include "engine/ui/TextContent.h"
#include "start/OnlineGameTest.h"

using namespace Game;

// Its services have a folder with content that the game doesn't bring.
struct ContentTest : OnlineGameTest {
    ContentTest() { services.content.Folder = root.path + "/published"; }

    void Put(const std::string& name, ByteView content)
    {
        std::string path = root.path + "/new/" + name;
        // Cuts the path at its last slash, so "start/uiTextIcons.txt" needs the folder
        // "new/start".
        Files::CreateFolder(path.substr(0, path.rfind('/')));
        Files::Write(path, content);
    }
    bool Publish()
    {
        // The script is named by a relative path, so the tests have to run from the project's
        // folder. A result of 0 means success.
        return std::system(
                   fmt::format("tests/services/publish {0}/new 0 {0}/published", root.path).c_str()) == 0;
    }
};

TEST_F(ContentTest, ANewTextReachesTheGameAsItStarts)
{
    std::string name = "Localization/localization_en.json", table = Files::Read(ContentFolder() + "/" + name);
    // Changes one text in the game's own table, so the rest of it stays complete.
    Put("start/" + name, Replace(table, R"("BUILD")", R"("CONSTRUCT")"));
    Put("start/uiTextIcons.txt", "icon_star\n");
    ASSERT_TRUE(Publish());
    StartGame();
    StatesUpTo("lobby");
    EXPECT_TRUE(player.Until([&] { return player.Press("CONSTRUCT"); }));
    EXPECT_EQ(TextContent::sharedIcons->icons.size(), 1u);
}

TEST_F(ContentTest, ATableWithoutTextsIsRefused)
{
    Put("start/Localization/localization_en.json", std::string_view(R"({"Language":"English"})"));
    ASSERT_TRUE(Publish());
    ExpectError("Localization/localization_en.json: it has no texts");
    StartGame();
    StatesUpTo("lobby");
    EXPECT_TRUE(player.Until([&] { return player.Press("BUILD"); }));
}

TEST_F(ContentTest, WhoWaitsTooLongForALocationHearsOfIt)
{
    auto logo = Texture(30, 20).EncodePng();
    Put("bay/pictures/sunny_bay_logo.png", logo);
    ASSERT_TRUE(Publish());
    services.configs.AnswerWith("config", "game_params", R"({"BundleContentCachingTimeout":3})");
    StartGame();
    StatesUpTo("lobby");
    // The same picture as published, but held back until Release, well past the timeout of 3 set
    // above.
    services.content.server.Answer(
        {.body = std::string(logo.begin(), logo.end()), .fault = LocalServer::Reply::ComesLate});
    ExpectError("BundleLoadingTimeout - sunny_bay_logo");
    EXPECT_EQ(StatesUpTo("connectionError"), " connectionError");
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), testing::Contains("No connection"));
    services.content.server.Release(); // the download has gone on
    auto hasCome = [] { return Assets::Load<Sprite>("sunny_bay_logo")->rect.Size() == Vec2(30, 20); };
    EXPECT_TRUE(player.Until(hasCome));
}
