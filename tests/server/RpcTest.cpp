/*
 * Plays scripted answers to the connection with the services and checks what comes of them:
 * repeats, redirects, order, tokens, errors and the log. Some tests set limits on a bare client
 * and go through Send, others use the rpc of ServerTest. Either way a request is recorded first
 * and then answered by the function the test has put in place, so an answer can depend on what was
 * sent before. A failed answer is reported at once, but shows to the player when the game gives
 * up.
 */
#include "server/ServerTest.h"

#include "base/WhenAll.h"
#include "engine/platform/App.h"
#include "framework/log/Log.h"
#include "sdk/TestAccount.h"
#include "sdk/gameservices/GameServicesTest.h"
#include "server/BoardServer.h"

using namespace Game;

namespace {

struct RpcTest : ServerTest {
    Secret token = "token";
    RpcHttpClient client{[this] { return token; }};

    WebAnswer Send(WebQuery query)
    {
        return Finish(client.Send(std::move(query), {}, [] { return Task<>(); }));
    }
};

}

TEST_F(RpcTest, TriesAgainAndFollowsRedirects)
{
    auto lost = WebAnswer::Failed(WebResult::ConnectionError, "no luck");
    auto moved = [](int64_t status, std::string name, std::string target) {
        return WebAnswer::Of(status, {}, {{name, target}});
    };
    auto custom = WebAnswer::Of(230, R"({"redirectUrl":"https://c/"})");
    auto fine = WebAnswer::Of(200, "{}");
    struct Case {
        // How many requests may follow the first one. While redirectLimit is 0, redirects are paid
        // from it as well, so three hops need a limit of 3.
        int32_t retryLimit;
        std::string url;
        std::vector<WebAnswer> answers;
        std::string visited;
        int64_t status;
        // A budget of its own for redirects by Location: with 1 here and a retryLimit of 1, a hop
        // and a repeat both fit, which makes three requests. X-Redirect-To doesn't draw on it, so
        // with a retryLimit of 0 that answer is returned as it is.
        int32_t redirectLimit = 0;
    };
    // Lost answers, 500 and 503 are repeated, while 404 is final. Of two targets in one Location
    // the first counts, and a path alone stays on the same host. A step from https down to http is
    // refused even with requests left. A 230 redirects by its body under a Settings path, but is
    // an ordinary answer elsewhere. Once the limit is used up, the last answer goes back to the
    // caller, even if it is a 302.
    for (const Case& test : std::initializer_list<Case>{{0, "https://a/", {lost}, "https://a/ ", 0},
             {2, "https://a/", {lost, lost, fine}, "https://a/ https://a/ https://a/ ", 200},
             {1, "https://a/", {lost, lost}, "https://a/ https://a/ ", 0},
             {5, "https://a/", {WebAnswer::Of(500), WebAnswer::Of(503), fine},
                 "https://a/ https://a/ https://a/ ", 200},
             {5, "https://a/", {WebAnswer::Of(404)}, "https://a/ ", 404},
             {0, "https://a/", {moved(302, "Location", "https://b/")}, "https://a/ ", 302},
             {1, "https://a/", {moved(302, "Location", "https://b/,https://c/"), fine},
                 "https://a/ https://b/ ", 200},
             {1, "https://a/", {moved(200, "X-Redirect-To", "https://b/"), fine}, "https://a/ https://b/ ",
                 200},
             {3, "https://a/",
                 {moved(301, "Location", "https://b/"), moved(307, "Location", "https://c/"),
                     moved(308, "Location", "https://d/"), fine},
                 "https://a/ https://b/ https://c/ https://d/ ", 200},
             {1, "https://a/b", {moved(302, "Location", "/c"), fine}, "https://a/b https://a/c ", 200},
             {3, "https://a/", {moved(302, "Location", "http://b/")}, "https://a/ ", 302},
             {1, "http://a/", {moved(302, "Location", "http://b/"), fine}, "http://a/ http://b/ ", 200},
             {1, "https://a/Settings/", {custom, fine}, "https://a/Settings/ https://c/ ", 200},
             {1, "https://a/", {custom}, "https://a/ ", 230},
             {0, "https://a/", {moved(302, "Location", "https://b/"), moved(302, "Location", "https://c/")},
                 "https://a/ https://b/ ", 302, 1},
             {1, "https://a/", {moved(302, "Location", "https://b/"), lost, fine},
                 "https://a/ https://b/ https://b/ ", 200, 1},
             {0, "https://a/", {moved(200, "X-Redirect-To", "https://b/")}, "https://a/ ", 200, 1}}) {
        std::string visited;
        answer = [&, next = size_t(0)](const WebQuery& query) mutable {
            visited += query.url + " ";
            // Throws if the client sends more requests than the case has answers, instead of
            // reading past the list.
            return test.answers.at(next++);
        };
        client.RetryLimit = test.retryLimit;
        client.RedirectLimit = test.redirectLimit;
        EXPECT_EQ(Send({.url = test.url}).status, test.status) << visited;
        EXPECT_EQ(visited, test.visited);
    }
}

TEST_F(RpcTest, ARedirectGetsAllButThePlayersToken)
{
    answer = [this](const WebQuery&) {
        // The current request is already recorded, so a size of 1 means the first one.
        return requests.size() == 1 ? WebAnswer::Of(302, {}, {{"Location", "https://b/"}})
                                    : WebAnswer::Failed(WebResult::ConnectionError, "no luck");
    };
    // Pays for the redirect and for one repeat after the lost answer, which makes three requests.
    client.RetryLimit = 2;
    WebQuery query{.method = "POST", .url = "https://a/", .headers = {{"CorrelationId", "5"}}};
    query.body = {'{', '}'};
    Send(query);

    ASSERT_EQ(requests.size(), 3);
    EXPECT_EQ(*requests[0].headers.Find("Authorization"), "Bearer token");
    // The repeat stays with the new host instead of starting over at the first, and it still
    // leaves out the token.
    for (const WebQuery& request : std::span(requests).subspan(1)) {
        EXPECT_EQ(request.method + request.url, "POSThttps://b/");
        EXPECT_EQ(request.headers.Find("Authorization"), nullptr);
        EXPECT_EQ(
            *request.headers.Find("CorrelationId"), "5"); // else a lost answer would make it count twice
        EXPECT_EQ(request.body, query.body);
    }
}

TEST_F(RpcTest, EachRequestWaitsForTheChangesBeforeIt)
{
    rpc->Connect({.RetryLimit = 1}, "token");
    answer = [this](const WebQuery& query) {
        // The request being answered is in the list already, so a count of 1 means the first
        // throw. That one fails, and the RetryLimit of 1 lets it go out again.
        bool isLost = query.url == "throw" && std::ranges::count(requests, "throw", &WebQuery::url) == 1;
        return WebAnswer::Of(isLost ? 500 : 200, "{}");
    };
    std::vector<Task<WebAnswer>> calls;
    using enum RequestKind;
    for (auto [name, kind] :
        std::initializer_list<std::pair<const char*, RequestKind>>{{"friends", Question}, {"dice", Question},
            {"throw", Vital}, {"bet", Wish}, {"dice", Question}, {"van", Vital}, {"segment", Notice}})
        calls.push_back(rpc->Access("").HttpClient->SendAsync({{.url = name}, kind}, {}));
    Finish(WhenAll(calls));
    std::string sent;
    for (const WebQuery& request : requests)
        sent += request.url + " ";
    // While throw has no good answer, bet, dice and van stay back, but segment, a Notice,
    // overtakes them. The repeat of throw still goes before bet, so the changes arrive in the
    // order they were made.
    EXPECT_EQ(sent, "friends dice throw segment throw bet dice van ");
}

TEST_F(RpcTest, TakesOverANewTokenOfTheSamePlayerOnly)
{
    auto account = std::make_shared<TestAccount>();
    account->UserId = 5;
    context.Install<IZandorraIdService>(account);
    context.Install<INtpTimer>(std::make_shared<TestTimer>());
    context.Install<BoardServer>();
    context.Initialize();
    rpc->Connect({.RetryLimit = 1}, account->GameToken);

    std::string tokens;
    answer = [&](const WebQuery& query) {
        std::string sent = *query.headers.Find("Authorization");
        tokens += sent + ", ";
        // The first request finds the old token in the account, puts the new one there and gets a
        // 401. The client then repeats it with the new token, which gets a 200.
        if (std::exchange(account->GameToken, "new") == "new")
            return WebAnswer::Of(200, "{}");
        return WebAnswer::Of(401); // the old one is over, and the kit has found that out, too
    };
    EXPECT_TRUE(Finish(context.Get<BoardServer>()->MultiplierSet(2, {})));
    // Now another player is signed in, whose token must not be used for the connected one. The
    // request goes out with the token known so far, gets a 401 and isn't repeated.
    account->UserId = 6;
    account->GameToken = "other";
    Finish(context.Get<BoardServer>()->MultiplierSet(3, {}));
    EXPECT_EQ(tokens, "Bearer game token, Bearer new, Bearer new, ");
}

TEST_F(RpcTest, EachReleaseStageHasItsOwnServices)
{
    std::string boards;
    for (ReleaseStage stage : {ReleaseStage::Develop, ReleaseStage::Stage, ReleaseStage::Production}) {
        App::Build().stage = stage;
        boards += rpc->Hosts().Board + " ";
    }
    EXPECT_EQ(boards, "https://board.develop.invalid https://board.stage.invalid https://board.invalid ");
}

TEST_F(RpcTest, TellsWhatAnAnswerMeansForTheGame)
{
    std::string refusal = R"({"code":7,"alias":"poor","reason":"no dice"})";
    struct Case {
        WebAnswer answer;
        RpcNetworkState state;
        bool isFailure = true;
        std::string alias = {};
    };
    for (const Case& test :
        std::initializer_list<Case>{{WebAnswer::Of(200, "{}"), RpcNetworkState::Ok, false},
            {{.result = WebResult::Success, .status = 304}, RpcNetworkState::Ok, false},
            {WebAnswer::Of(400, refusal), RpcNetworkState::SyncError, true, "poor"},
            {WebAnswer::Of(400, "<html>"), RpcNetworkState::ServerNotReachable},
            {WebAnswer::Of(401), RpcNetworkState::Unauthorized},
            {WebAnswer::Of(500, refusal), RpcNetworkState::ServerNotReachable},
            {WebAnswer::Failed(WebResult::ConnectionError, "cut"), RpcNetworkState::NetworkNotReachable}}) {
        std::vector<RpcErrorData> failures;
        auto token =
            rpc->ON_ERROR.Add(&context, [&](const RpcErrorData& error) { failures.push_back(error); });
        errors.clear();
        rpc->Connect({}, "token");
        rpc->ProcessResponse({.url = "https://a/"}, test.answer);
        rpc->ProcessResponse({.url = "https://a/"}, test.answer);
        rpc->ON_ERROR.Remove(token);
        EXPECT_TRUE(errors.empty()); // no error shows before the game gives up
        // What shows is the state found in the answer, not the one handed in here: a 401 shows as
        // Unauthorized. The second call must not show it again.
        for (int32_t i = 0; i < 2 && test.isFailure; ++i)
            rpc->GiveUp(RpcNetworkState::SyncError);

        EXPECT_EQ(errors.size(), test.isFailure); // once
        EXPECT_EQ(errors.empty() ? RpcNetworkState::Ok : errors[0], test.state) << test.answer.status;
        ASSERT_EQ(failures.size(), test.isFailure ? 2 : 0) << test.answer.status; // every time
        if (test.isFailure)
            EXPECT_EQ(failures[0].ResponseErrorData.value_or(RpcResponseErrorData()).Alias, test.alias);
    }
}

TEST_F(RpcTest, KeepsSecretsOutOfTheLog)
{
    Log::SetLoggerDebugType(LoggerDebugType::SandboxThread);
    Log::Channels = {LogChannel::Net};
    Log::UpdateChannels();
    std::string body = R"({"OfferJwt":"secret"})";
    rpc->ProcessResponse(
        {.body = {body.begin(), body.end()}}, WebAnswer::Of(500, R"({"Signature":"secret"})"));

    std::string line = Log::Record(Log::CountLogs() - 1).Data;
    // Proves that the body was logged at all; without this, a line about something else would pass
    // the next check.
    EXPECT_THAT(line, testing::HasSubstr("OfferJwt"));
    EXPECT_THAT(line, testing::Not(testing::HasSubstr("secret")));
}
