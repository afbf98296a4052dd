#include "engine/Runtime.h"

#include "base/Waits.h"
#include "engine/platform/App.h"
#include "engine/scene/SceneObject.h"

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
        EXPECT_EQ(std::exchange(calls, {}), "posted update routine late after end ");

        walker->SetEnabled(false);
        runtime.Step(0.1f);
        EXPECT_EQ(std::exchange(calls, {}), "routine after end ");

        SetActive(walker, false);
        SetActive(walker, true);
        EXPECT_EQ(walker->Start(walker->Walk()).State(), RoutineState::Running);
        runtime.Step(0.1f);
        EXPECT_EQ(std::exchange(calls, {}), "routine after end ");

        Destroy(walker->Object(), 0.15f);
        runtime.Step(0.1f);
        EXPECT_TRUE(walker);
        runtime.Step(0.1f);
        EXPECT_FALSE(walker);
        SceneObject::Create("another")->Add<Walker>();
        calls.clear();
    }
    EXPECT_EQ(calls, "quit destroy ");
}
