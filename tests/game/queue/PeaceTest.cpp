/*
 * Checks when WindowsQueueManager lets something disturb the player. One test goes through a table
 * of occupations, from an open window to a lost connection, and compares what is still allowed
 * during each. The other queues two windows behind a lesson and sees them come in one after the
 * other. Both count on the fixture starting in full peace, with nothing open and no lesson active.
 */
#include "game/queue/WindowsQueueManager.h"

#include "app/kit/ZandorraManager.h"
#include "engine/services/DeviceCard.h"
#include "engine/services/Store.h"
#include "game/BoardFixture.h"
#include "game/ITutorials.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/rewards/CollectAction.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/EventTransitionManager.h"
#include "ui/core/PreloaderManager.h"
#include "ui/popups/LoadingPopup.h"
#include "ui/popups/SystemPopup.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowMediator.h"

using namespace Game;

namespace {

// A tutorial manager under the test's control: one flag makes a lesson both active and talking,
// and every tutorial counts as finished.
struct Lesson : Manager, ITutorials {
    bool IsActive() const override { return isActive; }
    bool IsTalking() const override { return isActive; }
    bool IsFinished(TutorialType) const override { return true; }

    bool isActive = false;
};

// The name is a template parameter, so each window gets data, view and mediator types of its own
// without any further code.
template <WindowName name> struct PlainData : WindowData<name> {};
template <WindowName name> struct PlainView : Component {};
template <WindowName name> struct PlainMediator : WindowMediator<PlainView<name>, PlainData<name>> {
    void Bind() override {}
};

struct PeaceTest : BoardFixture {
    // The lesson is installed through the fixture's callback, so it is in place when the members
    // below are bound. The cast of that member is valid only because of this.
    PeaceTest()
        : BoardFixture(
              "{}", {}, 10, [](IContext& game) { game.Install<ITutorials>(std::make_shared<Lesson>()); })
    {
        Get<ModuleManager>().AddWindow<PlainMediator<"CalendarWindow">>();
        Get<ModuleManager>().AddWindow<PlainMediator<"FriendsWindow">>();
    }

    // Turns the four answers into one string, so a single comparison checks them all and a failure
    // shows which one differs. Complete peace reads "glance pause rest free", and "" means that
    // nothing is allowed.
    std::string Left() const
    {
        std::string left = queue.MayDisturb(Peace::Glance) ? "glance " : "";
        left += queue.MayDisturb(Peace::Pause) ? "pause " : "";
        left += queue.MayDisturb(Peace::Rest) ? "rest " : "";
        return left + (queue.IsPlayerFree() ? "free" : "");
    }

    Lesson& lesson = static_cast<Lesson&>(Get<ITutorials>());
    WindowsQueueManager& queue = Get<WindowsQueueManager>();
    WindowsManager& windows = Get<WindowsManager>();
};

}

TEST_F(PeaceTest, KnowsWhatThePlayerIsBusyWith)
{
    auto& preloader = Get<PreloaderManager>();
    auto& clouds = Get<EventTransitionManager>();
    auto& help = Get<ZandorraManager>();
    auto& app = Get<AppStateManager>();
    // The state is copied into the inner function, because that one is called long after switchTo
    // has returned.
    auto switchTo = [this](GameState state) { return [=, this] { states->SwitchToState(state); }; };
    struct Moment {
        const char* name;
        std::function<void()> begin, end;
        const char* left;
    };
    // The rows run in this order within one game, so each has to restore full peace with its end.
    // The lost connection has no way back and therefore stands last.
    const Moment moments[] = {
        {"a lesson", [&] { lesson.isActive = true; }, [&] { lesson.isActive = false; }, "free"},
        {"a window", [&] { windows.Open(PlainData<"CalendarWindow">()); }, [&] { windows.CloseAll(); },
            "glance pause "},
        {"a notice", [&] { windows.Open(SystemPopupData{}); }, [&] { windows.CloseAll(); }, ""},
        {"an answer on its way", [&] { windows.Open(LoadingPopupData{}); }, [&] { windows.CloseAll(); }, ""},
        {"a find",
            [&] {
                Get<ActionManager>().AddAction<CollectAction>(CollectedItem{.Picture = "icon_shield",
                    .Start = lobby->playButton->GetTransform(),
                    .End = lobby->gameHud->shields->GetTransform()});
            },
            [&] { Seconds(2); }, "glance free"},
        {"a throw", switchTo(GameState::Turn), switchTo(GameState::Idle), "glance "},
        {"free throws",
            [&] {
                // Unlimited throws run out by themselves after a second, so this row needs no end
                // of its own.
                Get<GameDiceProgressManager>().SetUnlimitExpiresAt(
                    Get<INtpTimer>().GetTime().dateTime + TimeSpan::FromSeconds(1));
            },
            [] {}, "glance pause free"},
        {"the way to town", switchTo(GameState::City), switchTo(GameState::Idle), "glance "},
        {"the loading screen", [&] { preloader.Show(); }, [&] { preloader.Hide(); }, ""},
        {"the clouds", [&] { clouds.Show(); }, [&] { clouds.Hide(); }, ""},
        {"the help", [&] { help.ShowSupport(); }, [&] { help.ClosePages(); }, ""},
        {"the store's question", [] { AskForPayment({}); },
            [this] { EXPECT_TRUE(player.Until([this] { return player.Press("CANCEL"); })); }, ""},
        {"a lost connection", [&] { app.SwitchToState(AppState::ConnectionError); }, [] {}, ""},
    };
    for (const Moment& moment : moments) {
        // Full peace is checked before every row, which catches a previous one that didn't clean
        // up.
        EXPECT_EQ(Left(), "glance pause rest free") << "before " << moment.name;
        moment.begin();
        EXPECT_EQ(Left(), moment.left) << "during " << moment.name;
        moment.end();
        // Gives closing windows time to leave and lets the one second of unlimited throws pass.
        Seconds(1);
    }
}

TEST_F(PeaceTest, LetsInOneAtATime)
{
    // A lesson forbids Peace::Rest, so both windows have to wait although nothing else is open.
    lesson.isActive = true;
    queue.ShowAfterThrow(PlainData<"CalendarWindow">(), Peace::Rest);
    queue.ShowAfterThrow(PlainData<"FriendsWindow">(), Peace::Rest);
    Seconds(1);
    EXPECT_EQ(windows.TotalOpened(), 0);
    lesson.isActive = false;
    for (WindowId next : {WindowId::CalendarWindow, WindowId::FriendsWindow}) {
        Seconds(1);
        // The second window stays in the queue while the first is open, so the total is one in
        // both passes and never two.
        EXPECT_EQ(windows.TotalOpened(), 1);
        windows.Close(next);
    }
}
