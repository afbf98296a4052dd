/*
 * Pays for offers on a web page instead of in a platform's store. The server names the page in its
 * answer to the order, the page sends a receipt as a message, and the game passes it on to the
 * server. The tests play the page's part by invoking its events directly. The build's platform has
 * to be changed after `Restart` and before `Open`, so that the game opens with this store.
 */
#include "sdk/shop/orders/WebViewStore.h"

#include "base/ByteText.h"
#include "engine/platform/App.h"
#include "engine/services/Recorder.h"
#include "sdk/shop/ShopTest.h"

using namespace ZandorraSDK;
using testing::HasSubstr;

namespace {

struct WebViewStoreTest : ShopTest {
    WebViewStoreTest()
    {
        Restart();
        App::Build().reportedPlatform = DevicePlatform::Other;
        Open();
    }

    // The server names the page where dice are paid.
    Task<PurchaseResult> BuyOn(const char* page)
    {
        // Doubled braces are literal ones for `fmt`. The answer must be queued before `Buy`, as it
        // belongs to the order request.
        service.Server.Answer({200, fmt::format(R"({{"id":"order","url":"{}"}})", page)});
        size_t pages = Recorder::Calls().size();
        auto purchase = Buy("dice");
        StepUntil([&] { return Recorder::Calls().size() > pages; });
        game->runtime.Step();
        return purchase;
    }
    // Puts a message into the form the store listens for: a prefix, then the text in Base64.
    void Say(std::string_view message) { page().MESSAGE.Invoke("receipt:" + ToBase64(message)); }
    WebView& page() { return Get<WebViewStore>().Page; }
};

}

TEST_F(WebViewStoreTest, ThePageHandsOverTheReceipt)
{
    auto purchase = BuyOn("https://pay.example/dice");
    // Neither a receipt that isn't JSON nor a message without the prefix ends the purchase.
    Say("no JSON");
    page().MESSAGE.Invoke("hello");
    Say(R"({"receipt":"paid","currency":"EUR","price":5.49,"close":2.5})");
    // The first receipt counts. If the second one did, the page would close at once, and the
    // server would get `again`.
    Say(R"({"receipt":"again","close":0})");
    service.Server.Answer({200, R"({"uid":5,"st":2,"id":"order"})"});
    // The page asked to be closed after 2.5 seconds. After 2 it is still open, so opening it is
    // the last call, and the next half second completes the time.
    game->runtime.Step(2);
    EXPECT_EQ(Recorder::Calls().back().operation, "web.open");
    game->runtime.Step(0.5f);
    EXPECT_EQ(Finish(purchase).status, PurchaseStatus::Success);
    EXPECT_EQ(service.Server.Requests().back().body,
        R"({"id":"order","rec":"paid","cur":"EUR","amo":5.49,"pp":5})");
    EXPECT_THAT(Logged(), testing::Not(HasSubstr("paid")));
}

TEST_F(WebViewStoreTest, TakesReceiptsOnlyFromThePaymentsPages)
{
    Get<ZandorraSettings>().Test.Content = "https://content.example/";
    // The last address decides. The payment's own host and one page of the game's content are
    // accepted, but the host's name inside another address's path isn't, nor is the same host
    // without HTTPS.
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"https://pay.example/dice", "https://pay.example/done", true},
        {"https://pay.example/dice", "https://content.example/payproglobal.html", true},
        {"https://pay.example/dice", "https://evil.example/pay.example", false},
        {"https://pay.example/dice", "http://pay.example/done", false},
    };
    for (const auto& [first, last, isTaken] : cases) {
        auto purchase = BuyOn(first);
        page().ADDRESS_CHANGED.Invoke(last);
        // A negative `close` leaves the page open, so the test closes it itself. A receipt that
        // was taken reaches the server and is refused there, while one that was ignored leaves a
        // page closed without payment, hence the two statuses.
        Say(R"({"receipt":"paid","close":-1})");
        service.Server.Answer({400, R"({"code":7})"});
        page().CLOSE_REQUESTED.Invoke();
        EXPECT_EQ(
            Finish(purchase).status, isTaken ? PurchaseStatus::ValidationFailed : PurchaseStatus::StoreError)
            << last;
    }
}

TEST_F(WebViewStoreTest, OpensNoPageThatAnybodyCouldChange)
{
    for (const char* url : {"http://pay.example/dice", "javascript:alert(1)", "file:///etc/passwd", ""}) {
        service.Server.Answer({200, fmt::format(R"({{"id":"order","url":"{}"}})", url)});
        EXPECT_EQ(Finish(Buy("dice")).status, PurchaseStatus::StoreError) << url;
        StepUntil([&] { return service.Server.Requests().back().path == "/v1/reject"; });
        // The server is told why the order won't be paid. The empty list of calls below proves
        // that no page was opened for any of these addresses.
        EXPECT_EQ(service.Server.Requests().back().body, R"({"id":"order","rea":"LoadFailed"})");
    }
    EXPECT_THAT(Recorder::Calls(), testing::IsEmpty());
}

TEST_F(WebViewStoreTest, AReceiptOutlivesTheGame)
{
    // Covers both places where a receipt can be when the power goes: sent but not settled, or
    // still held while the page is open.
    for (bool isPageOpen : {false, true}) {
        auto purchase = BuyOn("https://pay.example/dice");
        // The minus turns the bool into 0 or -1: close at once, or stay open.
        Say(fmt::format(R"({{"receipt":"paid","currency":"EUR","price":5.49,"close":{}}})", -isPageOpen));
        if (!isPageOpen) {
            service.Server.Answer({500});
            EXPECT_EQ(Finish(purchase).status, PurchaseStatus::Pending);
        }
        Finish(Get<KitFiles>().WriteOut());
        LosePower();

        Restart();
        App::Build().reportedPlatform = DevicePlatform::Other;
        Open();
        StepUntil([&] { return !restored.empty(); });
        restored.clear();
        auto requests = service.Server.Requests();
        // Searches from the end for the newest receipt, as other requests may have followed it. It
        // must equal the one the page gave before the restart.
        auto resolve =
            std::ranges::find(requests.rbegin(), requests.rend(), "/v1/resolve", &LocalServer::Request::path);
        EXPECT_EQ(resolve->body, R"({"id":"order","rec":"paid","cur":"EUR","amo":5.49,"pp":5})");
    }
}

TEST_F(WebViewStoreTest, NeedsABuildThatShowsPages)
{
    Get<ZandorraSettings>().IsWebViewPluginEnabled = false;
    EXPECT_FALSE(Finish(Get<WebViewStore>().Init({})).result);
}
