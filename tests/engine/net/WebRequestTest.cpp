#include "engine/net/WebRequest.h"

#include "base/Zip.h"
#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/net/LocalServer.h"
#include "engine/net/Url.h"
#include "engine/platform/TemporaryRoot.h"

#include <gmock/gmock.h>

#include <sys/resource.h>

namespace Engine {

using testing::ElementsAre;
using Reply = LocalServer::Reply;

struct WebRequestTest : testing::Test {
    void Finish(WebRequest& request)
    {
        request.Start();
        EXPECT_EQ(request.Result(), WebResult::InProgress);
        while (request.Result() == WebResult::InProgress)
            runtime.Step();
    }

    std::unique_ptr<WebRequest> Get(const std::string& url)
    {
        auto request = std::make_unique<WebRequest>("GET", url);
        Finish(*request);
        return request;
    }

    static std::string Text(const WebRequest& request)
    {
        return std::string(ByteView(request.Body().value()).Text());
    }

    TemporaryRoot root;
    Runtime runtime{{.root = root.path}};
    LocalServer server;
};

TEST_F(WebRequestTest, SendsWhatItWasGivenAndNothingOfItsOwn)
{
    server.Answer(
        {.status = 201, .body = "done", .headers = {{"x-time", "5"}, {"X-Part", "a"}, {"x-part", "b"}}});
    WebRequest request("POST", server.Url("/shop?id=1"));
    request.SetHeader("Authorization", "Bearer old");
    request.SetHeader("authorization", "Bearer ");
    request.SetBody("{}");
    Finish(request);

    EXPECT_EQ(request.Result(), WebResult::Success);
    EXPECT_EQ(request.Status(), 201);
    EXPECT_EQ(Text(request), "done");
    EXPECT_EQ(*request.Headers()->Find("x-TIME"), "5");
    EXPECT_EQ(*request.Headers()->Find("X-Part"), "a,b");
    EXPECT_EQ(request.Headers()->begin()[1].first, "X-Time");

    auto sent = server.Requests().at(0);
    EXPECT_EQ(sent.method, "POST");
    EXPECT_EQ(sent.path, "/shop?id=1");
    EXPECT_EQ(sent.body, "{}");
    EXPECT_EQ(sent.headers.at("authorization"), "Bearer");
    EXPECT_FALSE(sent.headers.contains("content-type") || sent.headers.contains("user-agent"));
}

TEST_F(WebRequestTest, AnyStatusIsAnAnswer)
{
    struct Case {
        int status;
        WebResult result;
        bool hasBody;
    };
    for (auto [status, result, hasBody] : {Case{200, WebResult::Success, true},
             {302, WebResult::Success, true}, {304, WebResult::Success, false},
             {404, WebResult::ProtocolError, true}, {503, WebResult::ProtocolError, true}}) {
        server.Answer({.status = status, .headers = {{"Location", server.Url("/elsewhere")}}});
        auto request = Get(server.Url());
        EXPECT_EQ(request->Result(), result) << status;
        EXPECT_EQ(request->Status(), status);
        EXPECT_EQ(request->Body().has_value(), hasBody) << status;
        EXPECT_EQ(request->Error().empty(), result == WebResult::Success);
    }
    EXPECT_EQ(server.Requests().size(), 5u); // no redirect was followed
}

TEST_F(WebRequestTest, AnswersThatNeverCameWhole)
{
    auto expectNoAnswer = [&](WebRequest& request, WebResult result) {
        Finish(request);
        EXPECT_EQ(request.Result(), result);
        EXPECT_EQ(request.Status(), 0);
        EXPECT_FALSE(request.Headers() || request.Body());
        EXPECT_FALSE(request.Error().empty());
    };
    for (Reply::Fault fault : {Reply::HangsUp, Reply::CutsOff, Reply::KeepsSilent}) {
        server.Answer({.body = "part", .fault = fault});
        WebRequest request("GET", server.Url());
        request.SetTimeout(1);
        expectNoAnswer(request, WebResult::ConnectionError);
    }
    server.Answer({.headers = {2000, {"X-Endless", ""}}});
    WebRequest endless("GET", server.Url());
    expectNoAnswer(endless, WebResult::DataError);

    WebRequest file("GET", "file:///etc/hostname");
    expectNoAnswer(file, WebResult::ConnectionError);
    WebRequest open("GET", server.Url());
    open.SetHttpsOnly();
    expectNoAnswer(open, WebResult::ConnectionError);
    EXPECT_EQ(server.Requests().size(), 4u);
}

TEST_F(WebRequestTest, UnpacksOnlyWhatIsDeclaredAsPacked)
{
    std::string text(100'000, 'a');
    auto packed = Compress(text, ZipFormat::Gzip);
    std::string bytes(packed.begin(), packed.end());

    server.Answer({.body = bytes, .headers = {{"content-encoding", "gzip"}}});
    auto declared = Get(server.Url());
    EXPECT_EQ(Text(*declared), text);
    EXPECT_EQ(declared->Headers()->begin()[1].first, "Content-Encoding");

    server.Answer({.body = bytes});
    EXPECT_EQ(Text(*Get(server.Url())), bytes);

    server.Answer({.body = "no gzip", .headers = {{"Content-Encoding", "gzip"}}});
    EXPECT_EQ(Text(*Get(server.Url())), "no gzip");

    Reply packedReply{.body = bytes, .headers = {{"Content-Encoding", "gzip"}}};
    server.Answer(packedReply);
    server.Answer(packedReply);
    WebRequest limited("GET", server.Url());
    limited.SetMaxBytes(99'999); // what counts is the unpacked size
    Finish(limited);
    EXPECT_EQ(limited.Result(), WebResult::DataError);
}

TEST_F(WebRequestTest, TakesAPictureThatPackingHasMadeLonger)
{
    std::string picture(100'000, ' ');
    std::ranges::generate(picture, std::mt19937());
    auto packed = Compress(picture, ZipFormat::Gzip);
    ASSERT_GT(packed.size(), picture.size());
    for (const std::string& body : {std::string(packed.begin(), packed.end()), picture, picture + "."}) {
        server.Answer({.body = body, .headers = {{"Content-Encoding", "gzip"}}});
        WebRequest request("GET", server.Url());
        request.SetMaxBytes(std::ssize(picture));
        Finish(request);
        EXPECT_EQ(request.Result(), body.ends_with('.') ? WebResult::DataError : WebResult::Success);
    }
}

TEST_F(WebRequestTest, AsksForPlainAnswersOnceAPackedOneWasDamaged)
{
    int told = 0;
    Tracked owner;
    Web::GZIP_FAILED.Add(&owner, [&] { ++told; });
    auto packed = Compress("text", ZipFormat::Gzip);
    Reply cutOff{.body = {packed.begin(), packed.end() - 9}, .headers = {{"Content-Encoding", "gzip"}}};
    server.Answer(cutOff);
    server.Answer({.body = "plain"});
    EXPECT_EQ(Text(*Get(server.Url())), "plain");
    server.Answer(cutOff); // a packed answer, though the request asked for a plain one
    EXPECT_EQ(Get(server.Url())->Result(), WebResult::DataError);

    EXPECT_EQ(told, 1);
    auto requests = server.Requests();
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_EQ(requests[0].headers.at("accept-encoding"), "gzip");
    EXPECT_FALSE(
        requests[1].headers.contains("accept-encoding") || requests[2].headers.contains("accept-encoding"));
}

// The server may have carried out the order before the connection broke, so it is not sent again.
TEST_F(WebRequestTest, NothingIsOrderedTwice)
{
    LocalSocket shop = LocalSocket::Bind(SOCK_STREAM);
    std::atomic<int> orders = 0;
    std::thread serving([&] {
        for (int answers = 1;; answers = 0) {
            LocalSocket client = shop.Accept();
            if (!client.IsOpen())
                return;
            for (LocalServer::Request order; LocalServer::Read(client, order) && ++orders && answers-- > 0;)
                client.Send("HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n");
        }
    });
    for (WebResult result : {WebResult::Success, WebResult::ConnectionError}) {
        WebRequest request("POST", fmt::format("http://127.0.0.1:{}/buy", shop.Port()));
        request.SetBody("dice");
        Finish(request);
        EXPECT_EQ(request.Result(), result);
    }
    shop.ShutDown();
    serving.join();
    EXPECT_EQ(orders, 2);
}

TEST_F(WebRequestTest, ManyAtOnceFindTheirWay)
{
    rlimit usual{};
    getrlimit(RLIMIT_NOFILE, &usual);
    // Some phones allow a program only 256 open files.
    rlimit few{.rlim_cur = 256, .rlim_max = usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &few);
    std::vector<std::unique_ptr<WebRequest>> requests;
    for (int i = 0; i < 400; ++i) {
        requests.push_back(std::make_unique<WebRequest>("GET", server.Url()));
        requests.back()->Start();
    }
    for (const auto& request : requests) {
        while (request->Result() == WebResult::InProgress)
            runtime.Step();
        EXPECT_EQ(request->Error(), "");
    }
    setrlimit(RLIMIT_NOFILE, &usual);
}

TEST_F(WebRequestTest, TheTimeLimitBeginsWithTheConnection)
{
    LocalServer busy([](const LocalServer::Request& request) {
        return Reply{.fault = request.path == "/slow" ? Reply::KeepsSilent : Reply::None};
    });
    std::vector<std::unique_ptr<WebRequest>> slow;
    for (int i = 0; i < 16; ++i) { // as many connections lead to one host
        slow.push_back(std::make_unique<WebRequest>("GET", busy.Url("/slow")));
        slow.back()->SetTimeout(2);
        slow.back()->Start();
    }
    WebRequest quick("GET", busy.Url());
    quick.SetTimeout(1);
    Finish(quick);
    EXPECT_EQ(quick.Result(), WebResult::Success);
}

TEST_F(WebRequestTest, DroppedRequestIsSilent)
{
    int calls = 0;
    Tracked owner;
    auto count = [&](WebRequest& request) { request.COMPLETED.Add(&owner, [&] { ++calls; }); };

    LocalServer silent([](const LocalServer::Request&) { return Reply{.fault = Reply::KeepsSilent}; });
    auto dropped = std::make_unique<WebRequest>("GET", silent.Url());
    count(*dropped);
    dropped->Start();
    dropped.reset();

    auto selfish = std::make_unique<WebRequest>("GET", server.Url());
    count(*selfish);
    selfish->COMPLETED.Add(&owner, [&] { selfish.reset(); });
    selfish->Start();
    while (selfish)
        runtime.Step();
    EXPECT_EQ(calls, 1);
}

TEST_F(WebRequestTest, FakeAnswersOneFrameLater)
{
    Web::Fake([](const WebQuery& query) { return WebAnswer::Of(200, query.method + " " + query.url); });
    WebRequest request("PUT", "https://anywhere.test/");
    bool isHeard = false;
    Spawn([&]() -> Task<void> {
        co_await request;
        isHeard = true;
    });
    request.Start();
    EXPECT_FALSE(isHeard);
    runtime.Step();
    EXPECT_TRUE(isHeard);
    EXPECT_EQ(Text(request), "PUT https://anywhere.test/");
    EXPECT_THROW(request.Start(), std::logic_error) << "its old answer would pass for a new one";

    Web::Fake([](const WebQuery&) -> WebAnswer { throw std::runtime_error("unexpected"); });
    WebRequest other("GET", "https://anywhere.test/");
    other.Start();
    runtime.Step();
    EXPECT_EQ(other.Error(), "unexpected");
}

TEST_F(WebRequestTest, LoadsPicturesAlsoFromFiles)
{
    std::string file = root.path + "/picture.png";
    Files::Write(file, Texture(3, 2).EncodePng());
    TextureRequest picture("file://" + file);
    Finish(picture);
    ASSERT_TRUE(picture.GetTexture());
    EXPECT_EQ(picture.GetTexture()->Width(), 3);
    EXPECT_EQ(Text(picture), Files::Read(file));

    server.Answer({.body = "no picture"});
    TextureRequest other(server.Url());
    Finish(other);
    EXPECT_EQ(other.Result(), WebResult::DataError);
}

TEST(UrlTest, TakesOnlyHostsThatAreWrittenOut)
{
    EXPECT_EQ(Url::Parse("HTTPS://Example.com")->host, "example.com");
    for (const char* text :
        {"https://", "https:/a.b/", "https:///a.b/", "a:///%33/", "https://%61.b/", "https://u@a.b/"})
        EXPECT_FALSE(Url::Parse(text)) << text;
}

TEST(UrlTest, FollowsRedirectsButNotOutOfHttps)
{
    std::string from = "https://a.b/one/two?x=1";
    EXPECT_EQ(FollowRedirect(from, "https://c.d/e"), "https://c.d/e");
    EXPECT_EQ(FollowRedirect(from, "//c.d/e"), "https://c.d/e");
    EXPECT_EQ(FollowRedirect(from, "/three"), "https://a.b/three");
    EXPECT_EQ(FollowRedirect(from, "three?y=2"), "https://a.b/one/three?y=2");
    EXPECT_EQ(FollowRedirect("http://a.b", "https://c.d/"), "https://c.d/");
    for (const char* refused : {"http://a.b/", "file:///etc/hostname", "https://u:p@a.b/", "https://", ""})
        EXPECT_EQ(FollowRedirect(from, refused), std::nullopt) << refused;
}

TEST(UrlTest, EscapesWhatIsNoLetter)
{
    std::string text = "ab c&ä";
    EXPECT_EQ(EscapeUrlData(text), "ab%20c%26%C3%A4");
    EXPECT_EQ(EscapeUrlData(std::string_view(text).substr(0, 0)), "");
    std::vector<char> unended{'x'};
    EXPECT_EQ(EscapeUrlData(std::string_view(unended.data(), 0)), "");
}

TEST(WebHeadersTest, NothingIsSmuggledIn)
{
    WebHeaders headers;
    for (auto [name, value] : {std::pair("A", "b\r\nC: d"), {"A: b\nC", "d"}, {"", "b"}, {"A:", "b"}})
        EXPECT_THROW(headers.Set(name, value), std::invalid_argument);
}

}
