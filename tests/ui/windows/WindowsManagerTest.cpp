/*
 * Drives the windows manager with small windows made for the purpose and checks its events,
 * answers, chains and layers. SetUp() registers the windows and writes each event into a story
 * that tests compare as a string. Most tests open windows, let the player step until they can be
 * used, and then press, tap or close. The last part does random things, also from within the
 * manager's own events, and compares the screen with what the manager reports after each turn.
 */
#include "engine/assets/Build.h"
#include "engine/platform/Screen.h"
#include "ui/UITest.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowMediator.h"

#include <random>

using namespace Game;
using namespace Engine::Placement;

namespace {

struct JournalData : WindowData<"JournalPopup"> {
    std::function<Routine()> Story;
};

struct RateUsData : WindowData<"RateUsWindow"> {
    int32_t Stars = 0;
};

class RateUsView : public Component {
public:
    SLOT(Button, five);
    SLOT(Button, why);
};

class RateUsMediator : public WindowMediator<RateUsView, RateUsData> {
    void Bind() override
    {
        // Close() settles the answer: whoever asked gets 5, though the record goes on to 6
        // afterwards. The record has to outlive Close() for that last line.
        _view->five->CLICKED.Add(this, [this] {
            _data->Stars = 5;
            Close();
            _data->Stars += 1; // it is still there
        });
        _view->why->CLICKED.Add(this, [this] { LeadTo(JournalData{}); });
    }
};

struct SystemData : WindowData<"SystemPopup"> {};
struct BrokenData : WindowData<"MapWindow"> {};

class JournalView : public Component {};
class SystemView : public Component {};
class BrokenView : public Component {};

class JournalMediator : public WindowMediator<JournalView, JournalData> {
    void Bind() override
    {
        // A journal opened without a story leaves this empty, and an empty std::function throws
        // when it is called.
        if (_data->Story)
            Start(_data->Story);
    }
};
class SystemMediator : public WindowMediator<SystemView, SystemData> {
    bool CanCloseByEscape() const override { return false; }
    void Bind() override {}
};
class BrokenMediator : public WindowMediator<BrokenView, BrokenData> {
    void Bind() override { throw std::runtime_error("no map"); }
};

class WindowsManagerTest : public UITest {
protected:
    void SetUp() override
    {
        UITest::SetUp();
        auto& modules = Get<ModuleManager>();
        modules.AddWindow<RateUsMediator>([](Build& b, RateUsView&) {
            b.Window(Size(600, 600), [&] {
                b.CloseButton();
                b.Button("five", Size(300, 120), "FIVE");
                b.Button("why", Bottom(70).Sized(300, 120), "WHY");
            });
        });
        modules.AddWindow<JournalMediator>();
        modules.AddWindow<SystemMediator>();
        modules.AddWindow<BrokenMediator>();
        windows = &Get<WindowsManager>();

        windows->SHOW.Add(windows, [this](WindowId id) { Tell("show", id); });
        windows->OPEN.Add(windows, [this](WindowId id, const AnyWindowData&) { Tell("open", id); });
        windows->HIDE.Add(windows, [this](WindowId id) { Tell("hide", id); });
        windows->CLOSE.Add(windows, [this](WindowId id) { Tell("close", id); });
    }

    void Tell(std::string_view what, WindowId id) { story += fmt::format("{}-{} ", what, NameOf(id)); }

    std::string story;
    Ref<WindowsManager> windows;
};

}

TEST_F(WindowsManagerTest, AWindowBringsItsAnswerHome)
{
    Task<RateUsData> rating = windows->Ask(RateUsData{});
    player.Steps(30);
    // The result may be read only once the task is done, so these two checks stop the test if they
    // fail.
    ASSERT_TRUE(player.Press("five"));
    ASSERT_TRUE(rating.IsDone());
    EXPECT_EQ(rating.Result().Stars, 5);
    EXPECT_EQ(story, "show-RateUsWindow open-RateUsWindow hide-RateUsWindow close-RateUsWindow ");

    player.Steps(30);
    // Opening and closing a window must not leave new objects inactive.
    EXPECT_TRUE(SceneObject::Create("probe")->IsActive());
    EXPECT_FALSE(FindAnywhere<RateUsView>());
}

TEST_F(WindowsManagerTest, ListenersKnowARecordByItsClass)
{
    std::vector<int32_t> stars;
    windows->OPEN.Add(windows, [&](WindowId, const AnyWindowData& data) {
        // As() gives null for a record of another class. The journal therefore adds -1, while the
        // rating adds its 3 stars.
        auto rating = data.As<RateUsData>();
        stars.push_back(rating ? rating->Stars : -1);
    });
    windows->Open(RateUsData{.Stars = 3});
    windows->Open(WindowId::JournalPopup);
    EXPECT_EQ(stars, (std::vector{3, -1}));
}

TEST_F(WindowsManagerTest, TheTopmostWindowOfEachTypeIsTheCurrentOne)
{
    windows->Open(JournalData{});
    windows->Open(SystemData{});
    windows->Open(RateUsData{}); // below the popup
    // JournalPopup lies among the windows in spite of its name, as the check after the two
    // closings shows. Only SystemPopup is in the layer of popups here.
    EXPECT_EQ(windows->CurrentWindowId(), WindowId::RateUsWindow);
    EXPECT_EQ(windows->CurrentPopupId(), WindowId::SystemPopup);

    // Escape goes to the popup on top. When that refuses, the click must not pass on to a window
    // below, so all three stay open.
    windows->SendEscapeClick(); // which it refuses
    EXPECT_EQ(windows->TotalOpened(), 3);
    windows->Close(WindowId::RateUsWindow);
    windows->Close(WindowId::SystemPopup);
    EXPECT_EQ(windows->CurrentWindowId(), WindowId::JournalPopup);
    windows->SendEscapeClick();
    EXPECT_EQ(windows->CurrentWindowId(), WindowId::Undefined);
    EXPECT_EQ(windows->CurrentPopupId(), WindowId::Undefined);
}

TEST_F(WindowsManagerTest, HandlersMayOpenAndCloseWindows)
{
    // A window that closes itself while it opens still sends all events. A window that opens itself again
    // stays open.
    windows->SHOW.Add(windows, [this](WindowId id) {
        if (id == WindowId::JournalPopup)
            windows->Close(id);
    });
    windows->CLOSE.Add(windows, [this](WindowId id) {
        if (id == WindowId::RateUsWindow)
            windows->Open(RateUsData{});
    });
    windows->Open(JournalData{});
    EXPECT_EQ(story, "show-JournalPopup open-JournalPopup hide-JournalPopup close-JournalPopup ");

    windows->Open(RateUsData{});
    windows->Open(SystemData{});
    // The rating opens again from its own CLOSE event while CloseAll() is still at work. That new
    // window has to survive, and its button has to work.
    windows->CloseAll();
    EXPECT_EQ(windows->TotalOpened(), 1);
    player.Steps(30);
    EXPECT_TRUE(player.Press("five"));
}

TEST_F(WindowsManagerTest, WhoWaitsForAWindowThatCannotOpenGoesOn)
{
    bool isChainFinished = false;
    BrokenData map;
    map.OnChainFinished = [&] { isChainFinished = true; };
    Task<BrokenData> asked = windows->Ask(std::move(map));
    // Bind() throws while the window opens, and the task is done before Ask() returns. The end of
    // the chain and the close event come with later steps, and no show, open or hide is sent.
    EXPECT_TRUE(asked.IsDone());
    EXPECT_EQ(windows->TotalOpened(), 0);
    EXPECT_EQ(story, "");
    player.Steps(2);
    EXPECT_TRUE(isChainFinished);
    EXPECT_EQ(story, "close-MapWindow ");
    EXPECT_FALSE(FindAnywhere<BrokenView>());
}

TEST_F(WindowsManagerTest, AChainLastsAsLongAsItsWindowsFollowEachOther)
{
    windows->Open(RateUsData{});
    // A rating is open already, so this one waits and opens when the first is closed.
    Task<> chain = windows->ShowChain(RateUsData{});
    player.Steps(30);
    ASSERT_TRUE(player.Press("five")); // presses the button of the window that was already open
    player.Steps(30);
    ASSERT_TRUE(player.Press("why"));
    player.Steps(30);
    // The second rating has led to the journal, which now carries the chain. Closing the journal
    // ends the chain at once, without another step.
    EXPECT_FALSE(windows->IsOpened(WindowId::RateUsWindow));
    EXPECT_FALSE(chain.IsDone());
    windows->Close(WindowId::JournalPopup);
    EXPECT_TRUE(chain.IsDone());
}

TEST_F(WindowsManagerTest, AWindowThatIsThereAlreadyKeepsNobodyWaiting)
{
    windows->Open(JournalData{});
    bool isChainFinished = false;
    JournalData another;
    another.OnChainFinished = [&] { isChainFinished = true; };
    // Open() doesn't wait for its turn as ShowChain() does, so the chain of this record ends
    // within two steps.
    windows->Open(std::move(another)); // never opens, because this window is open already
    player.Steps(2);
    EXPECT_TRUE(isChainFinished);

    Task<> chain = windows->ShowChain(RateUsData{});
    player.Steps(30);
    ASSERT_TRUE(player.Press("why")); // opens a second journal when the first one is closed
    windows->Close(WindowId::JournalPopup);
    // The journal seen here is already the second one, opened while the first was closing. The
    // chain hangs on it and ends when it closes too.
    EXPECT_TRUE(windows->IsOpened(WindowId::JournalPopup));
    EXPECT_FALSE(chain.IsDone());
    windows->Close(WindowId::JournalPopup);
    EXPECT_TRUE(chain.IsDone());
}

TEST_F(WindowsManagerTest, WhoWaitsForAnAnswerWhenTheGameEndsDoesNotGoOn)
{
    bool goesOn = false;
    windows->Open(JournalData{.Story = [&]() -> Routine {
        // A coroutine lambda keeps its captures in the lambda object, not in the coroutine. As a
        // local of the waiting story, ask stays alive as long as it is needed.
        auto ask = [this]() -> Routine { co_await windows->Ask(RateUsData{}); };
        co_await ask();
        goesOn = true;
    }});
    // The story still waits two routines deep. goesOn lives outside the game, so it can be read
    // after the end.
    game->Dispose();
    EXPECT_FALSE(goesOn);
}

TEST_F(WindowsManagerTest, TwoQuickTapsOnTheCrossCloseOneWindow)
{
    windows->Open(RateUsData{});
    windows->ShowChain(RateUsData{});
    player.Steps(30);
    Vec2 cross = UiToScreen(FindAnywhere<WindowView>()->close->GetTransform()->Position());
    player.Tap(cross);
    // The first tap closes one rating and lets the waiting one open in the same place. This tap
    // comes too early for the new cross, which works only after the steps.
    player.Tap(cross);
    player.Steps(30);
    EXPECT_EQ(windows->TotalOpened(), 1);
    player.Tap(cross);
    EXPECT_EQ(windows->TotalOpened(), 0);
}

TEST_F(WindowsManagerTest, ATapBesideTheCardClosesIt)
{
    Vec2 screen = Screen::Area().Size(), below(screen.x / 2, 20);
    player.Tap(screen * 0.6f); // on what opens it
    windows->Open(RateUsData{});
    // This tap follows right after opening and must not close the window. After 30 steps the same
    // place does.
    player.Tap(below); // on something else that lay there
    player.Steps(30);
    player.Tap(screen * 0.6f); // on the card
    EXPECT_EQ(windows->TotalOpened(), 1);
    player.Tap(below);
    EXPECT_EQ(windows->TotalOpened(), 0);
}

namespace {

// Players, and handlers of the windows' own events, do whatever comes to their minds.
class WindowsTurmoilTest : public WindowsManagerTest {
protected:
    void SetUp() override
    {
        WindowsManagerTest::SetUp();
        // Act() raises depth and its events come back here, so the nesting ends at three.
        // Otherwise each event could set off more events without end.
        auto meddle = [this](WindowId) {
            if (depth < 3 && random() % 3 == 0)
                Act();
        };
        for (auto event : {&WindowsManager::SHOW, &WindowsManager::HIDE, &WindowsManager::CLOSE})
            (windows.Get()->*event).Add(windows, meddle);
        // OPEN passes a record as well, so it doesn't fit into the loop above.
        windows->OPEN.Add(windows, [=](WindowId id, const AnyWindowData&) { meddle(id); });
    }

    void Act()
    {
        ++depth;
        WindowId id = ids[random() % std::size(ids)];
        switch (random() % 8) {
        case 0:
            windows->CloseAll();
            break;
        case 1:
            windows->SendEscapeClick();
            break;
        case 2:
            // Aims beside the cards, which closes a window that can already be used.
            player.Tap({300, 20});
            break;
        // Five of eight draws land here and turn the chosen window over: open if closed, closed if
        // open.
        default:
            windows->IsOpened(id) ? windows->Close(id) : windows->Open(id);
        }
        --depth;
    }

    // From the lowest to the topmost.
    std::vector<std::string> Shown(UILayer layer)
    {
        std::vector<std::string> names;
        for (SceneObject* view : Get<UILayers>().GetLayer(layer).GetCanvas()->Object()->Children()) {
            // A closed window may stay on the canvas for a while, so only views that still take
            // input count as open.
            if (view->Get<WindowView>() && !view->IsDestroyed() && view->Get<CanvasGroup>()->interactable)
                names.push_back(view->Name());
        }
        return names;
    }

    static constexpr WindowId ids[] = {WindowId::RateUsWindow, WindowId::JournalPopup, WindowId::SystemPopup,
        WindowId::LanguagePopup, WindowId::ConfirmationPopup};
    // A fixed seed makes each run draw the same numbers, so a failure comes back at the same turn.
    std::mt19937 random{1};
    int32_t depth = 0;
};

}

TEST_F(WindowsTurmoilTest, TheScreenShowsWhatTheManagerSays)
{
    size_t most = 0;
    for (int32_t i = 0; i < 2000; ++i) {
        Act();
        // With 0 to 2 steps a turn, new actions often meet windows that are still opening or
        // closing.
        player.Steps(int32_t(random() % 3));
        auto opened = Shown(UILayer::WINDOWS), popups = Shown(UILayer::POPUP);
        EXPECT_EQ(NameOf(windows->CurrentWindowId()), opened.empty() ? "Undefined" : opened.back());
        EXPECT_EQ(NameOf(windows->CurrentPopupId()), popups.empty() ? "Undefined" : popups.back());
        // The topmost names were compared above, so the order no longer matters and both layers
        // can be joined.
        opened.insert(opened.end(), popups.begin(), popups.end());
        ASSERT_EQ(opened.size(), windows->TotalOpened()) << i;
        // Counting to exactly 1 also finds a window that is on the screen twice.
        for (WindowId id : ids)
            EXPECT_EQ(windows->IsOpened(id), std::ranges::count(opened, NameOf(id)) == 1);
        most = std::max(most, opened.size());
    }
    // Makes sure that the random actions really had all five windows open at once at some turn.
    // Without it the test could pass on an almost empty screen.
    EXPECT_EQ(most, std::size(ids));
}
