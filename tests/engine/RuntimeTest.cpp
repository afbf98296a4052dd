/*
 * Steps the frame loop by hand and checks the order of calls within a frame, what ends together
 * with a runtime, and that a settled scene allocates no memory. Walker and the listeners append a
 * word to one shared string for each call, so a whole frame can be compared with a single text.
 * The allocation test counts through the hooks of a sanitizer's allocator, so it needs a build
 * that has one.
 */
#include "engine/Runtime.h"

#include "base/Waits.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/platform/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"

#include <sanitizer/allocator_interface.h>

using namespace Engine;

namespace {

std::string calls;

class Walker : public Component {
public:
    void OnUpdate() override { calls += "update "; }
    void OnLateUpdate() override { calls += "late "; }
    void OnQuit() override { calls += "quit "; }
    void OnDestroy() override { calls += "destroy "; }

    Routine Walk()
    {
        // The wait comes before the word, so "routine " marks a frame in which the routine went
        // on, not its start.
        for (;;) {
            co_await NextFrame();
            calls += "routine ";
        }
    }
};

}

TEST(Runtime, RunsUntilTheApplicationQuits)
{
    int frames = 0;
    Runtime runtime({.manual = true});
    auto walker = SceneObject::Create("walker")->Add<Walker>();
    runtime.END_OF_FRAME.Add(walker.Get(), [&] {
        // Quits at the end of the third frame; if Run began another one, the count would be 4.
        if (++frames == 3)
            App::Quit();
    });
    runtime.Run();
    EXPECT_EQ(frames, 3);
}

TEST(Runtime, RunsAFrameInOrder)
{
    calls.clear();
    {
        Runtime runtime({.manual = true});
        auto walker = SceneObject::Create("walker")->Add<Walker>();
        walker->Start(walker->Walk());
        runtime.AFTER_LATE.Add(walker.Get(), [] { calls += "after "; });
        runtime.END_OF_FRAME.Add(walker.Get(), [] { calls += "end "; });
        Post([] { calls += "posted "; });
        runtime.Step(0.1f);
        // std::exchange also empties the string, so the next check sees only what came after this
        // one.
        EXPECT_EQ(std::exchange(calls, {}), "posted update routine late after end ");

        // Disabling the component stops OnUpdate and OnLateUpdate, while its routine and its
        // listeners go on.
        walker->SetEnabled(false);
        runtime.Step(0.1f);
        EXPECT_EQ(std::exchange(calls, {}), "routine after end ");

        // Switching the object off ends its routine for good. The one started next is therefore
        // alone, and "routine " appears once and not twice, even though the component is still
        // disabled.
        SetActive(walker, false);
        SetActive(walker, true);
        EXPECT_EQ(walker->Start(walker->Walk()).State(), RoutineState::Running);
        runtime.Step(0.1f);
        EXPECT_EQ(std::exchange(calls, {}), "routine after end ");

        // The delay of 0.15 has not passed after one step of 0.1, but it has after two, at 0.2.
        Destroy(walker->Object(), 0.15f);
        runtime.Step(0.1f);
        EXPECT_TRUE(walker);
        runtime.Step(0.1f);
        EXPECT_FALSE(walker);
        // Exists only to be ended by the runtime at the closing brace. The string is cleared after
        // it is made, since the first walker has already added its own "destroy ".
        SceneObject::Create("another")->Add<Walker>();
        calls.clear();
    }
    EXPECT_EQ(calls, "quit destroy ");
}

TEST(Runtime, LeavesNothingToTheNextOne)
{
    calls.clear();
    // Outlives both runtimes, so the listener and the tween can't go away because their owner
    // dies; the end of the runtime has to remove them.
    Tracked lasting;
    // The tween lasts 9 seconds and is still running when its runtime ends. If that woke the
    // waiting coroutine, "late" could turn up among the roots of the next run.
    auto follow = [](Tween tween) -> Task<> {
        co_await tween.GetTask().Ended();
        SceneObject::Create("late");
    };
    for (int run = 0; run < 2; ++run) {
        Runtime runtime({.manual = true});
        EXPECT_TRUE(SceneRoots().empty());
        // In the second run this would reach a listener left over from the first and add "text ".
        SceneObject::Create("text")->Add<Text>()->SetText("new");
        runtime.Step();
        EXPECT_EQ(calls, "");

        TextContent::TEXT_CHANGED.Add(&lasting, [](TextContent&) { calls += "text "; });
        follow(Tween::Change(&lasting, 0.f, 1.f, 9, [](float) {}));
    }
}

static thread_local int allocations = 0; // other threads may be busy

TEST(Runtime, AllocatesNothingWhileTheSceneRests)
{
    Runtime runtime({.manual = true});
    SceneObject::Create("events")->Add<EventSystem>();
    auto canvas = SceneObject::Create("canvas")->Add<Canvas>();
    auto column = SceneObject::Create("column", canvas->Object())->Add<Column>();
    for (int i = 0; i < 5; ++i)
        SceneObject::Create("button", column->Object())
            ->Add<Button>()
            ->Object()
            ->Add<Text>()
            ->SetText("press");

    SkeletonData data("hero", "idle 0.2 loop step@0.1");
    auto hero = SceneObject::Create("hero", canvas->Object())->Add<Skeleton>();
    hero->SetData(&data);
    hero->Set(0, "idle", true);
    // The tweens, like the routine below, repeat without end, at most 0.3 seconds a round, so they
    // start over several times in the 100 / 60 = 1.67 seconds that are measured.
    Tween::PunchScale(hero, {1, 1, 1}, 0.3f).Repeat();
    Sequence().Append(Tween::Fade(hero, 0, 0.1f)).Append(Tween::Fade(hero, 1, 0.1f)).Repeat();
    hero->Start([]() -> Routine {
        for (;;)
            co_await Seconds(0.1);
    });
    auto run = [&] {
        for (int i = 0; i < 100; ++i)
            runtime.Step(1 / 60.f);
    };
    run(); // until all lists have their size
    // Static, so that a repeated test doesn't install a second pair and count each allocation
    // twice. The result is 0 if the hooks were not accepted, and then a count of 0 would prove
    // nothing.
    static const int counting = __sanitizer_install_malloc_and_free_hooks(
        [](const volatile void*, size_t) { ++allocations; }, [](const volatile void*) {});
    ASSERT_TRUE(counting);
    allocations = 0;
    run();
    EXPECT_EQ(allocations, 0);
}
