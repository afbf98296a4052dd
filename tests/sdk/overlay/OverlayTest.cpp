/*
 * Drives an overlay through its states and windows with simulated touches and frames. SetUp
 * registers views whose names begin with the overlay's own name, states open and close pages built
 * from them, and each state writes its entry and exit to the shared story, which the tests compare
 * with the expected order. Nothing moves without player.Steps, so a test must step long enough for
 * motions and exits to end before it looks at the result.
 */
#include "sdk/overlay/Overlay.h"

#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "sdk/KitTest.h"

using namespace ZandorraSDK;
using testing::Contains, testing::ElementsAre, testing::IsEmpty, testing::UnorderedElementsAre;

namespace {

class PlainOverlay : public Overlay {
public:
    // The name is put before the names of windows: Get<Page>("First") finds the view registered as
    // "PlainFirst".
    PlainOverlay() : Overlay("Plain") {}
};

class Page : public Window {
public:
    SLOT(Button, next);
};
class Question : public Window {
public:
    static constexpr WindowType type = WindowType::Service;
};

std::vector<std::string> story; // what the states do

// Shows the page with this name. Its button leads to the page `next`, and leaving takes `exitSeconds`.
class PageState : public OverlayState {
public:
    explicit PageState(std::string name, std::string next = "", double exitSeconds = 0)
        : _name(std::move(name)),
          _next(std::move(next)),
          _exitSeconds(exitSeconds)
    {}

private:
    void OnEnterState() override
    {
        // Written before the page is looked up, so an entry that fails there still shows in the
        // story.
        story.push_back("into " + _name);
        _page = _overlay->Get<Page>(_name);
        _page->Open();
        _page->next->CLICKED.Add(this, [this] { _overlay->Transition<PageState>(_next); });
    }
    Task<> OnExitState() override
    {
        story.push_back("out of " + _name);
        _page->Close();
        // The next state is not entered until this task ends, which gives a test time to change
        // its mind in between.
        co_await Seconds(_exitSeconds);
    }

    std::string _name, _next;
    double _exitSeconds;
    Ref<Page> _page;
    Inject<PlainOverlay> _overlay{this};
};

// Goes on at once, but takes its time to leave.
class HastyState : public OverlayState {
    // Asks for the next state while still being entered, so the overlay has to cope with a
    // transition inside a transition.
    void OnEnterState() override { _overlay->Transition<PageState>("First"); }
    Task<> OnExitState() override { co_await Seconds(0.5); }

    Inject<PlainOverlay> _overlay{this};
};

class OverlayTest : public KitTest {
protected:
    void SetUp() override
    {
        // The story is a global and would otherwise still hold the entries of the test before.
        story.clear();
        SceneObject::Create("events")->Add<EventSystem>();
        Views& views = Views::Get();
        for (const std::string name : {"First", "Second"})
            views.Add<Page>("Plain" + name, [name](Build& b) { b.Button("next", {}, "from " + name); });
        views.Add<Question>("PlainQuestion", [](Build& b) { b.Caption("words", {}, 40, "Really?"); });
    }

    // Opens it and waits for its motion.
    void Open()
    {
        overlay.Open();
        player.Steps(20);
    }

    PlainOverlay& overlay = Install<PlainOverlay>();
    TestDriver player{runtime};
};

}

TEST_F(OverlayTest, GoesFromWindowToWindowByTouch)
{
    Open();
    overlay.Transition<PageState>("First", "Second");
    player.Steps(20);
    ASSERT_TRUE(player.Press("from First"));
    player.Steps(20);
    // The "×" belongs to the overlay itself; no view registered here contains it.
    EXPECT_THAT(player.VisibleTexts(), UnorderedElementsAre("from Second", "×"));
    // While the black screen is active it catches touches, so the button beneath can't be pressed.
    SetActive(overlay.Canvas()->blackScreen, true);
    EXPECT_FALSE(player.Press("from Second"));
    SetActive(overlay.Canvas()->blackScreen, false);

    Task<> closing = overlay.Close();
    EXPECT_FALSE(closing.IsDone());
    player.Steps(20);
    EXPECT_TRUE(closing.IsDone());
    EXPECT_THAT(player.VisibleTexts(), IsEmpty());
    // Closing the overlay also leaves its current state, hence the last entry.
    EXPECT_THAT(story, ElementsAre("into First", "out of First", "into Second", "out of Second"));
}

TEST_F(OverlayTest, EntersOnlyTheStateThatIsStillWanted)
{
    Open();
    // One step is a sixtieth of a second, so this exit lasts 60 steps. After 30 of them the test
    // asks for First again. First still finishes leaving and is then entered anew, while Second
    // never appears.
    overlay.Transition<PageState>("First", "", 1);
    // Never entered, because another state is wanted before the first has ended.
    overlay.Transition<PageState>("Second");
    player.Steps(30);
    overlay.Transition(overlay.Here());
    player.Steps(60);
    EXPECT_THAT(story, ElementsAre("into First", "out of First", "into First"));

    // First is still open and starts to leave. Closing cancels what was to follow, and a
    // transition asked for while closing is dropped as well, so 120 steps add nothing but "out of
    // First".
    overlay.Transition<HastyState>();
    overlay.Close();
    overlay.Transition<PageState>("Second");
    player.Steps(120);
    EXPECT_THAT(story, ElementsAre("into First", "out of First", "into First", "out of First"));

    Open();
    overlay.Transition<HastyState>();
    // HastyState asks for First but needs half a second to leave, and in that time Second takes
    // First's place. Had First been entered, the story would have more than five entries.
    overlay.Transition<PageState>("Second");
    player.Steps(60);
    EXPECT_EQ(story.size(), 5);
    EXPECT_EQ(story.back(), "into Second");
}

TEST_F(OverlayTest, ClosesWhenAStateCannotBegin)
{
    std::string reason;
    // Added before the transition, because the failure is reported during that call, without a
    // step.
    overlay.FAILED.Add(&overlay, [&](const std::string& error) { reason = error; });
    Open();
    ExpectError("Page is missing"); // the state fails to close the page that never opened
    overlay.Transition<PageState>("Nowhere");
    EXPECT_EQ(reason, "Window didn`t loaded! Name: PlainNowhere");
    EXPECT_FALSE(overlay.IsOpen());

    Views::Get().Clear();
    Screen::Inject(1280, 720); // the overlay has no canvas for this shape of screen yet
    EXPECT_THROW(overlay.Open(), std::runtime_error);
    EXPECT_FALSE(overlay.IsOpen());
}

TEST_F(OverlayTest, AWindowCanComeBackWhileItGoes)
{
    Open();
    Ref<Question> question = overlay.Get<Question>("Question");
    question->Open();
    player.Steps(20);
    Task<> closing = question->Close();
    player.Steps(3);
    EXPECT_FALSE(closing.IsDone());
    question->Open();
    // Opening again ends the pending close at once, so whoever waits for it isn't left hanging.
    // The 60 steps after it show that the abandoned close doesn't hide the window later.
    EXPECT_TRUE(closing.IsDone());
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("Really?"));

    overlay.Close();
    player.Steps(20);
    Open();
    // Closing the overlay closed the question too, so it doesn't return with the next opening.
    EXPECT_THAT(player.VisibleTexts(), ElementsAre("×"));
}

TEST_F(OverlayTest, TemplatesBringMotionsOfTheirOwn)
{
    // Takes the place of the view that SetUp registered under the same name.
    Views::Get().Add<ClipPlayer, Question>("PlainQuestion", [](Build& b) {
        b.Root()->Get<ClipPlayer>()->clips =
            ClipSet("OpenWindow 3; OpenWindowPortrait 1; CloseWindow 2; Idle 1 loop");
    });
    Open();
    Ref<Question> question = overlay.Get<Question>("Question");
    // Counts frames until the motion is done. The division drops the remainder, so a few extra
    // frames don't matter: 60 to 119 frames give 1.
    auto secondsOf = [&](const Task<>& motion) {
        int32_t frames = 0;
        for (; !motion.IsDone(); ++frames)
            player.Steps();
        return frames / 60;
    };
    // The screen is upright, so the portrait clip of 1 second is played and not the general one of
    // 3.
    EXPECT_EQ(secondsOf(question->Open()), 1);
    EXPECT_TRUE(question->Object()->Get<ClipPlayer>()->IsPlaying("Idle"));
    EXPECT_EQ(secondsOf(question->Close()), 2);
    EXPECT_FALSE(question->Object()->IsActive());
}

TEST_F(OverlayTest, SuitsTheScreen)
{
    // A view with " Portrait" after its name is preferred on an upright screen. On a wide one the
    // plain name serves, which is why "Really?" appears further down.
    Views::Get().Add<Question>(
        "PlainQuestion Portrait", [](Build& b) { b.Caption("words", {}, 40, "#Common.Close"); });
    Screen::InjectSafeArea({0, 0, 720, 1200});
    Open();
    overlay.Get<Question>("Question")->Open();
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("CLOSE"));
    Get<Localization>().SetLanguage("xx");
    // A key without a translation is shown with a closing "#". The open window changes its text
    // without being opened again.
    EXPECT_THAT(player.VisibleTexts(), Contains("#Common.Close#"));
    // 720 pixels of width are 1080 units, so a pixel is 1.5 units: 1200 pixels of safe height make
    // 1800, less the 180 the body doesn't get. The keyboard's 400 pixels take another 600.
    EXPECT_FLOAT_EQ(overlay.Canvas()->body->Height(), 1800 - 180);
    Input::Keyboard() = {.isVisible = true, .height = 400};
    player.Steps();
    EXPECT_FLOAT_EQ(overlay.Canvas()->body->Height(), 1800 - 180 - 600);
    // Cleared because the keyboard would also shorten the body measured on the wide screen.
    Input::Keyboard() = {};

    overlay.Close();
    Screen::Inject(1280, 720);
    Open();
    overlay.Get<Question>("Question")->Open();
    player.Steps(20);
    EXPECT_THAT(player.VisibleTexts(), Contains("Really?"));
    // Fewer units than upright, so everything is larger.
    EXPECT_FLOAT_EQ(overlay.Canvas()->body->Height(), 1280 - 180);

    Screen::Inject(720, 1280); // the player makes the window narrower
    player.Steps(2);
    EXPECT_FLOAT_EQ(overlay.Canvas()->body->Width(), 1080);
}
