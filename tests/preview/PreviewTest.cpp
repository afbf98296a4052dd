#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/testing/TestDriver.h"
#include "preview/PlayerWindow.h"
#include "preview/PreviewScene.h"

#include <gmock/gmock.h>

using namespace Engine;

// The whole way of the engine: a registered view, its motions, touches and a picture.
TEST(Preview, OpensItsWindowAndPlaysATurn)
{
    Runtime runtime({.manual = true, .seed = 1});
    TestDriver player(runtime);
    Preview::ShowPreviewScene();
    player.Steps(2);

    ASSERT_TRUE(player.Press("profile"));
    ASSERT_TRUE(player.Press("profile")); // no second window
    player.Steps(30);
    auto window = FindAnywhere<Preview::PlayerWindow>();
    ASSERT_TRUE(window);
    ASSERT_TRUE(player.Press("Bruno"));
    window->SetName(window->name->GetText() + "<b>");
    ASSERT_TRUE(player.Press("SAVE"));
    EXPECT_TRUE(player.Until([&] { return !window; }, 1));

    ASSERT_TRUE(player.Press("ROLL"));
    player.Steps(60 * 5);
    auto texts = player.VisibleTexts();
    EXPECT_THAT(texts, testing::Contains("Bruno<b>"));
    EXPECT_THAT(texts, testing::Contains("49"));
    EXPECT_TRUE(std::ranges::any_of(texts, [](auto& text) { return text.starts_with("You reach cell"); }));
    EXPECT_GT(runtime.TakePicture().EncodePng().size(), 10'000);
}
