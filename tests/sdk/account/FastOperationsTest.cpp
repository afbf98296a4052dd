/*
 * Checks how the quick account operations end: restoring by token, linking Google Play, signing in
 * with Facebook and logging out, each with one result value. Accounts and links are first put into
 * the local server, then the operations run against it. The fixture writes the overlay's events
 * into the analytics notes, so one list shows the order of both. The last test lets a cloud game
 * start with a token from `CoreStorage`.
 */
#include "sdk/account/FastOperations.h"

#include "sdk/account/AccountTest.h"
#include "sdk/core/CoreStorage.h"

using namespace ZandorraSDK;
using enum ZandorraIdResultType;
using testing::ElementsAre;

struct FastOperationsTest : AccountTest {
    // Hides the method of the base instead of overriding it. The listeners come after the base has
    // opened the overlay, and the notes of the start are cleared, so each test begins with an
    // empty list.
    void Begin()
    {
        AccountTest::Begin();
        operations = &Get<FastOperations>();
        for (auto [event, name] :
            {std::pair(&EventBase::OVERLAY_OPENED, "opened"), {&EventBase::OVERLAY_CLOSED, "closed"}})
            (Get<EventBase>().*event).Add(operations, [this, name] { analytics->told.push_back(name); });
        analytics->told.clear();
    }

    FastOperations* operations = nullptr;
};

TEST_F(FastOperationsTest, LeadToAnAccountOrSayWhyNot)
{
    Begin();
    int64_t ada = server.Register("ada@example.com");
    server.Link("facebook", "ada", ada);
    server.Link("googleplay", "bob", server.Register("bob@example.com"));

    EXPECT_EQ(Finish(operations->FastLogout()), UserAlreadyLoggedOut);
    // The last request is still that of the start, so the refusal came without asking the server.
    EXPECT_EQ(LastPath(), "/v1/init");
    EXPECT_EQ(Finish(operations->RestoreAccount("unknown")), ZandorraIdTokenExpired);
    EXPECT_EQ(Finish(operations->LinkGooglePlay("nobody")), ServiceNotLinkedToAnyAccount);
    // A guest who links a service that has an account is moved to this account, here bob's.
    EXPECT_EQ(Finish(operations->LinkGooglePlay("bob")), Success);
    EXPECT_EQ(account->GetAccount()->email, "bob@example.com");
    EXPECT_EQ(Finish(operations->FastFacebookAuth("ada")), Success);
    EXPECT_EQ(account->GetAccount()->email, "ada@example.com");

    // Ada is registered, so linking no longer changes the player: bob's link is refused, and an
    // unknown one is added to her account.
    EXPECT_EQ(Finish(operations->LinkGooglePlay("bob")), ServiceAlreadyLinkedToAnotherUser);
    EXPECT_EQ(Finish(operations->LinkGooglePlay("new")), Success);
    EXPECT_TRUE(account->GetAccount()->IsAnyAccountLinked("googleplay"));
    server.server.Answer({.fault = LocalServer::Reply::HangsUp});
    // The lost answer must leave ada signed in, or the next call would say `UserAlreadyLoggedOut`.
    EXPECT_EQ(Finish(operations->FastLogout()), NetworkError);
    EXPECT_EQ(Finish(operations->FastLogout()), Success);
    EXPECT_FALSE(account->GetAccount()->isRegistered);
    std::string left; // the addresses of former accounts, which the player can choose again
    for (const SavedEmail& saved : Get<ZandorraIdLocalStorage>().Data().savedEmails)
        left += saved.email + " ";
    EXPECT_EQ(left, "bob@example.com ada@example.com ");
}

TEST_F(FastOperationsTest, NeedTheStart)
{
    EXPECT_EQ(Finish(Get<FastOperations>().RestoreAccount("token")), ZandorraIdInitRequired);
    EXPECT_EQ(Finish(Get<FastOperations>().LinkFacebook("token")), ZandorraIdInitRequired);
    // Even an operation that is refused at once blocks the events before its error and unblocks
    // them after it.
    EXPECT_THAT(analytics->told, ElementsAre("block", "ZIDError restore Error=1", "unblock", "block",
                                     "ZIDError customLink facebook Error=1", "unblock"));
}

TEST_F(FastOperationsTest, OpenTheOverlayForWhoHasNoAccount)
{
    Begin();
    // The server knows no `ada` here, so the token goes to the overlay. `TestOverlay` signs nobody
    // in; its yes alone makes the result `Success`.
    EXPECT_EQ(Finish(operations->FastFacebookAuth("ada")), Success);
    EXPECT_THAT(overlay->asked, ElementsAre("sign in with facebook:ada"));
    EXPECT_THAT(analytics->told, ElementsAre("block", "opened", "closed", "unblock"));

    overlay->agrees = false;
    EXPECT_EQ(Finish(operations->FastFacebookAuth("ada")), ServiceNotLinkedToAnyAccount);
}

TEST_F(FastOperationsTest, ACloudGameStartsWithTheAccountOfItsHost)
{
    auto start = [&] {
        // `Restart()` makes new settings and storage, so both values have to be set after it and
        // before `Init()`.
        Restart();
        Get<ZandorraSettings>().Arrangement = KitArrangement::CloudGame;
        Get<CoreStorage>().Player.token = "ada";
        return Finish(account->Init()).errorCode;
    };
    overlay->agrees = false;
    EXPECT_EQ(start(), ErrorCode::FacebookCloudUserCloseOverlay);
    EXPECT_FALSE(account->IsInitialized());

    server.Link("facebook", "ada", server.Register("ada@example.com"));
    // The overlay would still refuse, so this start succeeds only because a linked account needs
    // no question.
    EXPECT_EQ(start(), ErrorCode::None);
    EXPECT_EQ(account->GetAccount()->email, "ada@example.com");
}
