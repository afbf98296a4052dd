/*
 * Tests the account requests without windows, against a local server and with a test overlay and
 * shop whose answers are set by fields such as agrees, isOpen and hasPendingPurchase. Begin()
 * comes first and starts the game with its account. Finish() runs a request to its end, while
 * AnswerLate() leaves one waiting until the server releases it. The tests then look at the
 * account, the stored data, the questions collected in asked and the last path requested. Replies
 * queued with server.server.Answer() are used up in order before the server answers by itself
 * again.
 */
#include "sdk/account/AccountRequests.h"

#include "engine/services/Logins.h"
#include "sdk/account/AccountTest.h"
#include "sdk/account/SocialLogins.h"

using namespace ZandorraSDK;
using testing::Contains;
using testing::ElementsAre;

using AccountRequestsTest = AccountTest;
using Reply = LocalServer::Reply;

TEST_F(AccountRequestsTest, AWholeLifeSurvivesEachRestart)
{
    Begin();
    int64_t player = account->GetAccountInternalUserId();
    auto restart = [&](int64_t userId) {
        // A copy, because Begin() loads the account anew and the old values are needed for the
        // comparison.
        Account before = *account->GetAccount();
        Begin();
        EXPECT_EQ(account->GetAccountInternalUserId(), userId);
        EXPECT_EQ(account->GetAccount()->email, before.email);
        EXPECT_EQ(account->GetAccount()->links, before.links);
        EXPECT_EQ(account->GetAccount()->destroyAccountData, before.destroyAccountData);
    };
    restart(player);

    // Signs a guest in by e-mail. He keeps his account.
    Finish(requests->SubmitEmail("Ada@Example.com"));
    restart(player);
    // A reference, so the check after the right code sees the stored request disappear.
    const auto& codeRequest = Get<ZandorraIdLocalStorage>().Data().codeRequest;
    EXPECT_EQ(codeRequest->email, "ada@example.com");
    // A wrong code is refused with error 3 but doesn't use up the request, so the right code still
    // works with the same id.
    EXPECT_EQ(Finish(requests->SubmitCode(codeRequest->requestId, 5)).internalClientError.Code, 3);
    EXPECT_TRUE(Finish(requests->SubmitCode(codeRequest->requestId, server.LastCode())).isSwitched);
    EXPECT_FALSE(codeRequest);
    restart(player);
    EXPECT_TRUE(account->GetAccount()->isRegistered);

    auto token = Finish(Get<SocialLogins>().GetLinkToken("facebook"));
    EXPECT_FALSE(Finish(requests->LinkService("facebook", token.token)).IsError());
    restart(player);
    EXPECT_TRUE(account->GetAccount()->IsAnyAccountLinked("facebook"));

    // To a second account and back.
    EXPECT_TRUE(Finish(requests->PlayAsGuest()).isSwitched);
    restart(account->GetAccountInternalUserId());
    EXPECT_FALSE(account->GetAccount()->isRegistered);
    EXPECT_TRUE(SignIn("bob@example.com").isSwitched);
    EXPECT_NE(account->GetAccountInternalUserId(), player);
    // A saved account needs no new code.
    EXPECT_TRUE(Finish(requests->EnterSavedAccount("ada@example.com")).isSwitched);
    restart(player);

    auto deletion = Finish(requests->DeleteAccount(false));
    // The deletion takes effect with the code from the mail, sent together with the id that the
    // first request returned.
    Finish(requests->ConfirmDeleteAccount(*deletion.data.codeId, server.LastCode()));
    restart(player);
    EXPECT_TRUE(account->GetAccount()->GetDeleteDate());
    EXPECT_FALSE(Finish(requests->CancelDeleteAccount()).IsError());
    restart(player);
    EXPECT_FALSE(account->GetAccount()->GetDeleteDate());

    // Copied, since unlinking takes the entry out of the list it comes from.
    UserServiceData link = account->GetAccount()->links[0];
    EXPECT_FALSE(Finish(requests->UnlinkService(link)).IsError());
    restart(player);
    EXPECT_TRUE(account->GetAccount()->links.empty());
}

TEST_F(AccountRequestsTest, ALateAnswerCountsThoughTheOverlayIsClosed)
{
    Begin();
    server.Register("ada@example.com");
    auto code = Finish(requests->SubmitEmail("ada@example.com"));
    // The code has reached the server when the overlay closes and a purchase turns up. The server
    // has already switched, so the device must follow without asking about anything.
    auto answer = AnswerLate<SwitchResponse>(
        [&] { return requests->SubmitCode(code.data.requestId, server.LastCode()); });
    overlay->isOpen = false;
    shop->hasPendingPurchase = true;
    server.server.Release();
    EXPECT_TRUE(Finish(answer).isSwitched);
    EXPECT_EQ(account->GetAccount()->email, "ada@example.com");
    EXPECT_TRUE(overlay->asked.empty());
}

TEST_F(AccountRequestsTest, AsksAboutAPurchaseBeforeAnythingHappens)
{
    Begin();
    server.Register("bob@example.com");
    shop->hasPendingPurchase = true;
    SignIn("ada@example.com"); // the same player
    // A guest who takes a new address remains the same player, so his purchase isn't at risk and
    // no question is needed.
    EXPECT_TRUE(overlay->asked.empty());

    overlay->agrees = false;
    ZandorraIdLocalData before = OnDisk();
    EXPECT_FALSE(Finish(requests->PlayAsGuest()).isSwitched);
    // The refusal comes before the server hears of it. Logging out first would make the account's
    // token useless although the player stayed.
    EXPECT_NE(LastPath(), "/v1/logout");
    EXPECT_FALSE(SignIn("bob@example.com").isSwitched);
    // One question for playing as a guest and one for Bob, both declined.
    EXPECT_THAT(overlay->asked, ElementsAre("purchase", "purchase"));
    EXPECT_EQ(OnDisk().account, before.account);

    overlay->agrees = true;
    EXPECT_TRUE(Finish(requests->PlayAsGuest()).isSwitched);
    // Lets the pending write reach the disk before it is read.
    runtime.Step();
    EXPECT_EQ(OnDisk().savedEmails[0].email, "ada@example.com");
    EXPECT_EQ(OnDisk().account->isRegistered, false);
}

TEST_F(AccountRequestsTest, AsksAGuestBeforeHisGameIsLost)
{
    Begin();
    server.Register("bob@example.com");
    int64_t guest = account->GetAccountInternalUserId();
    overlay->agrees = false;
    // Bob's address has an account already, so signing in would leave the guest's game behind.
    // That needs the player's consent, which is refused here.
    EXPECT_FALSE(SignIn("bob@example.com").isSwitched);
    EXPECT_EQ(account->GetAccountInternalUserId(), guest);

    // The overlay would still refuse, so the next two sign-ins succeed just because no question is
    // asked. The one entry in asked is from the attempt above.
    EXPECT_TRUE(SignIn("ada@example.com").isSwitched); // takes his game along
    EXPECT_EQ(account->GetAccountInternalUserId(), guest);
    EXPECT_TRUE(SignIn("bob@example.com").isSwitched); // and can come back to it
    EXPECT_THAT(overlay->asked, ElementsAre("guest"));
}

TEST_F(AccountRequestsTest, AGuestIsNeverLoggedOut)
{
    Begin();
    int64_t guest = account->GetAccountInternalUserId();
    // Counts as switched although the guest stays the same. No request is sent, so the last path
    // is still that of the start.
    EXPECT_TRUE(Finish(requests->PlayAsGuest()).isSwitched);
    EXPECT_EQ(account->GetAccountInternalUserId(), guest);
    EXPECT_EQ(LastPath(), "/v1/init");
}

TEST_F(AccountRequestsTest, TwoStepsShowTheProgressAndThenContinue)
{
    progress = std::make_shared<TestProgress>();
    Begin();
    String guestToken = account->Token();

    overlay->agrees = false;
    EXPECT_FALSE(SignIn("ada@example.com").isSwitched);
    overlay->agrees = true;
    // With the overlay closed nobody can agree, which counts as a refusal. The first step alone
    // changes nothing, so the guest's token stays.
    overlay->isOpen = false;
    EXPECT_FALSE(SignIn("ada@example.com").isSwitched);
    EXPECT_EQ(account->Token(), guestToken);

    overlay->isOpen = true;
    // Loading the progress fails once and the overlay agrees to one retry. The question then names
    // the address, the kind of change and the level reached.
    overlay->retries = progress->failures = 1;
    overlay->asked.clear();
    EXPECT_TRUE(SignIn("ada@example.com").isSwitched);
    EXPECT_THAT(overlay->asked, ElementsAre("retry", "ada@example.com upgrade level 5"));
    // The sign-in is completed by a second request, sent after the player has agreed.
    EXPECT_EQ(LastPath(), "/v1/continue");
    EXPECT_TRUE(account->GetAccount()->isRegistered);
}

TEST_F(AccountRequestsTest, WithoutATokenTheServerIsAskedToContinue)
{
    Begin();
    String guestToken = account->Token();
    auto code = Finish(requests->SubmitEmail("ada@example.com"));
    for (const Reply& reply : {Reply{.fault = Reply::HangsUp}, Reply{400, R"({"code":40})"}}) {
        // The first reply has a "ctk" but no "tk", so a second request must follow, and the reply
        // from the list answers that one. These are prepared replies, so the 5 needn't be a right
        // code.
        server.server.Answer({200, R"({"uid":99,"ctk":"continue"})"});
        server.server.Answer(reply);
        auto answer = Finish(requests->SubmitCode(code.data.requestId, 5));
        EXPECT_FALSE(answer.isSwitched);
        // A lost answer is no error, or the whole sign-in would be repeated.
        EXPECT_EQ(answer.IsError(), reply.status == 400);
        EXPECT_EQ(account->Token(), guestToken);
    }
    server.server.Answer({200, R"({"uid":99,"ctk":"continue"})"});
    server.server.Answer({200, R"({"uid":99,"tk":"new"})"});
    EXPECT_TRUE(Finish(requests->SubmitCode(code.data.requestId, 5)).isSwitched);
    // The new token is taken over from the second answer. In the failed rounds above, the guest
    // kept his.
    EXPECT_EQ(account->Token(), "new");
}

TEST_F(AccountRequestsTest, AnEmptyAnswerIsNoSuccess)
{
    Begin();
    ZandorraIdLocalData before = OnDisk();
    auto expectError = [&](const auto& request) {
        // Status 200 without the expected fields. Taking it for a success would store a code
        // request or a link that the server never confirmed.
        server.server.Answer({200, "{}"});
        EXPECT_TRUE(Finish(request()).IsError()) << LastPath();
    };
    expectError([&] { return requests->SubmitEmail("ada@example.com"); });
    expectError([&] { return requests->LinkService("facebook", "ada"); });
    expectError([&] { return requests->ConfirmDeleteAccount(7, 5); });
    EXPECT_EQ(Get<ZandorraIdLocalStorage>().Data(), before);
}

TEST_F(AccountRequestsTest, ALoginServiceLeadsToItsAccountOrToAnAddress)
{
    Begin();
    // An id with neither kind of token can't be used to sign in, so it is an error.
    server.server.Answer({200, R"({"uid":99})"});
    EXPECT_TRUE(Finish(requests->SignIn("facebook", "ada")).IsError());

    // Nobody has linked this login yet. It isn't an error, and the answer carries a link token,
    // which the sign-in by address passes on to connect the two.
    SwitchResponse answer = Finish(requests->SignIn("facebook", "ada"));
    EXPECT_FALSE(answer.isSwitched);
    EXPECT_EQ(answer.linkToken.serviceType, "facebook");
    EXPECT_TRUE(SignIn("ada@example.com", answer.linkToken).isSwitched);
    Finish(requests->PlayAsGuest());

    // The login is now linked to Ada's address and leads to her account without a code.
    EXPECT_TRUE(Finish(requests->SignIn("facebook", "ada")).isSwitched);
    EXPECT_EQ(account->GetAccount()->email, "ada@example.com");

    server.Link("facebook", "bob", server.Register("bob@example.com"));
    Finish(Logins::Network().LogIn());
    EXPECT_TRUE(Finish(requests->SignIn("facebook", "bob")).isSwitched);
    // A switch normally logs out of the service, but this login is the one that Bob came in with.
    EXPECT_TRUE(Logins::Network().IsLoggedIn()); // as Bob, though Ada's accounts are left

    Finish(requests->LinkService("facebook", "bob"));
    Get<EventBase>().OVERLAY_OPENED.Invoke();
    answer = Finish(requests->SignIn("facebook", "carl"));
    EXPECT_TRUE(SignIn("carl@example.com", answer.linkToken).isSwitched);
    EXPECT_TRUE(Logins::Network().IsLoggedIn()); // whose first account it is
}

TEST_F(AccountRequestsTest, ALoginIsLeftUnlessTheServerTakesIt)
{
    Begin();
    SignIn("ada@example.com");
    LoginService& facebook = Logins::Network();
    // Logs in, then has the request to link answered with the given reply.
    auto link = [&](const Reply& reply) {
        Finish(facebook.LogIn());
        server.server.Answer(reply);
        return Finish(requests->LinkService("facebook", "ada"));
    };
    link({400, R"({"code":9})"});
    // The server has refused the link, so the login is dropped at once.
    EXPECT_FALSE(facebook.IsLoggedIn());

    link({.fault = Reply::HangsUp});
    EXPECT_TRUE(facebook.IsLoggedIn()); // the player may try again
    Get<EventBase>().OVERLAY_CLOSED.Invoke();
    // After a lost answer the login is kept for another attempt, but not beyond the closing of the
    // overlay.
    EXPECT_FALSE(facebook.IsLoggedIn());

    link({.fault = Reply::HangsUp});
    auto again = AnswerLate<ServerResult>([&] { return requests->LinkService("facebook", "ada"); });
    overlay->isOpen = false;
    // The request is still open, so closing the overlay must not log out yet. The answer decides,
    // and as the link succeeds, the login stays.
    Get<EventBase>().OVERLAY_CLOSED.Invoke();
    server.server.Release();
    EXPECT_FALSE(Finish(again).IsError());
    EXPECT_TRUE(facebook.IsLoggedIn());
}

TEST_F(AccountRequestsTest, TheNextPlayerLeavesTheLastOnesLogin)
{
    server.Register("mira@example.com");
    Begin();
    Finish(Logins::Network().LogIn()); // the game has asked for it, to find friends
    EXPECT_TRUE(SignIn("mira@example.com").isSwitched);
    // The login was made under the guest's account, so it mustn't carry over to Mira's.
    EXPECT_FALSE(Logins::Network().IsLoggedIn());
}

TEST_F(AccountRequestsTest, ASavedAccountWhoseTokenHasExpiredIsForgotten)
{
    Begin();
    SignIn("ada@example.com");
    Finish(requests->PlayAsGuest());
    // The tokens of Ada and of the current guest both become invalid.
    server.ExpireTokens();
    EXPECT_TRUE(Finish(requests->EnterSavedAccount("ada@example.com")).IsTokenExpiredError());
    EXPECT_TRUE(Get<ZandorraIdLocalStorage>().Data().savedEmails.empty());

    // Gets an account with a valid token again, which the request after it proves by succeeding.
    EXPECT_FALSE(Finish(requests->Reinit()).IsError());
    EXPECT_FALSE(Finish(requests->LoadAccount()).IsError());
}
