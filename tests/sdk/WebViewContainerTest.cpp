/*
 * Presses the buttons on the bar around a web page, reads from the engine's Recorder which web
 * call each press led to, and checks that the bar can't be pressed any more once the page is
 * destroyed.
 */
#include "sdk/web/WebViewContainer.h"

#include "engine/services/Recorder.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "sdk/KitTest.h"

using namespace ZandorraSDK;

struct WebViewContainerTest : KitTest {
    TestDriver player{runtime};
};

TEST_F(WebViewContainerTest, ItsBarMovesThePage)
{
    SceneObject::Create("events")->Add<EventSystem>();
    WebView page;
    auto container = WebViewContainer::DefaultInstance();
    EXPECT_FALSE(container->Object()->IsActive());
    EXPECT_EQ(container, WebViewContainer::DefaultInstance());

    container->WebViewCreated(&page);
    player.Steps(2);
    std::vector<std::string> calls;
    for (const char* button : {"goBack", "goForward", "reload", "close"}) {
        EXPECT_TRUE(player.Press(button));
        player.Steps(2);
        // Just the newest call is read, so the steps above must let the press take effect first.
        calls.push_back(Recorder::Calls().back().operation);
    }
    EXPECT_THAT(calls, testing::ElementsAre("web.back", "web.forward", "web.reload", "web.close"));
    if (const char* file = std::getenv("PICTURE"))
        player.WritePng(file);

    container->WebViewDestroyed();
    player.Steps(2);
    EXPECT_FALSE(player.Press("goBack"));
}
