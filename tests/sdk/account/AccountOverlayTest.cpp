/*
 * Tests the overlay's windows and fields one by one, without an account, and then how a state
 * sends requests. SetUp() registers two windows made for these tests, which gather the parts under
 * test on one page, and Open() brings one of them up and lets it settle. For the requests, a
 * SendingState gets a list of results to be answered with and notes in a Story what came of them.
 * Time passes in steps of the driver, at 60 to the second, and a press is made by caption or by
 * object name.
 */
#include "sdk/account/overlay/AccountState.h"
#include "sdk/account/overlay/AccountView.h"
#include "sdk/account/overlay/ApplicationView.h"
#include "sdk/account/overlay/AuthView.h"
#include "sdk/account/overlay/CodeInputField.h"
#include "sdk/account/overlay/DeleteAccountView.h"
#include "sdk/account/overlay/HeaderWindow.h"
#include "sdk/account/overlay/ServiceButtonView.h"
#include "sdk/overlay/EmailInputField.h"
#include "sdk/overlay/Pages.h"

#include "base/Waits.h"
#include "engine/assets/Texture.h"
#include "engine/assets/Views.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/App.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/testing/TestDriver.h"
#include "engine/testing/ViewCheck.h"
#include "engine/ui/EventSystem.h"
#include "sdk/KitTest.h"

using namespace ZandorraSDK;
using namespace Placement;
using testing::Contains, testing::HasSubstr, testing::IsEmpty, testing::Not, testing::UnorderedElementsAre;

namespace {

class CodeWindow : public Window {
public:
    SLOT(CodeInputField, code);
    SLOT(ButtonView, submit);
    SLOT(ButtonWithCooldown, resend);
};

// The objects carry the names of the slots in CodeWindow, and the tests press "code" and "resend"
// by these names.
void BuildCodeWindow(Build& b)
{
    AskPage(
        b, "account_mail", "Enter the code", [] {},
        [&] {
            b.Box("code", Size(820, 160), [&] { BuildCodeBoxes(b); });
            MainButton(b, "submit", "CONTINUE");
            // Fully transparent, so that just the caption with its countdown can be seen.
            b.Button("resend", Size(700, 110), {.color = Colors::white.WithAlpha(0)},
                [&] { BuildCooldownCaption(b, "Send a new code"); });
        });
}

class AllWindow : public Window {
public:
    SLOT(EmailInputField, address);
    SLOT(AuthView, auth);
    SLOT(AccountView, account);
    SLOT(ApplicationView, game);
    SLOT(ServiceButtonView, link);
    SLOT(DeleteAccountView, deletion);
};

void BuildAllWindow(Build& b)
{
    AskPage(
        b, "account_mail", "All", [] {},
        [&] {
            b.Input("address", Size(820, 130), "mira@example.com");
            b.Panel("account", Size(940, 150), Theme::row, [&] { BuildAccountView(b); });
            b.Panel("game", Size(940, 180), Theme::row, [&] { BuildApplicationView(b); });
            b.Panel("link", Size(940, 160), Theme::row, [&] { BuildServiceButtonView(b); });
            b.Column("auth", {}, [&] { BuildAuthView(b); });
            b.Box("deletion", Size(940, 160), [&] { BuildDeleteAccountView(b); });
        });
}

class AccountOverlayTest : public KitTest {
protected:
    void SetUp() override
    {
        SceneObject::Create("events")->Add<EventSystem>();
        Get<Localization>().SetLanguage("en");
        // Views are registered with "Account" in front, while Open() takes the rest: "AccountCode"
        // is opened as "Code".
        Views::Get().Add<CodeWindow>("AccountCode", BuildCodeWindow);
        Views::Get().Add<AllWindow>("AccountAll", BuildAllWindow);
    }

    // The overlay is opened before its window, and the 20 steps let the window settle before a
    // test touches it.
    template <class T> Ref<T> Open(std::string_view name)
    {
        overlay.Open();
        Ref<T> window = overlay.Get<T>(name);
        window->Open();
        player.Steps(20);
        return window;
    }

    ZandorraIdOverlay& overlay = Get<ZandorraIdOverlay>();
    TestDriver player{runtime};
};

}

TEST_F(AccountOverlayTest, ReportsWhoComesBeforeThereIsAnAccount)
{
    // Without Init() there is no account to show. The caller gets an error as the result, and no
    // window opens.
    EXPECT_EQ(Finish(overlay.Show()).error, "ZandorraId init required");
    EXPECT_FALSE(overlay.IsOpen());
    EXPECT_THAT(Logged(), HasSubstr("ZIDError"));
}

TEST_F(AccountOverlayTest, TellsWhatCanBeAnAddress)
{
    Ref<EmailInputField> field = Open<AllWindow>("All")->address;
    for (const char* valid : {"mira+game@example.co", "A.B%c_1-2@mail.EXAMPLE.com"}) {
        field->SetText(valid);
        EXPECT_TRUE(field->IsTextValid()) << valid;
    }
    // The part after the @ needs a dot with something before it and an ending of two or more
    // letters without digits. Spaces at either end aren't trimmed but make the address invalid.
    for (const char* invalid : {"", "mira", "@example.com", "mira@example", "mira@.com", "mira@example.c",
             "mira@example.c0m", "a@b@example.com", " mira@example.com", "mira@example.com ", "m.ra@com"}) {
        field->SetText(invalid);
        EXPECT_FALSE(field->IsTextValid()) << invalid;
    }
}

TEST_F(AccountOverlayTest, TakesSixDigits)
{
    Ref<CodeInputField> code = Open<CodeWindow>("Code")->code;
    player.Steps();
    // The text arrives without a touch, as the field is edited from the moment the window opens.
    // The x is dropped, which leaves 012, three digits of six.
    Input::InjectText("0x12");
    player.Steps(2);
    EXPECT_FALSE(code->IsCodeValid());
    ASSERT_TRUE(player.Press("code")); // goes on where it was
    // Three boxes are free, so 345 is taken and the 6 is dropped. The code is then 012345, and as
    // a number it loses its leading zero.
    Input::InjectText("3456");
    player.Steps(2);
    EXPECT_TRUE(code->IsCodeValid());
    EXPECT_EQ(code->GetCode(), 12345);

    // Leaving the app ends the editing, and coming back doesn't resume it.
    App::InjectPause(true);
    App::InjectPause(false);
    EXPECT_FALSE(code->IsEditing());

    overlay.Close();
    player.Steps(20);
    EXPECT_TRUE(Open<CodeWindow>("Code")->code->IsEditing()) << "again without a touch";
}

TEST_F(AccountOverlayTest, ALoginIsCalledOffByATapButNotByAHastyOne)
{
    Open<AllWindow>("All");
    Completion<> login;
    // The login never finishes in this test, so a tap is the one thing that can end the wait, and
    // false says that it did.
    Task<bool> wait = overlay.WaitUnlessTapped(login.GetTask().Ended());
    Vec2 middle(Screen::Width() / 2.f, Screen::Height() / 2.f);
    // This tap comes at once, as from a player who is still tapping at the previous page, and is
    // ignored. The same tap counts 60 steps later.
    player.Tap(middle);
    player.Steps(60);
    EXPECT_FALSE(wait.IsDone());
    player.Tap(middle);
    player.Steps(2);
    ASSERT_TRUE(wait.IsDone());
    EXPECT_FALSE(wait.Result());
}

TEST_F(AccountOverlayTest, TheKeyboardOnTheScreenCoversNoField)
{
    Screen::Inject(1080, 1920);
    // The keyboard takes the lower 729.6 of 1920 pixels. The page has to make way, or the press on
    // CONTINUE wouldn't reach the button.
    Input::Keyboard() = {.isVisible = true, .height = 0.38f * 1920};
    Open<CodeWindow>("Code")->code->SetText("123456");
    EXPECT_TRUE(player.Press("CONTINUE"));
}

TEST_F(AccountOverlayTest, SendsNoNewCodeTooEarly)
{
    Ref<ButtonWithCooldown> resend = Open<CodeWindow>("Code")->resend;
    int32_t clicks = 0;
    resend->CLICKED.Add(resend, [&] { ++clicks; });
    // 75 seconds are shown as 1:15.
    resend->SetCooldown(75);
    EXPECT_THAT(player.VisibleTexts(), Contains("1:15"));
    // After 70 of the 75 seconds the press must do nothing. Another 8 seconds make 78, and the
    // button works again.
    player.Steps(60 * 70);
    player.Press("resend");
    EXPECT_EQ(clicks, 0);
    player.Steps(60 * 8);
    ASSERT_TRUE(player.Press("resend"));
    EXPECT_EQ(clicks, 1);
}

TEST_F(AccountOverlayTest, OffersLoginsInTheGivenOrder)
{
    Ref<AuthView> auth = Open<AllWindow>("All")->auth;
    std::string chosen;
    auth->CHOSEN.Add(auth, [&](const std::string& type) { chosen = type; });
    // A service the view doesn't know is skipped, and one that isn't listed, such as Apple, stays
    // hidden.
    auth->Show({"google", "unknown", "facebook"});
    player.Steps(2);
    EXPECT_THAT(player.VisibleTexts(), Contains("Google"));
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("Apple")));
    // A greater y is higher on the screen, so Google stands above Facebook, as in the list.
    EXPECT_GT(auth->Find("google")->GetTransform()->Position().y,
        auth->Find("facebook")->GetTransform()->Position().y);
    ASSERT_TRUE(player.Press("Facebook"));
    EXPECT_EQ(chosen, "facebook");
}

TEST_F(AccountOverlayTest, GivesLoginsAPageWhereThereIsNoRoomForThem)
{
    struct Case {
        int32_t width, height, buttons;
        bool isSplitted;
    };
    // What counts is the room for the given number of buttons: at 1080 x 2400 one still fits
    // beside the address, but two need a page of their own. Without any button the answer is true,
    // even at 1000 x 1000, where two would fit.
    for (const Case& c : std::initializer_list<Case>{{1080, 1920, 1, true}, {1080, 2400, 1, false},
             {1080, 2400, 2, true}, {1280, 1024, 1, false}, {1280, 1024, 2, true}, {1000, 1000, 2, false},
             {1000, 1000, 3, true}, {1000, 1000, 0, true}}) {
        Screen::Inject(c.width, c.height);
        EXPECT_EQ(ZandorraIdOverlay::ShouldLoginScreenBeSplitted(c.buttons), c.isSplitted)
            << c.width << " x " << c.height << ", " << c.buttons;
    }
}

TEST_F(AccountOverlayTest, ShowsTheNumberOfAnAccountByTouch)
{
    auto header = Open<HeaderWindow>("Header");
    header->ShowEmail("mira@example.com");
    // No number has been given yet, so this press leaves the caption as it is.
    ASSERT_TRUE(player.Press("Your account"));
    EXPECT_THAT(player.VisibleTexts(), Contains("Your account"));
    header->ShowUid(123);
    ASSERT_TRUE(player.Press("Your account"));
    player.Steps();
    // The number takes the place of the caption. The list has to match completely, so the caption
    // may not be visible next to it.
    EXPECT_THAT(player.VisibleTexts(), UnorderedElementsAre("UID 123", "mira@example.com", "‹", "×"));
    header->HideUid();
    player.Steps();
    EXPECT_THAT(player.VisibleTexts(), Contains("Your account"));
}

TEST_F(AccountOverlayTest, FetchesEachIconOnce)
{
    std::vector<std::string> asked;
    Web::Fake([&](const WebQuery& query) {
        asked.push_back(query.url);
        // The first two requests for this address fail and the third succeeds.
        bool isGone =
            query.url.ends_with("gone") && std::ranges::count(asked, query.url) <= 2; // two attempts
        return isGone ? WebAnswer::Of(404) : WebAnswer::Of(200, Texture(4, 4).EncodePng());
    });
    Ref<ApplicationView> game = Open<AllWindow>("All")->game;
    Ref<ApplicationView> other = Clone(game, game->Object()->Parent());
    auto show = [&](std::string first, std::string last) {
        // The first address is replaced before its picture can arrive, so the icon has to end up
        // with the last one. Both views ask for that one, yet it may be fetched just once.
        game->icon->SetIconUrl(std::move(first));
        game->icon->SetIconUrl(last);
        other->icon->SetIconUrl(last);
        player.Steps(40);
    };
    show("https://a/old", "https://a/new");
    EXPECT_EQ(std::ranges::count(asked, "https://a/new"), 1);
    EXPECT_EQ(game->icon->GetSprite(), other->icon->GetSprite());
    EXPECT_EQ(game->icon->Alpha(), 1);

    show("", "https://a/gone");
    EXPECT_EQ(game->icon->Alpha(), 0);
    // The failure isn't kept: asking again sends a third request, which is answered with a
    // picture.
    show("", "https://a/gone");
    EXPECT_EQ(game->icon->Alpha(), 1);
}

// --- Requests

namespace {

// The course of a request, and what the state was told before.
struct Story {
    // Stays empty until Send() returns, which tells a request that is still open, or was cut off,
    // from one that has ended.
    std::optional<ServerResponse<int32_t>> response;
    int32_t errors = 0, requests = 0;
};

// Sends a request that is answered with these results, one after the other.
class SendingState : public AccountState {
public:
    // The story belongs to the test and must outlive this state, which writes to it while its
    // routine runs.
    SendingState(Story* story, std::vector<ServerResult> results)
        : _story(story),
          _results(std::move(results))
    {}

private:
    void OnEnterState() override { Start(Run()); }

    Routine Run()
    {
        _story->response =
            co_await Send([this] { return Answer(); }, [this](const ServerResult&) { ++_story->errors; });
    }
    Task<ServerResponse<int32_t>> Answer()
    {
        // Leaves time to close the overlay before the request is counted.
        co_await Seconds(0.1);
        // Raised after the wait, so a state left early still shows zero requests. at() throws if
        // more requests are sent than the test has given results for.
        co_return {_results.at(_story->requests++)};
    }

    Story* _story;
    std::vector<ServerResult> _results;
};

using enum ServerResponseErrorType;
const ServerResult success;
const ServerResult noAnswer{.errorType = NetworkError};

ServerResult Refusal(int32_t code)
{
    ServerResult result{.errorType = InternalServerError};
    result.internalClientError.Code = code;
    return result;
}

}

TEST_F(AccountOverlayTest, LetsThePlayerTryAgain)
{
    Story story;
    Open<HeaderWindow>("Header");
    // Two failures and a success need two presses of TRY AGAIN. The state sees just the final
    // success, so no error is reported to it.
    overlay.Transition<SendingState>(&story, std::vector{noAnswer, noAnswer, success});
    for (int i = 0; i < 2; ++i) {
        player.Steps(40);
        ASSERT_TRUE(player.Press("TRY AGAIN"));
    }
    player.Steps(40);
    ASSERT_TRUE(story.response);
    EXPECT_FALSE(story.response->IsError());
    EXPECT_EQ(story.errors, 0);

    story = {};
    overlay.Transition<SendingState>(&story, std::vector{noAnswer});
    player.Steps(40);
    EXPECT_EQ(story.errors, 0);
    // A lost connection becomes an error for the state once the player gives up.
    ASSERT_TRUE(player.Press("CLOSE"));
    EXPECT_EQ(story.errors, 1);
    EXPECT_TRUE(story.response->IsError());
}

TEST_F(AccountOverlayTest, ExplainsWhatTheServerRefuses)
{
    Story story;
    Open<HeaderWindow>("Header");
    overlay.Transition<SendingState>(&story, std::vector{Refusal(12)});
    player.Steps(40);
    // Unlike a lost connection, a refusal is reported at once, while the response waits until the
    // message is closed.
    EXPECT_EQ(story.errors, 1);
    EXPECT_FALSE(story.response);
    EXPECT_THAT(player.VisibleTexts(), Contains(HasSubstr("12")));
    ASSERT_TRUE(player.Press("CLOSE"));
    EXPECT_EQ(story.response->internalClientError.Code, 12);

    story = {};
    // The page itself shows this refusal, so no question opens.
    overlay.Transition<SendingState>(&story, std::vector{Refusal(30)});
    player.Steps(40);
    EXPECT_TRUE(story.response);
    EXPECT_EQ(story.errors, 1);
}

TEST_F(AccountOverlayTest, ShowsNothingForAStateThatIsLeft)
{
    Story story;
    Open<HeaderWindow>("Header");
    overlay.Transition<SendingState>(&story, std::vector{noAnswer});
    // Closed before the tenth of a second is over, so the routine must stop without taking a
    // result or opening a question over the next window.
    overlay.Close();
    Open<HeaderWindow>("Header");
    player.Steps(40);
    EXPECT_EQ(story.requests, 0);
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("No connection")));

    overlay.Transition<SendingState>(&story, std::vector{noAnswer});
    player.Steps(40);
    EXPECT_THAT(player.VisibleTexts(), Contains("No connection"));
    overlay.Close(); // and the question with it
    player.Steps(40);
    // Closing the overlay isn't an answer to the question: the routine ends there, and no response
    // is written.
    EXPECT_FALSE(story.response);
}

TEST_F(AccountOverlayTest, TwoWhoAskGetOneAnswer)
{
    Open<HeaderWindow>("Header");
    // The second question takes the place of the first, and the one press must end both waits, or
    // the first caller would hang.
    Task<bool> first = overlay.AskToContinue("First"), second = overlay.AskToContinue("Second");
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("Second"));
    ASSERT_TRUE(player.Press("CONTINUE"));
    EXPECT_TRUE(first.Result());
    EXPECT_TRUE(second.Result());
}

TEST_F(AccountOverlayTest, AllViewsAreInOrder)
{
    Screen::Inject(720, 1280);
    // CheckViews() returns its complaints, so an empty result is a pass. It runs once upright and
    // once sideways, as the layout depends on the shape of the screen.
    EXPECT_THAT(CheckViews(runtime, root.path + "/views.png"), IsEmpty());
    Screen::Inject(1280, 720);
    EXPECT_THAT(CheckViews(runtime), IsEmpty());
}
