#include "server/ServerTest.h"

#include "framework/log/Log.h"

using namespace Game;

using RpcTest = ServerTest;

TEST_F(RpcTest, TriesAgainAndFollowsRedirects)
{
    auto lost = WebAnswer::Failed(WebResult::ConnectionError, "no luck");
    auto moved = [](int64_t status, std::string name, std::string target) {
        return WebAnswer::Of(status, {}, {{name, target}});
    };
    auto custom = WebAnswer::Of(230, R"({"redirectUrl":"https://c/"})");
    auto fine = WebAnswer::Of(200, "{}");
    struct Case {
        int32_t retryLimit;
        std::string url;
        std::vector<WebAnswer> answers;
        std::string visited;
        int64_t status;
    };
    for (const Case& test : std::initializer_list<Case>{{0, "https://a/", {lost}, "https://a/ ", 0},
             {2, "https://a/", {lost, lost, fine}, "https://a/ https://a/ https://a/ ", 200},
             {1, "https://a/", {lost, lost}, "https://a/ https://a/ ", 0},
             {5, "https://a/", {WebAnswer::Of(500)}, "https://a/ ", 500},
             {0, "https://a/", {moved(302, "Location", "https://b/")}, "https://a/ ", 302},
             {1, "https://a/", {moved(302, "Location", "https://b/,https://c/"), fine},
                 "https://a/ https://b/ ", 200},
             {1, "https://a/", {moved(200, "X-Redirect-To", "https://b/"), fine}, "https://a/ https://b/ ",
                 200},
             {1, "https://a/b", {moved(302, "Location", "/c"), fine}, "https://a/b https://a/c ", 200},
             {3, "https://a/", {moved(302, "Location", "http://b/")}, "https://a/ ", 302},
             {1, "http://a/", {moved(302, "Location", "http://b/"), fine}, "http://a/ http://b/ ", 200},
             {1, "https://a/Settings/", {custom, fine}, "https://a/Settings/ https://c/ ", 200},
             {1, "https://a/", {custom}, "https://a/ ", 230}}) {
        std::string visited;
        answer = [&, next = size_t(0)](const WebQuery& query) mutable {
            visited += query.url + " ";
            return test.answers.at(next++);
        };
        RpcHttpClient client;
        client.RetryLimit = test.retryLimit;
        EXPECT_EQ(Finish(client.SendAsync({.url = test.url}, {})).status, test.status) << visited;
        EXPECT_EQ(visited, test.visited);
    }
}

TEST_F(RpcTest, ARedirectNeverGetsThePlayersToken)
{
    answer = [this](const WebQuery&) {
        return requests.size() == 1 ? WebAnswer::Of(302, {}, {{"Location", "https://b/"}})
                                    : WebAnswer::Failed(WebResult::ConnectionError, "no luck");
    };
    RpcHttpClient client;
    client.RetryLimit = 2;
    WebQuery query{.method = "POST", .url = "https://a/", .headers = {{"Authorization", "Bearer token"}}};
    query.body = {'{', '}'};
    Finish(client.SendAsync(query, {}));

    ASSERT_EQ(requests.size(), 3);
    for (const WebQuery& request : std::span(requests).subspan(1)) {
        EXPECT_EQ(request.method + request.url, "POSThttps://b/");
        EXPECT_EQ(request.headers.Find("Authorization"), nullptr);
        EXPECT_EQ(*request.headers.Find("Content-Type"), "application/json");
        EXPECT_EQ(request.body, query.body);
    }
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
            {WebAnswer::Of(400, refusal), RpcNetworkState::Ok, true, "poor"},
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

        EXPECT_EQ(errors.size(), test.state != RpcNetworkState::Ok); // once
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
    EXPECT_THAT(line, testing::HasSubstr("OfferJwt"));
    EXPECT_THAT(line, testing::Not(testing::HasSubstr("secret")));
}
