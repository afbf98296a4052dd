/*
 * Scenes are registered as functions that create objects, and the test steps the runtime by hand
 * to see when a load or unload takes effect and which roots remain.
 */
#include "engine/scene/Scenes.h"

#include "base/Post.h"
#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"

using namespace Engine;

TEST(Scenes, ReplacesAllButTheLastingObjects)
{
    Runtime runtime({.manual = true});
    Scenes::Add("Main", [] { SceneObject::Create("board"); });
    Scenes::Add("Splash", [] { SceneObject::Create("logo"); });

    auto service = SceneObject::Create("service");
    // Keeping a child keeps its whole tree: service is the one root left at the end.
    Scenes::KeepAcross(SceneObject::Create("part", service));

    auto loading = Scenes::Load("Main");
    EXPECT_FALSE(FindByName("board"));
    runtime.Step();
    EXPECT_TRUE(loading.IsDone());
    EXPECT_TRUE(FindByName("board"));

    Scenes::Unload("Splash"); // unloading a scene that isn't loaded does nothing
    // The posted call runs inside the next step, so its load must wait for the step after.
    Post([] { Scenes::Load("Splash"); });
    runtime.Step();
    EXPECT_FALSE(FindByName("logo")) << "never in the frame of the call";
    runtime.Step();
    EXPECT_TRUE(FindByName("logo"));
    EXPECT_FALSE(FindByName("board"));

    Scenes::Unload("Splash");
    runtime.Step();
    EXPECT_EQ(SceneRoots(), std::vector{service.Get()});
}
