/*
 * Checks the service clients from both ends: what they send, against a real local server, and what
 * they make of an answer, against a transport that replies from memory. In ServiceClientTest a
 * call gives a task, Finish() steps the runtime until it is done, and Last() then shows the
 * request as the server got it. In AnswerTest a test sets transport.answer first and then makes
 * the call, whose result can be read without stepping. Both fixtures pass their requests through
 * Hooks, which adds the authorization header and keeps a masked log.
 */
#include "base/SharedEvent.h"
#include "base/WithoutSecrets.h"
#include "clients/ProxyWrapper.h"
#include "clients/board/BoardApi.h"
#include "clients/city/CityApi.h"
#include "clients/profile/ProfileApi.h"
#include "engine/Runtime.h"
#include "engine/net/LocalServer.h"
#include "engine/platform/TemporaryRoot.h"

#include <gmock/gmock.h>

using namespace Shared;
using Engine::LocalServer;
using Engine::WebAnswer;
using Engine::WebQuery;
using testing::HasSubstr;

struct Hooks : Tracked, IHttpHandler {
    void PrepareRequest(WebQuery& request) override { request.headers.Set("Authorization", "Bearer token"); }
    void ProcessResponse(const WebQuery& request, const WebAnswer& response) override
    {
        // Keeps the body of the request, not of the response, so the log tells what was sent after
        // masking.
        log += fmt::format("{}\n", WithoutSecrets(request.body));
    }

    std::string log;
};

constexpr std::string_view ticket = R"({"OpponentId":7, "expiresAt":"2030-01-02T03:04:05.0600Z","new":1.50})";

static LocalServer::Reply AnswerOf(const LocalServer::Request& request)
{
    // The path includes the query, so a prefix is compared here. The exact comparison below holds
    // only for a call without parameters.
    if (request.path.starts_with("/api/v1/Settings/tarvo."))
        return {.body = R"({"settings":{"items":[]},"hash":"new"})"};
    // Doubled braces are literal ones for fmt. The single pair takes the ticket, which thus goes
    // into the answer unchanged.
    if (request.path == "/api/v1/Match/shut/down/reserve/random")
        return {.body = fmt::format(
                    R"({{"Reservation":{{"OpponentId":7}},"Payload":{},"Signature":"q+8="}})", ticket)};
    return {.body = "{}"};
}

// The clients against a real server on this machine.
struct ServiceClientTest : testing::Test {
    // Steps the runtime by hand until the task ends, then hands on its result or throws its
    // exception. There is no limit: a task that never ends hangs the test.
    template <class T> T Finish(Task<T> task)
    {
        while (!task.IsDone())
            runtime.Step();
        return task.Result();
    }

    // Copies the server's list into a member, so that the returned reference outlives the call. It
    // holds until the next Last(), and at least one request must have arrived.
    const LocalServer::Request& Last()
    {
        requests = server.Requests();
        return requests.back();
    }

    // Members are built from top to bottom and end in reverse. The runtime needs the root's path,
    // and access takes the addresses of transport and hooks, so these must stand above it.
    Engine::TemporaryRoot root;
    Engine::Runtime runtime{{.root = root.path}};
    LocalServer server{&AnswerOf};
    std::vector<LocalServer::Request> requests;
    Hooks hooks;
    DotNetHttpClient transport;
    ServiceAccess access{server.Url("//"), &transport, &hooks};
    Board::BoardApi board{access};
    City::CityApi city{access};
    Profile::ProfileApi profile{access};
};

TEST_F(ServiceClientTest, AsksWithTheRightAddress)
{
    // Generic, because each call returns a task of its own type. The task is moved, as Finish()
    // takes it by value.
    auto expectPath = [this](auto task, std::string_view path) {
        Finish(std::move(task));
        EXPECT_EQ(Last().path, path);
        EXPECT_EQ(Last().method, "GET");
        EXPECT_EQ(Last().body, "");
        EXPECT_EQ(Last().headers.at("accept"), "text/plain");
        EXPECT_EQ(Last().headers.at("authorization"), "Bearer token");
    };
    expectPath(profile.V1.Game.StateAsync(), "/api/v1/Game/state");
    // An absent optional leaves out its parameter altogether, while a number keeps its sign.
    expectPath(city.V1.Game.StateAsync(std::nullopt), "/api/v1/Game/state");
    expectPath(city.V1.Game.StateAsync(-42), "/api/v1/Game/state?userId=-42");
    expectPath(board.V1.Match.ShutDownFriendsAsync(5), "/api/v1/Match/shut/down/friends?limit=5");
    expectPath(board.V1.Game.DiceStatsAsync({}), "/api/v1/Game/dice/stats");
    // A list becomes one pair for each value under the same name. The empty list above gives no
    // query at all.
    expectPath(board.V1.Game.DiceStatsAsync({1, 7}),
        "/api/v1/Game/dice/stats?requestedPeriods=1&requestedPeriods=7");
    expectPath(board.V1.Settings.SummaryInfoAsync(nullptr, std::nullopt), "/api/v1/Settings/summary/info");
    // An empty string is still sent, as "hash=", whereas the null one above drops the parameter.
    expectPath(board.V1.Settings.SummaryDataAsync("", true),
        "/api/v1/Settings/summary/data?hash=&customRedirect=true");
    // Characters with a meaning in an address are escaped: + becomes %2B, / becomes %2F, the space
    // %20, and ü its two UTF-8 bytes, C3 and BC.
    expectPath(city.V1.Settings.TarvoCityVisualsAsync("ab+c/ ü"),
        "/api/v1/Settings/tarvo.city.visuals?hash=ab%2Bc%2F%20%C3%BC");
    expectPath(profile.V1.Settings.TarvoProfileGiftsAsync(nullptr), "/api/v1/Settings/tarvo.profile.gifts");
}

TEST_F(ServiceClientTest, SendsSignedTicketsAsTheyCame)
{
    auto reserved = Finish(board.V1.Match.ShutDownReserveRandomAsync({}));
    EXPECT_EQ(reserved.Reservation->OpponentId, 7);
    EXPECT_EQ(reserved.Payload->ExpiresAt.Year(), 2030);

    // Sends back the payload just received. Fields left unset here still appear in the body below,
    // as null and false.
    Finish(city.V1.Game.AttackAsync(
        {.Payload = reserved.Payload, .Signature = reserved.Signature, .ItemKey = "house"}));
    EXPECT_EQ(Last().method, "POST");
    EXPECT_EQ(Last().path, "/api/v1/Game/attack");
    EXPECT_EQ(Last().headers.at("accept"), "text/plain");
    EXPECT_EQ(Last().headers.at("content-type"), "application/json");
    EXPECT_EQ(Last().body,
        fmt::format(
            R"({{"DeveloperPayload":null,"Payload":{},"Signature":"q+8=","ItemKey":"house","BonusOn":false}})",
            ticket));

    // The quote inside the value is written as \" in the body. Masking has to go past it to the
    // real end, or sign" would be left behind the stars.
    Finish(profile.V1.Purchase.TakeSignedAsync({.OfferJwt = "head.body\"sign"}));
    EXPECT_THAT(hooks.log, HasSubstr(R"("Signature":"***","ItemKey":"house")"));
    EXPECT_THAT(hooks.log, HasSubstr(R"("OfferJwt":"***"})"));
}

TEST_F(ServiceClientTest, PassesOnThatNobodyAnswers)
{
    // No server is expected on this port, so connecting fails. The client is built after the
    // change and later gets a working address through its own BaseUrl().
    access.BaseUrl = "http://127.0.0.1:1";
    Board::GameV1Client lost(access);
    EXPECT_THROW(Finish(lost.StateAsync()), std::runtime_error);
    lost.BaseUrl() = server.Url();
    EXPECT_NO_THROW(Finish(lost.StateAsync()));

    // Here the call is made first and cancelled before Finish() steps the runtime. The next test
    // cancels before the call.
    CancelSource cancel;
    auto task = board.V1.Game.StateAsync(cancel.GetToken());
    cancel.Cancel();
    EXPECT_THROW(Finish(std::move(task)), Cancelled);
}

TEST_F(ServiceClientTest, SendsNoCallThatIsCancelledAlready)
{
    CancelSource cancel;
    cancel.Cancel();
    // Each of the 200 calls must leave no trace: a single one that got through would raise the
    // count of 1 expected below.
    for (int i = 0; i < 200; ++i)
        EXPECT_THROW(Finish(board.V1.Game.StateAsync(cancel.GetToken())), Cancelled);
    Finish(board.V1.Game.StateAsync());
    EXPECT_EQ(server.Requests().size(), 1u);
}

// Answers at once, without a network.
struct FakeHttpClient : Tracked, IHttpClient {
    // Completes without suspending and hands out a copy of the answer, so one answer serves any
    // number of calls until a test replaces it.
    Task<WebAnswer> SendAsync(ServiceQuery, CancelToken) override { co_return answer; }

    WebAnswer answer;
};

struct AnswerTest : testing::Test {
    Engine::TemporaryRoot root;
    Engine::Runtime runtime{{.manual = true, .root = root.path}};
    Hooks hooks;
    FakeHttpClient transport;
    ServiceAccess access{"http://service", &transport, &hooks};
};

TEST_F(AnswerTest, RefusesWhatIsNoRecord)
{
    // No body and an empty body are different cases: the first is shown as "(null)" in the
    // message, the second as nothing.
    struct Case {
        int32_t status;
        std::optional<std::string> body;
        std::string message;
    };
    std::string unread = "Could not deserialize the response body stream as "
                         "Shared.SettingsResponse<Shared.City.CommonScopeDto>.\n\nStatus: 200\nResponse: \n";
    std::string nothing = "Response was null which was not expected.\n\nStatus: 200\nResponse: \n";
    auto refused = [](int status, std::string_view body) {
        return fmt::format("The HTTP status code of the response was not expected ({0}).\n\nStatus: {0}\n"
                           "Response: \n{1}",
            status, body);
    };
    // The text " null " counts as a null answer despite its spaces. An object whose settings are
    // null is valid JSON, yet it counts as unreadable. In the refused 500 the signature is masked
    // and the rest stays.
    City::SettingsV1Client settings(access);
    for (const Case& test :
        std::initializer_list<Case>{{304, {}, refused(304, "(null)")}, {204, "", refused(204, "")},
            {500, R"({"signature":"s3","why":1})", refused(500, R"({"signature":"***","why":1})")},
            {200, {}, nothing}, {200, "", nothing}, {200, " null ", nothing}, {200, "<html>", unread},
            {200, R"({"settings":null,"hash":"new"})", unread}}) {
        transport.answer =
            test.body ? WebAnswer::Of(test.status, *test.body) : WebAnswer{.status = test.status};
        // FAIL() leaves the whole test, so the cases after it are not tried.
        try {
            settings.TarvoCityCommonAsync("old").Result();
            FAIL() << test.message;
        } catch (const ApiException& exception) {
            EXPECT_EQ(exception.what(), test.message);
            EXPECT_EQ(exception.StatusCode(), test.status);
            // An exception is nested only where reading the body failed, since then there is a
            // cause to pass on.
            EXPECT_EQ(exception.nested_ptr() != nullptr, test.message == unread);
        }
    }
}

TEST_F(AnswerTest, AScopeMayLackItsContent)
{
    // A missing "settings" is accepted, while an explicit null is refused in the test above.
    transport.answer = WebAnswer::Of(200, R"({"hash":"9"})");
    EXPECT_EQ(City::SettingsV1Client(access).TarvoCityCommonAsync("old").Result().Hash, "9");
}

TEST_F(AnswerTest, TurnsRefusalsIntoValues)
{
    ExpectError("HTTP Response");
    auto getState = [](City::GameV1Client& game) { return game.StateAsync(std::nullopt); };
    ProxyWrapper<City::GameV1Client> wrapper(access);
    transport.answer = WebAnswer::Of(200, R"({"cityIndex":3})");
    int32_t seen = 0;
    // The record reaches both the callback and the result.
    auto state =
        wrapper.CallAsync(getState, [&](const City::StateResponse& state) { seen = state.CityIndex; });
    EXPECT_TRUE(state.Result());
    EXPECT_EQ(state.Result().Body().CityIndex, 3);
    EXPECT_EQ(seen, 3);

    transport.answer = WebAnswer::Of(403);
    // The refusal is not thrown but lies in the result, which then counts as false. Asking it for
    // a body throws.
    auto refused = wrapper.CallAsync(getState);
    EXPECT_FALSE(refused.Result());
    EXPECT_EQ(refused.Result().Exception()->StatusCode(), 403);
    EXPECT_THROW(refused.Result().Body(), std::bad_optional_access);

    std::string log;
    // CallAndForget() is used without a result, so its failures are read from the console's lines.
    Console::Lines().Add(&hooks, [&](std::string_view text, std::string_view, LineKind) { log += text; });
    wrapper.CallAndForget(getState);
    EXPECT_THAT(log, HasSubstr("not expected (403)"));
    transport.answer = WebAnswer::Of(200, R"({"cityIndex":"three"})");
    wrapper.CallAndForget(getState);
    EXPECT_THAT(log, HasSubstr("after CityIndex: ")); // names the field that can't be read
}

TEST_F(AnswerTest, ShowsWhatCannotBeRead)
{
    City::SettingsV1Client settings(access);
    // With this set the body is read as a string first. The exception can then give it back, and
    // its message says "string" where the other way says "stream".
    settings.ReadResponseAsString = true;
    transport.answer = WebAnswer::Of(200, "<html>");
    try {
        settings.TarvoCityCommonAsync("old").Result();
        FAIL();
    } catch (const ApiException& exception) {
        EXPECT_THAT(exception.what(), HasSubstr("response body string as"));
        EXPECT_EQ(exception.Response(), "<html>");
    }
}

TEST(ApiResultException, BringsTheRecordOfARefusal)
{
    try {
        // The type of the last argument decides the template's type. Catching by reference to the
        // base keeps the whole object, so the cast can find the record's type again.
        throw ApiResultException("No such city", 404, "{}", {}, City::StateResponse{});
    } catch (const ApiException& exception) {
        EXPECT_EQ(exception.StatusCode(), 404);
        EXPECT_TRUE(dynamic_cast<const ApiResultException<City::StateResponse>*>(&exception));
    }
}
