/*
 * Tests NotifyService and NotifyConfirmationService together against a local push server. Messages
 * arrive through the hub connection, are sorted by scope into containers and go to listeners and
 * handlers; a separate request then confirms the handled ones. The answers of the servers take
 * real time, so the tests step the runtime until something has happened. The numbers given to
 * WaitForConnection and Confirmations are totals since the fixture was built, and its constructor
 * already waits for the first connection.
 */
#include "sdk/notify/NotifyService.h"

#include "base/Time.h"
#include "sdk/gameservices/GameServicesTest.h"
#include "sdk/notify/NotifyConfirmationService.h"
#include "services/PushService.h"

using namespace ZandorraSDK;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

ENUM(ClubNotifyType, (Opened), (Closed));

NotifyMessage Message(const char* id, const char* scope, const char* type = "Opened", bool isCritical = true)
{
    return {.Id = id, .Scope = scope, .Type = type, .Payload = Json::Of(5), .Critical = isCritical};
}

struct NotifyServiceTest : GameServicesTest {
    NotifyServiceTest()
    {
        settings.Test.Hub = push.HubUrl();
        settings.Test.Notify = push.Url();
        notify.CONNECTED.Add(&notify, [this] { ++connections; });
        management.Init();
        WaitForConnection(1);
    }
    // Members are destroyed before the base class: without this, push would be gone while the
    // context, which lives in the base, still held the connected service.
    ~NotifyServiceTest() override { context.Dispose(); } // while the server is there

    void WaitUntil(const std::function<bool()>& condition)
    {
        while (!condition())
            runtime.Step(0.001f); // time for the servers to answer
    }
    void WaitForConnection(int number)
    {
        WaitUntil([&] { return connections == number; });
    }

    // Notes each batch of the scope.
    void Listen(const char* scope)
    {
        // The scope must have a container, as GetContainer answers nullptr for an unknown one such
        // as "tourneys".
        notify.GetContainer(scope)->MESSAGES_RECEIVED.Add(
            &notify, [this, scope](const List<NotifyMessage>& messages) {
                heard.push_back(scope);
                for (const NotifyMessage& message : messages)
                    heard.back() += " " + message.Id;
            });
    }

    // What the server was told, in order.
    std::vector<std::string> Confirmations(size_t count)
    {
        WaitUntil([&] { return push.Server.Requests().size() >= count; });
        std::vector<std::string> bodies;
        for (const LocalServer::Request& request : push.Server.Requests())
            bodies.push_back(request.headers.at("authorization") + " " + request.body);
        return bodies;
    }

    PushService push;
    NotifyConfirmationService& confirmations = Install<NotifyConfirmationService>();
    NotifyService& notify = Install<NotifyService>();
    int connections = 0;
    std::vector<std::string> heard;
};

}

TEST_F(NotifyServiceTest, ConnectsAsThePresentPlayer)
{
    Listen("greetings");
    account->GameToken = "a&b";
    // A new token makes the service connect again. The first client came with the old token, the
    // last has the new one, escaped in its query.
    events.TOKEN_CHANGED.Invoke({});
    WaitForConnection(2);
    WaitUntil([&] { return !heard.empty(); });

    auto clients = push.Hub.Clients();
    EXPECT_EQ(clients.front().headers.at("authorization"), "Bearer game token");
    EXPECT_EQ(clients.back().path, "/hub/updates?access_token=a%26b");
    EXPECT_THAT(Logged(), HasSubstr("scope=greetings, type=Welcome"));

    EXPECT_TRUE(Finish(notify.Send("Hello", {Json::Of(5)})));
    WaitUntil([&] { return !push.Hub.Heard().empty(); });
    EXPECT_THAT(push.Hub.Heard()[0], HasSubstr(R"("target":"Hello","arguments":[5])"));
}

TEST_F(NotifyServiceTest, ComesBackASecondAfterTheServerHasClosed)
{
    push.Hub.Say("{\"type\":7}\x1E");
    WaitUntil([&] { return !notify.IsConnectionOpened(); });
    size_t clients = push.Hub.Clients().size();
    double closed = Time::RealSinceStart();
    EXPECT_FALSE(Finish(notify.Send("Hello", {})));
    // The delay is measured in real time. 0.8 seconds leave a margin below the full second, as the
    // closing is noticed a little after it happens.
    while (Time::RealSinceStart() < closed + 0.8)
        runtime.Step(0.1f);
    EXPECT_EQ(push.Hub.Clients().size(), clients);
    WaitForConnection(2);

    push.Hub.HangUp();
    WaitForConnection(3);
    EXPECT_THAT(Logged(), HasSubstr("[NOTIFY] Error: "));
}

TEST_F(NotifyServiceTest, GivesEachScopeItsMessagesOnce)
{
    Listen("board");
    Listen("profile");
    push.Push({Message("1", "board"), Message("2", "profile"), Message("3", "board"), Message("4", nullptr)});
    // Only the list with message 5 has the right shape; the other arguments are skipped without
    // losing it.
    push.Hub.Say(R"({"type":1,"arguments":[{"id":"x"},7,[],["rubbish"],[{"id":"5","scope":"board"}]]})"
                 "\x1E");
    // IDs count for all scopes together: 1 was given to board, so profile doesn't get it, and 4
    // was used up by the message without a scope.
    push.Push({Message("1", "profile"), Message("4", "board"), Message("6", "profile")});
    WaitUntil([&] { return heard.size() == 4; });
    EXPECT_THAT(heard, ElementsAre("board 1 3", "profile 2", "board 5", "profile 6"));
    EXPECT_EQ(notify.GetContainer("tourneys"), nullptr);
}

TEST_F(NotifyServiceTest, KeepsCriticalMessagesUntilTheyAreHandled)
{
    Listen("board");
    push.Push({Message("1", "board"), Message("2", "board"), Message("3", "board", "Opened", false),
        Message(nullptr, "board")});
    WaitUntil([&] { return !heard.empty(); });

    std::string handled;
    bool isReady = false;
    auto& board = *notify.GetContainer("board");
    // Called at once for the kept messages: 1 throws and 2 returns false, so both stay, and the
    // exception doesn't keep 2 from being offered. Message 3 isn't critical, so it isn't there for
    // a handler that comes later.
    board.Handle(&notify, [&](const NotifyMessage& message) {
        if (!isReady && message.Id == "1")
            throw std::runtime_error("not yet");
        handled += message.Id;
        return isReady;
    });
    EXPECT_EQ(handled, "2");
    isReady = true;
    board.RepeatMessages();
    // RepeatMessages adds "12" to the "2" from before. Now the handler returns true, so both
    // messages leave the container and share one confirmation.
    EXPECT_EQ(handled, "212");
    EXPECT_THAT(board.GetMessages(), IsEmpty());
    EXPECT_THAT(Confirmations(1), ElementsAre(R"(Bearer game token {"ids":["1","2"]})"));
}

TEST_F(NotifyServiceTest, NamesTheTypesOfAService)
{
    struct Clubs : Tracked {
        void OnNotify(ClubNotifyType type, const Json& payload)
        {
            heard += fmt::format("{} {} ", NameOf(type), payload.Text());
        }
        std::string heard;
    } clubs;
    notify.GetContainer(NotifyServiceType::Clans).Handle(&clubs, &Clubs::OnNotify);
    push.Push({Message("1", "clans", "closed"), Message("2", "clans", "Burned"), Message("3", "clans")});
    // "closed" matches Closed despite its case. "Burned" is no type of the enum, so the handler
    // isn't called for it, yet it is confirmed with the others.
    EXPECT_THAT(Confirmations(1), ElementsAre(R"(Bearer game token {"ids":["1","2","3"]})"));
    EXPECT_EQ(clubs.heard, "Closed 5 Opened 5 ");
}

TEST_F(NotifyServiceTest, ConfirmsUntilTheServerHasHeardIt)
{
    notify.GetContainer("board")->Handle(&notify, [&](const NotifyMessage& message) {
        heard.push_back(message.Id);
        return true;
    });
    push.Server.Answer({500});
    push.Server.Answer({.fault = LocalServer::Reply::HangsUp});
    push.Push({Message("1", "board")});
    Confirmations(1);
    push.Hub.HangUp();
    WaitForConnection(2); // and gets the message again
    EXPECT_EQ(Confirmations(3).size(), 3u);

    // Two failed attempts and a good one make three; in these three seconds of steps a needless
    // fourth would show up.
    for (int i = 0; i < 30; ++i)
        runtime.Step(0.1f);
    EXPECT_EQ(Confirmations(3).size(), 3u);
    EXPECT_THAT(heard, ElementsAre("1"));
}

TEST_F(NotifyServiceTest, GivesUpWhatTheServerRefusesToHear)
{
    notify.GetContainer("board")->Handle(&notify, [](const NotifyMessage&) { return true; });
    auto confirm = [this](const char* id, size_t count) {
        push.Push({Message(id, "board")});
        return Confirmations(count).back();
    };
    push.Server.Answer({400});
    confirm("1", 1);
    // The 400 made the service drop message 1, or its ID would be sent again with 2.
    EXPECT_EQ(confirm("2", 2), R"(Bearer game token {"ids":["2"]})");
    push.Server.Answer({401});
    confirm("3", 3);
    // The refused token isn't tried again: a request during these steps would be the fourth and
    // still carry the old token.
    for (int i = 0; i < 30; ++i)
        runtime.Step(0.1f);
    account->GameToken = "new token";
    events.TOKEN_CHANGED.Invoke({});
    EXPECT_EQ(Confirmations(4).back(), R"(Bearer new token {"ids":["3"]})");

    // This 401 arrives after the token has changed, so it concerns the old one. The message has to
    // go out again without waiting for yet another token.
    push.Server.Answer({.status = 401, .fault = LocalServer::Reply::ComesLate});
    confirm("4", 5);
    account->GameToken = "newest token";
    events.TOKEN_CHANGED.Invoke({});
    push.Server.Release();
    EXPECT_EQ(Confirmations(6).back(), R"(Bearer newest token {"ids":["4"]})");
}

TEST_F(NotifyServiceTest, LeavesNothingToAnotherPlayer)
{
    Listen("board");
    auto& board = *notify.GetContainer("board");
    push.Push({Message("1", "board"), Message("2", "board")});
    WaitUntil([&] { return !heard.empty(); });
    board.ConfirmMessage(board.GetMessages()[0]);

    // A failed confirmation is normally repeated. Here the player changes, so it must not be sent
    // again under the new token, and one request is all there is.
    push.Server.Answer({500});
    account->UserId = 6;
    account->GameToken = "other";
    events.ACCOUNT_CHANGED.Invoke({});
    EXPECT_THAT(board.GetMessages(), IsEmpty());
    WaitForConnection(2);
    WaitUntil([&] { return heard.size() == 2; });
    EXPECT_THAT(Confirmations(1), ElementsAre(R"(Bearer game token {"ids":["1"]})"));
    // The same IDs are heard again, so the change of player also clears which ones were already
    // seen.
    EXPECT_EQ(heard[1], "board 1 2"); // the test's server pushes unconfirmed messages to any player
}

TEST_F(NotifyServiceTest, AsksForNewConfigurationsWhenAServerSaysSo)
{
    int fetches = 0;
    configs.FETCH_COMPLETED.Add(&notify, [&](const ConfigResponse&) { ++fetches; });
    // The base class installed its own before NotifyService was in the context; this one comes
    // after it.
    Install<GameSegmentationService>();
    push.Push({Message("1", "gameservices", "other"), Message("2", "gameservices", "remoteconfigs"),
        Message("3", "gameservices", "remoteconfigs")});
    EXPECT_THAT(Confirmations(1), ElementsAre(R"(Bearer game token {"ids":["2","3"]})"));
    // The two equal messages lead to a single fetch, and the one of type "other" is neither
    // confirmed nor counted.
    EXPECT_EQ(fetches, 1);
}
