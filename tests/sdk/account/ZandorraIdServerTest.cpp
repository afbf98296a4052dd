/*
 * Holds the account client to the exact requests that the local server gets: path, headers, and
 * the body as text. A field that moves or appears as null thus fails here, even where the JSON
 * would mean the same. The second test opens another game, either as an installed app or by its
 * page in the store.
 */
#include "sdk/account/ZandorraIdServer.h"

#include "engine/platform/App.h"
#include "engine/services/Recorder.h"
#include "sdk/account/AccountTest.h"
#include "sdk/account/UserApps.h"
#include "sdk/core/CoreStorage.h"
#include "sdk/texts/Localization.h"

using namespace ZandorraSDK;

using ZandorraIdServerTest = AccountTest;

TEST_F(ZandorraIdServerTest, SpeaksAsTheServerExpects)
{
    Begin();
    Get<CoreStorage>().Change([](CoreLocalData& data) { data.deviceId = "phone"; });
    server.server.Answer({200, R"({"uid":5,"tk":"now"})"});
    Finish(account->Refresh());
    Get<Localization>().SetLanguage("en");

    ZandorraIdServer& client = Get<ZandorraIdServer>();
    const std::string common = R"("app":0,"p":1,"locale":"en","s":1)";
    // Waits for the answer but doesn't look at it. Only what was sent counts, so invented codes
    // and tokens will do.
    auto expect = [&](const auto& task, std::string_view path, const std::string& body) {
        Finish(task);
        LocalServer::Request request = server.server.Requests().back();
        EXPECT_EQ(request.path, path);
        EXPECT_EQ(request.body, body);
    };
    // Read after the refresh, because this token goes into the header and bodies below.
    String token = account->Token();
    expect(client.Init(AccountDetail::All), "/v1/init",
        "{" + common + R"(,"id":"phone","tk":")" + token + R"(","f":true})");
    EXPECT_EQ(server.server.Requests().back().headers.at("authorization"), "Token " + token);
    EXPECT_EQ(server.server.Requests().back().headers.at("x-app"), "0");

    expect(client.GetMyUser("other", AccountDetail::All), "/v1/me", R"({"tk":"other","f":true})");
    // The header carries the token that was asked about, not that of the current player.
    EXPECT_EQ(server.server.Requests().back().headers.at("authorization"), "Token other");
    expect(client.Auth("ada@example.com", "link", "before"), "/v1/auth",
        "{" + common + R"(,"email":"ada@example.com","tk":"before","ltk":"link"})");
    expect(client.SubmitCode("5", 12345, false), "/v1/code", R"({"req":"5","code":12345})");
    expect(client.AuthService("facebook", "fb-token", "before", true), "/v1/facebook",
        R"({"tk":"before","fb":"fb-token",)" + common + R"(,"step":true})");
    // Without a token Facebook's body leaves `tk` out, while Google's has it as null. `step` is
    // written only when it is true.
    expect(client.AuthService("facebook", "fb-token", nullptr, false), "/v1/facebook",
        R"({"fb":"fb-token",)" + common + "}");
    expect(client.AuthService("google", "g-token", nullptr, false), "/v1/google",
        R"({"tk":null,"code":"g-token",)" + common + "}");
    expect(client.ConfirmDeleteAccount(7, 12345), "/v2/destroy/code", R"({"req":7,"code":12345})");
    expect(client.LogOut(true), "/v1/logout",
        R"({"tk":")" + token + R"(","all":true,"id":"phone","locale":"en"})");
    // An unknown service is refused by the call itself, before there is a task to finish.
    EXPECT_THROW(client.LinkService("myspace", "token"), std::invalid_argument);
}

TEST_F(ZandorraIdServerTest, AGameOpensOrItsPageInTheStore)
{
    // `&` and `=` have to be escaped, or `evil=1` would become a parameter of its own in the link.
    UserApplicationData game{.platformId = "game.garden&evil=1"};
    OpenApp(game);
    EXPECT_THAT(App::OpenedUrls().back(), testing::EndsWith("?id=game.garden%26evil%3D1"));

    Recorder::Next("device.isInstalled", {.text = "yes"});
    OpenApp(game);
    EXPECT_EQ(Recorder::Calls().back().operation, "native.com.zandorra.core.CoreInteractor.openInstalledApp");
    // Still the one page from before: an installed game is opened without the store.
    EXPECT_EQ(App::OpenedUrls().size(), 1u);
}
