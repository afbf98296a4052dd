/*
 * Checks which login services are offered and how signing in with them ends. `Recorder::Next`
 * lines up the answers of the platform, and `GetLinkToken` turns them into a status, an error code
 * and a token. The overlay's double decides whether a failed login is tried again and whether a
 * running one is cancelled.
 */
#include "sdk/account/SocialLogins.h"

#include "engine/platform/App.h"
#include "engine/services/Logins.h"
#include "sdk/account/AccountTest.h"
#include "sdk/account/GameCenterCredentials.h"

using namespace ZandorraSDK;
using enum SocialTokenResponseStatus;
using testing::ElementsAre;

// Is there only to be listed; no test asks it for a token.
struct OtherLogin : ILoginProvider {
    Task<SocialTokenResponse> LogIn() override { return {}; }
};

struct SocialLoginsTest : AccountTest {
    // Platform and opened links are kept outside the game, so a changed platform would last into
    // the next test.
    ~SocialLoginsTest() override { App::Reset(); }

    // Makes the logins anew, because they read device and settings only once.
    SocialLogins& Make()
    {
        game->Install<SocialLogins>();
        return Get<SocialLogins>();
    }

    // Belongs to the game made in the base constructor, so these tests must not call `Restart()`.
    ZandorraSettings& settings = Get<ZandorraSettings>();
};

TEST_F(SocialLoginsTest, OfferWhatTheDeviceHas)
{
    EXPECT_THAT(Make().GetSupportedLoginServices(), ElementsAre("facebook"));
    // All three are allowed, yet Android gets only Google Play: the platform decides along with
    // the settings.
    settings.IsGooglePlayAuthEnabled = settings.IsAppleAuthEnabled = settings.IsGameCenterAuthEnabled = true;
    SocialLogins& onAndroid = Make();
    EXPECT_THAT(onAndroid.GetSupportedLoginServices(), ElementsAre("googleplay", "facebook"));
    onAndroid.AddCustomLogin("google", std::make_shared<OtherLogin>());
    EXPECT_THAT(onAndroid.GetSupportedLoginServices(), ElementsAre("google", "googleplay", "facebook"));

    App::Build().reportedPlatform = DevicePlatform::Ios;
    SocialLogins& onIos = Make();
    Finish(onIos.GetLinkToken("appleid"));
    EXPECT_THAT(onIos.GetSupportedLoginServices(), ElementsAre("appleid", "facebook"));
    // Game Center is offered only once the player is signed in there. The list is made at each
    // question, so this needs no new `Make()`.
    Finish(Logins::Games().LogIn());
    EXPECT_THAT(onIos.GetSupportedLoginServices(), ElementsAre("appleid", "gamecenter", "facebook"));
}

TEST_F(SocialLoginsTest, TellHowSigningInEnds)
{
    settings.IsGooglePlayAuthEnabled = true;
    SocialLogins& logins = Make();
    // The same code can mean different things: 5 is a cancel for Facebook but an error of the SDK
    // for Google Play. A missing network is 1 for the one and 3 for the other.
    const struct {
        const char* type;
        ServiceAnswer answer;
        SocialTokenResponseStatus status;
        int32_t errorCode;
    } cases[] = {
        {"facebook", {.text = "token"}, Success, 0},
        {"facebook", {ServiceAnswer::Failure, 5}, Canceled, 5},
        {"facebook", {ServiceAnswer::Failure, 1}, NetworkError, 1},
        {"facebook", {ServiceAnswer::Exception}, InternalSdkError, 0},
        {"googleplay", {ServiceAnswer::Failure, 3}, NetworkError, 3},
        {"googleplay", {ServiceAnswer::Failure, 5}, SocialSdkError, 5},
    };
    for (const auto& [type, answer, status, errorCode] : cases) {
        Recorder::Next(
            type == std::string("facebook") ? "login.network.login" : "login.device.login", answer);
        SocialTokenResponse response = Finish(logins.GetLinkToken(type));
        EXPECT_EQ(response.status, status);
        EXPECT_EQ(response.errorCode, errorCode);
        EXPECT_EQ(response.token, answer.text);
    }
    // Only the two cases with `NetworkError` lead to a question, and with `retries` at 0 both get
    // a no.
    EXPECT_THAT(overlay->asked, ElementsAre("retry", "retry"));

    // The questions above have lowered the count to -2, so it is set anew. The first failure now
    // gets a yes, and the second try takes the second answer.
    overlay->retries = 1;
    Recorder::Next("login.network.login", {ServiceAnswer::Failure, 1});
    Recorder::Next("login.network.login", {.text = "second"});
    EXPECT_EQ(Finish(logins.GetLinkToken("facebook")).token, "second");

    overlay->agrees = false; // the player cancels while the login is on its way
    EXPECT_EQ(Finish(logins.GetLinkToken("facebook")).status, Canceled);
}

TEST_F(SocialLoginsTest, GameCenterProvesWhoThePlayerIs)
{
    settings.IsGameCenterAuthEnabled = true;
    App::Build().reportedPlatform = DevicePlatform::Ios;
    SocialLogins& logins = Make();
    EXPECT_EQ(Finish(logins.GetLinkToken("gamecenter")).status, InternalSdkError);

    Finish(Logins::Games().LogIn());
    // Of the six parts the first stays out of the token; the others become `id`, `key`, `sign`,
    // `salt` and `ts`, the last as a number.
    Recorder::Next("login.games.query", {.text = "team;1;key;sign;salt;1700000000000"});
    // The second query may fail without costing the player the token.
    Recorder::Next("login.games.query", {ServiceAnswer::Failure});
    EXPECT_EQ(Finish(logins.GetLinkToken("gamecenter")).token,
        R"({"name":"Player","tid":{"id":"1","key":"key","sign":"sign","salt":"salt","ts":1700000000000}})");

    // An error is sorted by its code, and an answer with two parts instead of six counts as an
    // error of the SDK.
    for (auto [answer, status] : {std::pair(ServiceAnswer{ServiceAnswer::Failure, -1009}, NetworkError),
             {ServiceAnswer{ServiceAnswer::Failure, 2}, SocialSdkError},
             {ServiceAnswer{.text = "a;b"}, SocialSdkError}}) {
        Recorder::Next("login.games.query", answer);
        EXPECT_EQ(Finish(logins.GetLinkToken("gamecenter")).status, status);
    }
}
