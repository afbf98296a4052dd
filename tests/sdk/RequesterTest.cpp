/*
 * Sends requests to a local server and checks what Requester makes of the answers: the error type,
 * the status, the parsed record, the headers it passes on and what it writes to the log.
 */
#include "sdk/requests/Requester.h"

#include "engine/net/LocalServer.h"
#include "sdk/KitTest.h"

using namespace ZandorraSDK;
using enum ServerResponseErrorType;
using testing::HasSubstr;
using testing::Not;

namespace {

RECORD(Login, Record, (String) token, (int32_t) Number);

struct RequesterTest : KitTest {
    LocalServer server;
    // The address that paths are added to, the name shown in the log, and headers that go with the
    // requests.
    KitServer friends{server.Url("/v1/"), "FRIENDS", {{"Authorization", "Bearer secret"}}};
    Requester& requester = Get<Requester>();
};

}

TEST_F(RequesterTest, JudgesEveryAnswerTheSameWay)
{
    // An answer that can't be parsed loses its status, so 200 becomes 0. An error body counts as
    // InternalServerError if it brings a code such as 17; with code 0 it is a NetworkError like
    // any other. An empty body with status 200 is fine and leaves the record at its defaults.
    const struct {
        LocalServer::Reply reply;
        ServerResponseErrorType errorType;
        int64_t status;
        int32_t code = 0;
    } cases[] = {
        {{200, R"({"Number":5})"}, NoError, 200},
        {{200, std::string(200'000, ' ') + R"({"Number":5})"}, NoError, 200},
        {{200, ""}, NoError, 200},
        {{302}, NetworkError, 302},
        {{200, "<html>"}, ParseError, 0},
        {{200, std::string(9 << 20, ' ')}, ParseError, 0},
        {{500, R"({"code":17,"msg":"x"})"}, InternalServerError, 500, 17},
        {{500, R"({"code":0})"}, NetworkError, 500},
        {{502, ""}, NetworkError, 502},
        {{404, "<html>"}, NetworkError, 404},
        {{.fault = LocalServer::Reply::HangsUp}, NetworkError, 0},
    };
    for (const auto& [reply, errorType, status, code] : cases) {
        server.Answer(reply);
        auto answer = Finish(requester.Get<Login>(friends, "list"));
        EXPECT_EQ(answer.errorType, errorType) << reply.body;
        EXPECT_EQ(answer.httpStatusCode, status) << reply.body;
        EXPECT_EQ(answer.internalClientError.Code, code);
        EXPECT_EQ(answer.data.Number, reply.body.ends_with("5}") ? 5 : 0);
    }
    // One answer alone has over 200,000 characters.
    EXPECT_LT(Logged().size(), 50'000); // only the beginning of large answers
}

TEST_F(RequesterTest, TellsTheHeadersButNoSecret)
{
    std::string date;
    requester.HEADERS_RECEIVED.Add(
        &requester, [&](const std::string&, const WebHeaders& headers) { date = *headers.Find("Date"); });
    server.Answer({200, R"({"token":"hidden"})", {{"Date", "today"}}});

    auto answer = Finish(requester.Post<Login>(friends, "login", Login{.token = "password"}));
    EXPECT_EQ(answer.data.token, "hidden");
    EXPECT_EQ(date, "today");

    LocalServer::Request request = server.Requests().back();
    EXPECT_EQ(request.path, "/v1/login");
    EXPECT_EQ(request.headers.at("authorization"), "Bearer secret");
    EXPECT_EQ(request.headers.at("content-type"), "application/json");
    EXPECT_EQ(request.body, R"({"token":"password","Number":0})");

    EXPECT_THAT(Logged(), HasSubstr("[FRIENDS] url: " + server.Url("/v1/login")));
    // They come from the answer, the body of the request and its Authorization header, in this
    // order.
    for (const char* secret : {"hidden", "password", "secret"})
        EXPECT_THAT(Logged(), Not(HasSubstr(secret)));
}

TEST_F(RequesterTest, AsksNobodyWithoutAnAddress)
{
    auto answer = requester.Get<Login>({settings.Hosts().Friends, "FRIENDS"}, "list");
    // No frame has run, so the request has to fail right away.
    ASSERT_TRUE(answer.IsDone());
    EXPECT_EQ(answer.Result().errorType, NetworkError);
}
