/*
 * Drives a HubClient against a LocalHub that runs on its own thread, and compares what the client
 * reports with an expected list. The fixture turns each event and message into a line of text in
 * one shared list, so a test checks the order across all kinds of events. The client moves on when
 * a test steps the runtime, which is why the tests act on the hub, step until enough lines are
 * there and then compare. The functions in the options read fields of the fixture, so a test
 * changes the client's behaviour by setting those.
 */
#include "engine/net/HubClient.h"

#include "engine/Runtime.h"
#include "engine/net/LocalHub.h"
#include "engine/platform/TemporaryRoot.h"

#include <gmock/gmock.h>

namespace Engine {

using testing::ElementsAre;

struct HubClientTest : testing::Test {
    HubClientTest()
    {
        auto note = [&](auto& event, std::string name) {
            // The handler keeps its own copy of the name, as it is called long after the
            // constructor's variables are gone.
            event.Add(&owner, [this, name](const auto&...) { seen.push_back(name); });
        };
        note(client->CONNECTED, "connected");
        note(client->RECONNECTING, "reconnecting");
        note(client->RECONNECTED, "reconnected");
        note(client->CLOSED, "closed");
        client->FAILED.Add(
            &owner, [this](const std::string& reason) { seen.push_back("failed: " + reason); });
        client->MESSAGE.Add(&owner, [this](const HubMessage& message) { seen.push_back(ToJson(message)); });
    }

    HubOptions Options()
    {
        return {
            .address =
                [this] {
                    // Reads the address afresh at each attempt and numbers the token, so the
                    // header tells which attempt reached the hub: the first sends "Bearer 1".
                    return HubOptions::Address{
                        address, {{"Authorization", fmt::format("Bearer {}", ++attempts)}}};
                },
            .encode = [](const HubMessage& message) { return ToJson(message) + "\x1E"; },
            .decode = [](std::string_view text) { return FromJson<HubMessage>(text); },
            .retryDelay =
                [this](int32_t failures) {
                    onLoss();
                    // With maxFailures at 3, failures of 1 and 2 give a retry without delay, and 3
                    // gives no value, which ends the attempts.
                    return failures < maxFailures ? std::optional(0.) : std::nullopt;
                },
        };
    }

    void StepUntil(const std::function<bool()>& condition)
    {
        while (!condition())
            runtime.Step();
    }
    void WaitForEvents(size_t count)
    {
        StepUntil([&] { return seen.size() >= count; });
    }

    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path}};
    LocalHub hub;
    std::string address = hub.Url("/hub?token=secret");
    int attempts = 0;
    int maxFailures = 3;
    std::function<void()> onLoss = [] {};
    std::vector<std::string> seen;
    Tracked owner;
    // Comes last because Options refers to the fields above; it is also destroyed first, while
    // they still exist.
    std::unique_ptr<HubClient> client = std::make_unique<HubClient>(Options());
};

TEST_F(HubClientTest, TalksInBothDirections)
{
    ExpectError("a hub message is left out");
    // Both records travel in one frame: the first answers the greeting, the second is already a
    // message and must not get lost with it.
    hub.SetWelcome("{}\x1E{\"type\":6}\x1E"); // a message may follow at once
    client->Start();
    WaitForEvents(2);
    EXPECT_EQ(client->State(), HubState::Connected);
    EXPECT_EQ(hub.Clients()[0].path, "/hub?token=secret");
    EXPECT_EQ(hub.Clients()[0].headers.at("authorization"), "Bearer 1");

    for (int i = 0; i < 3; ++i)
        client->Send("Confirm", {Json::Of(i)});
    StepUntil([&] { return hub.Heard().size() >= 3; });
    EXPECT_THAT(hub.Heard(), ElementsAre("{\"type\":1,\"target\":\"Confirm\",\"arguments\":[0]}\x1E",
                                 "{\"type\":1,\"target\":\"Confirm\",\"arguments\":[1]}\x1E",
                                 "{\"type\":1,\"target\":\"Confirm\",\"arguments\":[2]}\x1E"));

    std::string invocation = R"({"type":1,"target":"Update","arguments":[[{"id":"1"}],null]})";
    // Two records in one frame again. The first cannot be decoded and is dropped, and the second
    // must still arrive over the same connection.
    hub.Say("rubbish\x1E" + invocation + "\x1E");
    WaitForEvents(3);
    EXPECT_THAT(seen, ElementsAre("connected", "{\"type\":6}", invocation));
}

TEST_F(HubClientTest, ComesBackAfterALostConnection)
{
    client->Start();
    WaitForEvents(1);
    hub.HangUp();
    WaitForEvents(3);
    EXPECT_THAT(seen, ElementsAre("connected", "reconnecting", "reconnected"));
    EXPECT_EQ(hub.Clients()[1].headers.at("authorization"), "Bearer 2");
}

TEST_F(HubClientTest, SurvivesWhatTheAskedFunctionsDo)
{
    Task<void> sending;
    // Runs inside retryDelay, when the connection has just been lost. The message sent there has
    // to fail, and the exception has to end the client with its text as the reason.
    onLoss = [&] {
        sending = client->Send("Confirm", {});
        throw std::runtime_error("no idea");
    };
    client->Start();
    WaitForEvents(1);
    hub.HangUp();
    WaitForEvents(2);
    EXPECT_THROW(sending.Result(), WebSocketError);
    EXPECT_THAT(seen, ElementsAre("connected", "failed: no idea"));
    EXPECT_EQ(client->State(), HubState::Closed);
}

TEST_F(HubClientTest, TriesAgainWhenTheServerStaysSilent)
{
    // The hub drops this flag as it ignores the first client's greeting, so the second attempt is
    // answered as usual.
    hub.TurnDeaf();
    client->Start();
    // No answer will come to end the wait, so each step is given 1 here, unlike in StepUntil.
    while (seen.empty())
        runtime.Step(1);
    WaitForEvents(2);
    EXPECT_THAT(seen, ElementsAre("reconnecting", "reconnected"));
}

TEST_F(HubClientTest, TellsASenderOfTheLostConnection)
{
    client->Start();
    WaitForEvents(1);
    hub.TurnDeaf();
    // Far more than the socket buffers are expected to take while nobody reads, so the message is
    // still under way when the hub hangs up.
    auto sending = client->Send(std::string(20'000'000, 'x'), {});
    hub.HangUp();
    StepUntil([&] { return sending.IsDone(); });
    EXPECT_THROW(sending.Result(), WebSocketError);
}

TEST_F(HubClientTest, GivesUpWhenItIsToldToAndNeverNamesTheAddress)
{
    // The refusal itself contains the secret, yet the reported reason must not repeat it.
    hub.SetWelcome("{\"error\":\"token=secret expired\"}\x1E");
    client->Start();
    WaitForEvents(2);
    // Three attempts are made, but "reconnecting" is told only once.
    EXPECT_THAT(seen, ElementsAre("reconnecting", "failed: the hub refuses the connection"));
    EXPECT_EQ(attempts, maxFailures);

    seen.clear();
    // Now the first failure is final, so each start yields a single event.
    maxFailures = 0;
    // The first is a well-formed URL, the second none at all, so the reason is checked for both
    // ways to fail.
    for (const char* wrong : {"http://127.0.0.1:1/secret", "secret"}) {
        address = wrong;
        client->Start();
        WaitForEvents(1);
        EXPECT_EQ(seen[0].find("secret"), std::string::npos) << seen[0];
        EXPECT_EQ(seen[0].find("127"), std::string::npos) << seen[0];
        seen.clear();
    }
}

TEST_F(HubClientTest, ServerMayEndItForGood)
{
    client->Start();
    WaitForEvents(1);
    hub.Say("{\"type\":7}\x1E");
    WaitForEvents(2);
    EXPECT_THAT(seen, ElementsAre("connected", "closed"));
    EXPECT_EQ(client->State(), HubState::Closed);

    // No step follows, so the task must have failed by the time Send returns.
    auto late = client->Send("Confirm", {});
    EXPECT_THROW(late.Result(), WebSocketError);
}

TEST_F(HubClientTest, MayBeClosedByTheFunctionsThatItAsks)
{
    HubOptions options = Options();
    // In the first round the client is closed while it asks for the address. In the second it gets
    // a useless address and is closed while it asks for the delay, whose 0 would otherwise allow a
    // retry.
    options.address = [this] {
        if (++attempts == 1)
            client->Close();
        return HubOptions::Address{"rubbish"};
    };
    options.retryDelay = [this](int32_t) {
        client->Close();
        return 0;
    };
    client = std::make_unique<HubClient>(options);
    for (int attempt = 1; attempt <= 2; ++attempt) {
        client->Start();
        // There is no event to wait for, so a few steps give an unwanted further attempt the
        // chance to show up in the count.
        for (int i = 0; i < 10; ++i)
            runtime.Step();
        EXPECT_EQ(client->State(), HubState::Closed);
        EXPECT_EQ(attempts, attempt);
    }
}

TEST_F(HubClientTest, SilentOnceClosedOrDropped)
{
    // Destroys the client from within its own event, while the second record of the same frame may
    // still be waiting to be handed out.
    client->CONNECTED.Add(&owner, [this] { client.reset(); });
    client->Start();
    hub.SetWelcome("{}\x1E{\"type\":6}\x1E");
    StepUntil([&] { return !client; });
    for (int i = 0; i < 10; ++i)
        runtime.Step();
    EXPECT_THAT(seen, ElementsAre("connected"));
}

}
