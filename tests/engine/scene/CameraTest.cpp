/*
 * Checks that a camera maps places to the screen and back, and that rays find the nearest
 * collider. The runtime is created before the camera, and bodies are added to its scene by
 * AddBody. Hit puts the result of a ray into one text, so name and distance are compared together.
 */
#include "engine/scene/Camera.h"

#include "engine/Runtime.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

using namespace Engine;

namespace {

class CameraTest : public testing::Test {
protected:
    Runtime runtime{{.manual = true}};
    Ref<Camera> camera = SceneObject::Create("camera")->Add<Camera>();

    // Adds a collider at this place. Its parent is scaled by two, which doubles the collider, too.
    template <class T> static Ref<T> AddBody(const std::string& name, Vec3 position)
    {
        // SetPosition below places the body in the world, so the parent's scale doubles its size
        // but not its distance.
        auto parent = SceneObject::Create("parent of " + name);
        parent->GetTransform()->SetLocalScale({2, 2, 2});
        auto object = SceneObject::Create(name, parent);
        object->GetTransform()->SetPosition(position);
        return object->Add<T>();
    }

    static std::string Hit(Vec3 origin, Vec3 direction, uint32_t layers = ~0u)
    {
        // With a direction of length one, the distance is in units of the world.
        RayHit hit = Raycast({origin, Normalized(direction)}, layers);
        return hit.object ? fmt::format("{} {:.2f}", hit.object->Name(), hit.distance) : "nothing";
    }
};

}

TEST_F(CameraTest, ProjectsThereAndBack)
{
    // Fixes the screen's size, so that its middle is {360, 640}.
    Screen::Inject(720, 1280);
    camera->GetTransform()->SetPosition({0, 10, -10});
    camera->GetTransform()->SetEulerAngles({45, 0, 0});

    for (bool isOrthographic : {false, true}) {
        camera->isOrthographic = isOrthographic;
        Vec3 centre = camera->WorldToScreen({0, 0, 0});
        EXPECT_NEAR(centre.x, 360, 0.01f);
        EXPECT_NEAR(centre.y, 640, 0.01f);
        // The eye looks straight at the origin from {0, 10, -10}, so the depth is the full
        // distance, sqrt(100 + 100).
        EXPECT_NEAR(centre.z, std::sqrt(200.f), 0.001f);

        Vec3 point{1, 0.5f, 2};
        Vec3 onScreen = camera->WorldToScreen(point);
        EXPECT_GT(onScreen.x, 360);
        EXPECT_GT(onScreen.y, 640);
        EXPECT_LT(glm::distance(camera->ScreenToWorld(onScreen), point), 1e-4f);

        Ray ray = camera->ScreenRay(Vec2(onScreen));
        // The dot product gives how far along the ray its closest point lies. That point must be
        // the one projected before, so the ray passes through it.
        EXPECT_LT(glm::distance(ray.At(glm::dot(point - ray.origin, ray.direction)), point), 1e-4f);
    }
}

TEST_F(CameraTest, RaysHitTheNearestBody)
{
    AddBody<BoxCollider>("box", {0, 0, 10});
    AddBody<BoxCollider>("far", {0, 0, 20})->Object()->SetLayer(3);
    AddBody<CapsuleCollider>("capsule", {5, 0, 10});

    // The doubled box reaches 1 to each side, so its near face is at z = 9.
    EXPECT_EQ(Hit({0, 0, 0}, {0, 0, 1}), "box 9.00");
    // The mask holds only layer 3, so the ray passes through the box in front.
    EXPECT_EQ(Hit({0, 0, 0}, {0, 0, 1}, 1 << 3), "far 19.00");
    EXPECT_EQ(Hit({0, 0, 10}, {0, 0, 1}), "far 9.00"); // begins in the box
    EXPECT_EQ(Hit({0, 1.1f, 0}, {0, 0, 1}), "nothing");
    EXPECT_EQ(Hit({5, 0.9f, 0}, {0, 0, 1}), "capsule 9.00");
    // The doubled capsule has its top at y = 2, and 10 - 2 = 8. Its radius is 1, which gives the 9
    // above.
    EXPECT_EQ(Hit({5, 10, 10}, {0, -1, 0}), "capsule 8.00");
    EXPECT_EQ(Hit({5, 0, 10}, {0, 1, 0}), "nothing");

    // An inactive object no longer stops rays, so the one behind it is hit.
    FindByName("box")->SetActive(false);
    EXPECT_EQ(Hit({0, 0, 0}, {0, 0, 1}), "far 19.00");
}
