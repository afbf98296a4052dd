/*
 * Plays whole account stories through the overlay's windows against a local server, with presses
 * and typed text as a player would make them. Reopen() kills the game between two steps and
 * compares the stored account before and after, so the stories also prove that progress survives a
 * restart. Ask() sends a request and, if the test has set a mishap, goes through the detour it
 * causes before it waits for the expected page. WaitFor() takes a text to look for, or an empty
 * one to wait until the overlay has closed.
 */
#include "engine/services/Logins.h"
#include "sdk/account/PlayerTest.h"
#include "sdk/account/overlay/ZandorraIdOverlay.h"

#include <filesystem>

using namespace ZandorraSDK;
using testing::Contains, testing::IsSupersetOf;

namespace {

using Reply = LocalServer::Reply;

class AccountLifeTest : public PlayerTest {
protected:
    void SetUp() override
    {
        PlayerTest::SetUp();
        Restart();
        EXPECT_TRUE(Finish(account->Init()).IsSucceed());
    }

    // The process is killed, begins again with all that it knew, and the player opens the windows.
    void Reopen(const std::string& firstText)
    {
        // Kill() keeps just what is on the disk, so pending writes are flushed first. Otherwise
        // the comparison below could fail for data that was merely not written yet.
        Finish(Get<KitFiles>().WriteOut());
        ZandorraIdLocalData before = Get<ZandorraIdLocalStorage>().Data();
        Kill();
        EXPECT_TRUE(Finish(account->Init()).IsSucceed());
        visit = Get<ZandorraIdOverlay>().Show();
        WaitFor(firstText);

        ZandorraIdLocalData after = Get<ZandorraIdLocalStorage>().Data();
        EXPECT_EQ(after.account->internalUserId, before.account->internalUserId);
        EXPECT_EQ(after.account->email, before.account->email);
        EXPECT_EQ(after.account->links, before.account->links);
        EXPECT_EQ(after.account->destroyAccountData, before.account->destroyAccountData);
        EXPECT_EQ(after.savedEmails, before.savedEmails);
        EXPECT_EQ(after.codeRequest, before.codeRequest);
    }

    // Ends the program suddenly: whatever isn't on the disk by now is lost.
    void Kill()
    {
        // The copy is taken while the game still runs. Tearing the game down may write files too,
        // and putting the copy back in place of the folder undoes that, as if the process had
        // simply vanished.
        std::string device = root.path, kept = root.path + "-kept";
        std::filesystem::copy(device, kept, std::filesystem::copy_options::recursive);
        game.reset();
        std::filesystem::remove_all(device);
        std::filesystem::rename(kept, device);
        Restart();
    }

    // Without a text: until the windows have closed.
    void WaitFor(const std::string& text)
    {
        if (!text.empty())
            return PlayerTest::WaitFor(text);
        // The visit can be done before the windows are off the screen, hence the extra steps.
        StepUntil([&] { return visit.IsDone(); }, frameSeconds);
        player.Steps(8);
    }

    // Presses a button that sends a request, and goes on as a player would when `mishap` spoils that request.
    void Ask(const std::string& button, const std::string& outcome)
    {
        // A late answer is the server's real answer held back, so it is set as a fault on the next
        // request. The other mishaps put a prepared reply in place of the real one. A default
        // Reply has no fault and status 200, so nothing is spoiled.
        if (mishap.fault == Reply::ComesLate)
            server.NextFault = mishap.fault;
        else if (mishap.fault || mishap.status != 200)
            server.server.Answer(mishap);
        Press(button);
        if (mishap.fault == Reply::ComesLate) {
            player.Steps(40);
            player.Press("back"); // ignored while the request is on its way
            server.server.Release();
        } else if (mishap.fault) {
            // After a lost connection the question itself sends the request again, so the button
            // isn't pressed a second time.
            WaitFor("No connection");
            Press("TRY AGAIN");
        } else if (mishap.status != 200) {
            // A refusal offers no second attempt. The player closes the message and presses the
            // button again, and by then the prepared reply is used up.
            WaitFor("That didn't work");
            Press("CLOSE");
            Press(button);
        }
        WaitFor(outcome);
    }

    void EnterAddress(const std::string& address)
    {
        Press("USE MY E-MAIL");
        Type("address", address);
        Ask("CONTINUE", "Enter the code");
    }
    void EnterCode(const std::string& outcome, const std::string& button = "CONFIRM")
    {
        Type("code", std::to_string(server.LastCode()));
        Ask(button, outcome);
    }
    void ChooseAnotherAccount()
    {
        Press("SIGN OUT");
        Press("Choose another account");
        WaitFor("Who is playing?");
        // The account in use isn't among those offered.
        EXPECT_FALSE(Sees(account->GetAccount()->email));
    }

    int64_t UserId() const { return account->GetAccountInternalUserId(); }

    Reply mishap; // of each request
    Task<OverlayResult> visit;
};

class AccountMishapsTest : public AccountLifeTest, public testing::WithParamInterface<Reply> {};

}

TEST_P(AccountMishapsTest, AWholeLifeSurvivesThem)
{
    mishap = GetParam();
    int64_t mira = UserId();
    Reopen("Keep your game safe");
    EnterAddress("Mira@Example.com");
    Reopen("mira@example.com"); // the code can still be entered
    EnterCode("You are signed in");
    // A guest who confirms a new address keeps his account, so the id stays the same.
    EXPECT_EQ(UserId(), mira);

    Reopen("Your games");
    Press("settings");
    Ask("LINK", "UNLINK");
    EXPECT_TRUE(account->GetAccount()->IsAnyAccountLinked("facebook"));

    Reopen("Your games");
    ChooseAnotherAccount();
    Press("ADD AN ACCOUNT");
    Press("back");
    Press("ADD AN ACCOUNT");
    EnterAddress("bob@example.com");
    EXPECT_FALSE(Sees("mira@example.com"));
    EnterCode("You are signed in");
    // Mira was registered already, so Bob's address gets an account of its own instead of taking
    // over hers.
    EXPECT_NE(UserId(), mira);
    Reopen("Your games");
    ChooseAnotherAccount();
    // A saved account is entered without a code.
    Ask("SELECT", "Your games");
    EXPECT_EQ(UserId(), mira);

    Reopen("Your games");
    Press("settings");
    Press("Delete account");
    Press("DELETE"); // not before it is confirmed
    Press("confirm");
    Ask("DELETE", "Enter the code to delete");
    EnterCode("Your account will be deleted on", "DELETE");
    Reopen("Your account will be deleted on");
    Press("KEEP IT");
    Ask("KEEP MY ACCOUNT", "Your games");
    EXPECT_FALSE(account->GetAccount()->GetDeleteDate());

    Reopen("Your games");
    ChooseAnotherAccount();
    // The empty outcome waits for the windows to close, since playing as a guest ends the visit.
    Ask("PLAY AS A GUEST", "");
    EXPECT_TRUE(visit.Result().isAccountSwitched);
    EXPECT_FALSE(account->GetAccount()->isRegistered);
    Reopen("mira@example.com");
}

// The story runs four times: undisturbed, with a dropped connection, with a late answer and with a
// refusal of status 400.
INSTANTIATE_TEST_SUITE_P(Account, AccountMishapsTest,
    testing::Values(Reply{}, Reply{.fault = Reply::HangsUp}, Reply{.fault = Reply::ComesLate},
        Reply{400, R"({"code":40})"}));

TEST_F(AccountLifeTest, FindsEverythingAgainWhenAnAnswerIsLost)
{
    auto killBeforeTheAnswer = [&](const std::string& button) {
        server.NextFault = Reply::ComesLate;
        Press(button);
        // The fault is cleared once the server has taken the request. Killing the game then leaves
        // the server a step ahead: it has carried the request out, but the device never heard of
        // it.
        StepUntil([&] { return server.NextFault == Reply::None; });
        Kill();
        EXPECT_TRUE(Finish(account->Init()).IsSucceed());
        visit = Get<ZandorraIdOverlay>().Show();
    };
    int64_t mira = UserId();
    Reopen("Keep your game safe");
    EnterAddress("mira@example.com");
    Type("code", std::to_string(server.LastCode()));
    killBeforeTheAnswer("CONFIRM");
    // The code was accepted before the kill, so the next start finds a registered account and goes
    // straight to its games.
    WaitFor("Your games");
    EXPECT_EQ(UserId(), mira);

    ChooseAnotherAccount();
    killBeforeTheAnswer("PLAY AS A GUEST");
    WaitFor("mira@example.com");
    EXPECT_NE(UserId(), mira);
    Press("SELECT"); // its token is worth nothing any more
    WaitFor("You were signed out");
    Press("CLOSE");
    WaitFor("What is your e-mail?");
    // Nothing is typed here, so the saved address must already stand in the field.
    Ask("CONTINUE", "Enter the code");
    EnterCode("One moment"); // warns that the guest's game will be lost
    Press("CONTINUE");
    WaitFor("You are signed in");
    EXPECT_EQ(UserId(), mira);
}

TEST_F(AccountLifeTest, FetchesTheAccountAnewWhenItsTokenHasExpired)
{
    SignIn("mira@example.com");
    Reopen("Your games");
    Press("settings");
    Press("Delete account");
    Press("confirm");
    // The tokens expire while the page is open, so the deletion request is the first to find out.
    server.ExpireTokens();
    Ask("DELETE", "You were signed out");
    Press("CLOSE");
    WaitFor("");
    EXPECT_TRUE(visit.Result().isAccountSwitched);
    Reopen("mira@example.com"); // her address is offered again
}

// Else the game would go on as somebody who is no longer there.
TEST_F(AccountLifeTest, NobodyLeavesBeforeANewAccountHasCome)
{
    SignIn("mira@example.com");
    int64_t mira = UserId();
    server.ExpireTokens();
    visit = Get<ZandorraIdOverlay>().Show();
    WaitFor("You were signed out");
    EXPECT_NE(Logged().find("Refused with code 7"), std::string::npos);
    // Two mishaps are lined up: the first request for a new account is cut off, and the one sent
    // by TRY AGAIN is held back until Release().
    server.server.Answer({.fault = Reply::HangsUp});
    server.NextFault = Reply::ComesLate;
    Press("CLOSE");
    WaitFor("No connection");
    PressBackKey();
    // The back key hasn't closed the question, and there is no CLOSE button either, so trying
    // again is the way on.
    EXPECT_FALSE(Sees("CLOSE"));
    Press("TRY AGAIN");
    StepUntil([&] { return server.NextFault == Reply::None; });
    player.Press("quit");
    PressBackKey();
    player.Steps(40);
    // Neither the quit button nor the back key ends the visit while the new account is still on
    // its way.
    EXPECT_FALSE(visit.IsDone());
    server.server.Release();
    WaitFor("");
    EXPECT_TRUE(visit.Result().isAccountSwitched);
    EXPECT_NE(UserId(), mira);
}

TEST_F(AccountLifeTest, LinksALoginServiceThatNobodyKnowsToAnAddress)
{
    Reopen("Keep your game safe");
    server.server.Answer({.fault = Reply::HangsUp});
    Press("Facebook");
    WaitFor("No connection");
    Press("CLOSE");
    // Giving up after the failed request also logs the player out of Facebook, so the next press
    // starts a fresh login.
    EXPECT_FALSE(Logins::Network().IsLoggedIn());
    Press("Facebook");
    WaitFor("This Facebook account is new here. Add your e-mail to connect it.");
    Type("address", "mira@example.com");
    Ask("CONTINUE", "Enter the code");
    Type("code", "000000");
    Press("CONFIRM");
    WaitFor("This is not the code");
    Press("CLOSE");
    Press("back");
    // Going back and continuing requests another code, and EnterCode() reads the latest one from
    // the server.
    Ask("CONTINUE", "Enter the code");
    EnterCode("You are signed in");
    EXPECT_TRUE(account->GetAccount()->IsAnyAccountLinked("facebook"));

    Press("CONTINUE");
    Press("settings");
    Press("UNLINK");
    Ask("unlink", "LINK"); // only the second touch counts
    EXPECT_FALSE(account->GetAccount()->IsAnyAccountLinked("facebook"));
}

TEST_F(AccountLifeTest, KeepsWhatIsTypedWhenTheCodeIsSentAgain)
{
    Reopen("Keep your game safe");
    EnterAddress("mira@example.com");
    Type("code", "123");
    // Waits out the 30 seconds of the cooldown, plus 20 steps to spare. The request below must
    // then start the countdown again at 0:30.
    player.Steps(30 / frameSeconds + 20);
    Ask("Send a new code", "0:30");
    Type("code", "456");
    // The three digits typed before the new code was requested are still there, so 456 fills the
    // remaining boxes.
    EXPECT_THAT(player.VisibleTexts(), IsSupersetOf({"1", "2", "3", "4", "5", "6"}));
}

TEST_F(AccountLifeTest, ShowsTheProgressOfTheOtherAccount)
{
    progress = std::make_shared<TestProgress>();
    Reopen("Keep your game safe");
    EnterAddress("mira@example.com");
    // With progress available, a question comes between the code and the sign-in, and it shows
    // what the other account has reached.
    EnterCode("Do you want to keep this game under mira@example.com?");
    EXPECT_THAT(player.VisibleTexts(), Contains("level 5"));
    Press("CONTINUE");
    WaitFor("You are signed in");
}
