/*
 * Checks how a player's account comes about, lasts and ends: at the first start, after a restart,
 * on a refresh, with damaged or older data, and when it is deleted. The tests disturb the server's
 * answers, the stored file or the clock, and then compare the account in memory with what is on
 * the disk. One rule runs through many of them: an answer that is missing, broken or meant for
 * someone else must not cost the player the account he has.
 */
#include "sdk/account/ZandorraIdService.h"

#include "engine/platform/App.h"
#include "engine/platform/Preferences.h"
#include "engine/services/Logins.h"
#include "sdk/account/AccountTest.h"
#include "sdk/account/FastOperations.h"
#include "sdk/account/SocialLogins.h"
#include "sdk/udp/UdpService.h"
#include "sdk/updates/UpdateManager.h"

using namespace ZandorraSDK;
using testing::ElementsAre;
using testing::HasSubstr;

using ZandorraIdServiceTest = AccountTest;
using Reply = LocalServer::Reply;

TEST_F(ZandorraIdServiceTest, AGuestIsSafeBeforeHePlaysAndFoundAgain)
{
    Begin();
    int64_t guest = account->GetAccountInternalUserId();
    EXPECT_GT(guest, 0);
    EXPECT_EQ(OnDisk().account->internalUserId, guest);
    // The start first tells that nobody is there, then brings the guest from the server. His first
    // token isn't told separately.
    EXPECT_THAT(changes, ElementsAre("no account", "account"));
    EXPECT_EQ(account->CountryCode(), "DE");

    server.ExpireTokens();
    changes.clear();
    Begin();
    EXPECT_EQ(account->GetAccountInternalUserId(), guest);
    // The account comes from the disk with its old token, and the server then replaces only the
    // token.
    EXPECT_THAT(changes, ElementsAre("account", "token"));
    EXPECT_EQ(OnDisk().account->token, account->Token());
}

TEST_F(ZandorraIdServiceTest, NoAnswerCostsAGuestHisAccount)
{
    Begin();
    ZandorraIdLocalData before = OnDisk();
    // Goes from a dropped connection and an error status over texts that aren't JSON and objects
    // with missing fields to full answers with another user or with line breaks in a token.
    const Reply replies[] = {{.fault = Reply::HangsUp}, {500, R"({"code":1})"}, {200, "<html>"}, {200, ""},
        {200, "{}"}, {200, R"({"tk":"whose"})"}, {200, R"({"uid":99,"tk":"foreign","c":true})"},
        {200, R"({"uid":99,"tk":"broken\n"})"}, {200, R"({"uid":99,"tk":"new","jwt":"broken\r"})"}};
    for (const Reply& reply : replies) {
        server.server.Answer(reply);
        analytics->told.clear();
        // Expects a successful start each time, so the stored account has to be enough when the
        // answer is of no use.
        Begin();
        EXPECT_EQ(account->Token(), before.account->token) << reply.body;
        EXPECT_EQ(OnDisk(), before) << reply.body;
        EXPECT_THAT(analytics->told, testing::Contains(HasSubstr("ZIDError init")));
    }
}

TEST_F(ZandorraIdServiceTest, StartsOnlyWithAnAccount)
{
    // Here nothing is stored yet, so without an answer the start itself fails.
    server.server.Answer({.fault = Reply::HangsUp});
    InitializerResult result = Finish(account->Init());
    EXPECT_EQ(result.errorCode, ErrorCode::NetworkError);
    EXPECT_EQ(result.errorMessage, "No connection");
    EXPECT_FALSE(account->IsInitialized());
    EXPECT_TRUE(account->Token().IsNull());
    EXPECT_TRUE(account->GetTrafficType().IsNull());

    // The same service can be started again after a failure, without a new game.
    EXPECT_TRUE(Finish(account->Init()).IsSucceed());
    EXPECT_TRUE(account->IsInitialized());
}

TEST_F(ZandorraIdServiceTest, AsksAgainWhenTheServerHasNews)
{
    Begin();
    changes.clear();
    Get<UdpService>().EVENT_RECEIVED.Invoke({UdpEventId::ZandorraIdReload});
    // The event only sets off a request, so the change comes some steps later.
    StepUntil([&] { return !changes.empty(); });
    EXPECT_THAT(changes, ElementsAre("token"));
}

TEST_F(ZandorraIdServiceTest, TheKitRestsWhileThePlayerIsAway)
{
    int32_t runs = 0;
    Get<UpdateManager>().AddTask(&*account, 1, [&] { ++runs; });
    App::InjectPause(true);
    runtime.Step(5);
    EXPECT_EQ(runs, 1);
    App::InjectPause(false);
    // Coming back brings exactly one more run, at once and without a `Step`. The time away isn't
    // made up for.
    EXPECT_EQ(runs, 2);
}

TEST_F(ZandorraIdServiceTest, ADamagedFileCostsNoGuestHisAccount)
{
    Begin();
    int64_t guest = account->GetAccountInternalUserId();
    // The game has to end first, so that it can't write the file again over the damaged text.
    game.reset();
    std::string path = Files::PersistentPath() + "/zandorra/zandorraid-test.data";
    Files::Write(path, "a guest, damaged");
    Begin();
    EXPECT_EQ(account->GetAccountInternalUserId(), guest);
    // What can't be read is put aside under another name instead of being lost.
    EXPECT_EQ(Files::Read(path + ".damaged"), "a guest, damaged");
}

TEST_F(ZandorraIdServiceTest, TakesOverWhatEarlierVersionsKept)
{
    const char* accountKey = "zandorra_id_current_account";
    Preferences::Set(accountKey, R"({"id":7,"uid":8,"tk":"old","on":true,"email":"ada@example.com"})");
    // One damaged entry must not keep the two others from being taken over.
    Preferences::Set("zandorra_id_saved_emails", "damaged");
    Preferences::Set("zandorra_id_saved_code_request", R"({"req":"5","email":"bob@example.com"})");

    std::string blocked = Files::PersistentPath() + "/zandorra/zandorraid-test.data";
    // A folder that isn't empty stands where the file should go, so the account can't be stored.
    Files::CreateFolder(blocked + "/full");
    Finish(Spawn([this]() -> Task<bool> {
        co_await Get<ZandorraIdLocalStorage>().Load();
        co_return true;
    }));
    // The old entry stays until the account is stored in its new place.
    EXPECT_TRUE(Preferences::Has(accountKey));

    Files::DeleteFolder(blocked);
    // Without an answer from the server, the account and code request on the disk can only come
    // from the old entries.
    server.server.Answer({.fault = Reply::HangsUp});
    Begin();
    EXPECT_EQ(OnDisk().account->email, "ada@example.com");
    EXPECT_EQ(OnDisk().codeRequest->requestId, "5");
    EXPECT_FALSE(Preferences::Has(accountKey));
}

TEST_F(ZandorraIdServiceTest, ABrowserKeepsOnlyRegisteredPlayers)
{
    auto begin = [this]() -> ZandorraIdLocalStorage& {
        Restart();
        Get<ZandorraSettings>().Arrangement = KitArrangement::Browser;
        auto& storage = Get<ZandorraIdLocalStorage>();
        storage.Load();
        return storage;
    };
    auto play = [&](bool isRegistered) {
        begin().Change([=](ZandorraIdLocalData& data) {
            data.account.Edit().email = "ada@example.com";
            data.account.Edit().isRegistered = isRegistered;
        });
        // `begin()` starts another game, so this reads what was kept and not what the first game
        // still has in memory.
        return begin().Data().account->email;
    };
    EXPECT_EQ(play(true), "ada@example.com");
    // The guest had the same address, so the empty result shows that neither he nor the ada of the
    // first round was kept.
    EXPECT_EQ(play(false), "");
    EXPECT_FALSE(Files::Exists(Files::PersistentPath() + "/zandorra/zandorraid-test.data"));
}

TEST_F(ZandorraIdServiceTest, AStartThatIsAnsweredLateBringsNoPreviousAccountBack)
{
    Begin();
    server.server.Answer({.fault = Reply::HangsUp});
    Begin(); // without a connection, so the server is asked again
    auto start = AnswerLate<UserResponse>([&] { return account->InitServer(); });

    int64_t ada = server.Register("ada@example.com");
    auto restored = Finish(Get<FastOperations>().RestoreAccount(server.MakeSharedToken(ada)));
    EXPECT_EQ(restored, ZandorraIdResultType::Success);

    server.server.Release();
    // The late answer belongs to the guest, while ada has taken his place. It counts as no error,
    // but it must not change the player.
    EXPECT_FALSE(Finish(start).IsError());
    EXPECT_EQ(account->GetAccountInternalUserId(), ada);
}

TEST_F(ZandorraIdServiceTest, ADeletionComesWhenItIsDue)
{
    Begin();
    SignIn("ada@example.com");
    int64_t ada = account->GetAccountInternalUserId();
    Finish(requests->LinkService("facebook", Finish(Get<SocialLogins>().GetLinkToken("facebook")).token));
    auto codeId = Finish(requests->DeleteAccount(true)).data.codeId;
    EXPECT_TRUE(codeId);
    EXPECT_FALSE(Finish(requests->ConfirmDeleteAccount(*codeId, server.LastCode())).IsError());
    Begin();
    // The confirmed deletion has only set a date; until then the account can be used.
    EXPECT_TRUE(account->GetAccount()->GetDeleteDate());

    int deletions = 0;
    account->ACCOUNT_DELETED.Add(account, [&] { ++deletions; });
    // Gives a reason for a `purchase` warning. That `asked` is empty at the end shows that a
    // deletion comes without any question.
    shop->hasPendingPurchase = true;
    // Thirty days of 86,400 seconds and 30 seconds more, so the date has passed.
    runtime.Step(30 * 86400.f + 30);
    runtime.Step(15);
    // The date alone ends nothing: as long as the server still has ada, she stays signed in, with
    // Facebook too.
    EXPECT_EQ(account->GetAccountInternalUserId(), ada);
    EXPECT_TRUE(Logins::Network().IsLoggedIn());

    server.Delete(ada);
    runtime.Step(30);
    // The answer of the server takes an unknown number of steps, so the test waits for the event.
    while (!deletions)
        runtime.Step();
    EXPECT_NE(account->GetAccountInternalUserId(), ada);
    EXPECT_FALSE(account->GetAccount()->isRegistered);
    EXPECT_FALSE(Logins::Network().IsLoggedIn());
    EXPECT_TRUE(overlay->asked.empty());
    // A logout keeps the address for the next choice, but a deleted account leaves none.
    EXPECT_TRUE(Get<ZandorraIdLocalStorage>().Data().savedEmails.empty());
}

TEST_F(ZandorraIdServiceTest, ARefreshKeepsToItsPlayer)
{
    Begin();
    SignIn("ada@example.com");
    String token = account->Token();
    EXPECT_TRUE(Finish(account->Refresh()));
    EXPECT_NE(account->Token(), token);
    EXPECT_EQ(account->GetAccount()->email, "ada@example.com");

    server.server.Answer({200, R"({"uid":99,"tk":"foreign"})"});
    // The foreign answer isn't taken over, yet `Refresh` still says true, while `LoadAccount`
    // below reports an error. The token stays ada's in both cases.
    EXPECT_TRUE(Finish(account->Refresh()));
    server.server.Answer({200, R"({"uid":99,"tk":"foreign"})"});
    EXPECT_TRUE(Finish(requests->LoadAccount()).IsError());
    EXPECT_NE(account->Token(), "foreign");
}

TEST(Account, CountsWholeDays)
{
    constexpr int32_t day = 86'400;
    Account account{.createTimestamp = day};
    // Without a login time the result is 0, although the account is already eight days old.
    EXPECT_EQ(account.GetFullDaysFromLastLogin(9 * day), 0);
    account.loginTimestamp = 7 * day + 1;
    // From 7 days and 1 second to 9 days it is 172,799 seconds, one less than two days, so only
    // one whole day counts.
    EXPECT_EQ(account.GetFullDaysFromLastLogin(9 * day), 1);
    EXPECT_EQ(account.GetFullDaysFromRegistration(9 * day), 8);
}
