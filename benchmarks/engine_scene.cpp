/*
 * Measures the scene tree: frames with objects at rest, frames in which all but the root turn, and
 * copying and destroying a tree. All three start from the same two-level tree.
 */
#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

#include <benchmark/benchmark.h>

using namespace Engine;

namespace {

class Still : public Component {};

class Spinner : public Component {
public:
    void OnUpdate() override { GetTransform()->Rotate({0, 1, 0}, 1); }
};

Ref<SceneObject> MakeTree(int objects)
{
    auto root = SceneObject::Create("root");
    // Every tenth object goes under the root, and the nine after it go under that one: 10 becomes
    // child 1, and 11 to 19 find it with ChildAt(1). The order matters, as a parent must exist
    // before its children ask for it. The root comes on top of the count.
    for (int i = 0; i < objects; ++i)
        SceneObject::Create("object", i % 10 ? root->ChildAt(i / 10) : root)->Add<Still>();
    return root;
}

}

static void FrameWithThousandObjectsAtRest(benchmark::State& state)
{
    Runtime runtime({.manual = true});
    MakeTree(1000);
    for (auto _ : state)
        runtime.Step(1 / 60.f);
}
BENCHMARK(FrameWithThousandObjectsAtRest);

static void FrameWithThousandMovingObjects(benchmark::State& state)
{
    Runtime runtime({.manual = true});
    auto root = MakeTree(1000);
    for (const auto& still : root->FindAllBelow<Still>())
        still->Object()->Add<Spinner>();
    for (auto _ : state)
        runtime.Step(1 / 60.f);
}
BENCHMARK(FrameWithThousandMovingObjects);

static void CopyAndDestroyHundredObjects(benchmark::State& state)
{
    Runtime runtime({.manual = true});
    auto row = MakeTree(100);
    for (auto _ : state) {
        // The step is timed too, so work that Clone and Destroy leave to the frame is counted.
        Destroy(Clone(row));
        runtime.Step(1 / 60.f);
    }
}
BENCHMARK(CopyAndDestroyHundredObjects);
