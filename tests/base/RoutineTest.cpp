/*
 * Drives routines frame by frame on a manual main loop and compares the text they append to a
 * shared story with the expected order. View hosts the routines, and its isActive decides whether
 * one may start. A test starts routines on the view, steps the loop, and may stop them or destroy
 * the view midway to see what becomes of them.
 */
#include "base/Routine.h"
#include "base/MainLoop.h"
#include "base/Waits.h"
#include "base/Workers.h"

using namespace Base;

namespace {

struct View : RoutineHost, Tracked {
    explicit View(std::string& story) : story(story) {}
    bool MayRun() const override { return isActive; }

    Routine Count(int steps)
    {
        // A null shared_ptr still calls its deleter, so this local writes "freed " when the
        // coroutine frame is destroyed, whether the routine finished or was stopped. It refers to
        // the string itself, not to the View, which may be gone by then.
        auto freed = std::shared_ptr<void>(nullptr, [&story = story](void*) { story += "freed "; });
        for (int i = 0; i < steps; ++i) {
            story += fmt::format("{} ", i);
            co_await NextFrame();
        }
    }
    Routine Fail()
    {
        co_await NextFrame();
        throw std::runtime_error("logged");
    }

    std::string& story;
    bool isActive = true;
};

class RoutineTest : public testing::Test {
protected:
    void Frames(int count)
    {
        for (int i = 0; i < count; ++i)
            loop.Step(0.1);
    }

    MainLoop loop{{.manual = true}};
    std::string story;
    std::unique_ptr<View> view = std::make_unique<View>(story);
    Tracked listener;
};

}

TEST_F(RoutineTest, RunsItsFirstStepInsideStartAndEndsWithItsHost)
{
    RoutineHandle short1 = view->Start(view->Count(1));
    EXPECT_EQ(story, "0 ");
    Frames(1);
    EXPECT_EQ(short1.State(), RoutineState::Done);
    // The routine has already ended, so the call is made at once: "done " stands before the second
    // "0 ".
    short1.OnEnd(&listener, [&] { story += "done "; });

    RoutineHandle endless = view->Start(view->Count(100));
    endless.OnEnd(&listener, [&] { story += "told "; });
    // This listener dies at the end of the statement, so its call must be dropped.
    endless.OnEnd(std::make_unique<Tracked>().get(), [&] { story += "to the dead "; });
    view.reset();
    Frames(2);
    EXPECT_EQ(endless.State(), RoutineState::Stopped);
    EXPECT_EQ(story, "0 freed done 0 freed told ");
}

TEST_F(RoutineTest, MayStopItselfOrEndItsHostAndRunsOnToItsNextWait)
{
    RoutineHandle self =
        view->Start([&, text = std::string("still here, and longer than a short text")]() -> Routine {
            co_await NextFrame();
            // Neither this stop nor the end of the host may free the running frame, because text
            // is still read below.
            view->Stop(self);
            view.reset();
            story += text.substr(0, 10) + " ";
            co_await Base::Frames(0); // no real wait
            story += "and on ";
            co_await NextFrame();
            story += "never";
        });
    Frames(3);
    EXPECT_EQ(self.State(), RoutineState::Stopped);
    EXPECT_EQ(story, "still here and on ");
}

TEST_F(RoutineTest, IsRefusedByAnInactiveHost)
{
    view->isActive = false;
    // The body never begins, so not even its "freed " appears.
    EXPECT_EQ(view->Start(view->Count(1)).State(), RoutineState::Stopped);
    EXPECT_EQ(story, "");
    view->Stop(RoutineHandle());
}

TEST_F(RoutineTest, WhoWaitsForAnotherGoesOnInEveryCase)
{
    ExpectError("View: logged");
    auto handles =
        std::array{view->Start(view->Count(1)), view->Start(view->Count(9)), view->Start(view->Fail())};
    story.clear();
    RoutineHost::Shared().Start([&, handles]() -> Routine {
        for (const RoutineHandle& handle : handles)
            story += co_await handle ? "yes " : "no ";
        story += co_await view->Fail() ? "yes " : "no ";
    });
    // The stop writes the first "freed " at once; the second comes when Count(1) finishes. Only
    // that routine yields "yes ".
    view->Stop(handles[1]);
    Frames(3);
    EXPECT_EQ(story, "freed freed yes no no no ");
    EXPECT_EQ(handles[2].State(), RoutineState::Failed);
}

TEST_F(RoutineTest, ARoutineAwaitedDirectlyEndsWithTheOuterOne)
{
    RoutineHandle outer = view->Start([&]() -> Routine {
        co_await view->Count(2);
        story += "between ";
        co_await view->Count(100);
    });
    Frames(3);
    view->Stop(outer);
    Frames(2);
    EXPECT_EQ(story, "0 1 freed between 0 1 freed ");
}

TEST_F(RoutineTest, IsNotResumedByAWorkerOnceItsHostIsGone)
{
    view->Start([&]() -> Routine {
        co_await OnWorker();
        co_await OnMain();
        story += "never";
    });
    view.reset();
    Frames(2);
    EXPECT_EQ(story, "");
}
