/*
 * Finds the nearest enabled collider that a ray enters. Raycast moves the ray into the space of
 * each object on the wanted layers and lets the collider's Enter solve it there, around its own
 * centre. Enter answers nothing for a miss, for a body behind the ray and for an origin inside.
 */
#include "engine/scene/Collider.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace Engine {

// Handles, because a derived class may forget to call the inherited OnDisable.
static std::vector<Ref<Collider>> colliders;

void Collider::OnEnable()
{
    colliders.push_back(this);
}
void Collider::OnDisable()
{
    std::erase(colliders, this);
}

std::optional<float> BoxCollider::Enter(const Vec3& origin, const Vec3& direction) const
{
    float enter = 0, leave = INFINITY;
    for (int axis = 0; axis < 3; ++axis) {
        float half = std::abs(size[axis]) / 2;
        // A ray parallel to these two faces cannot cross them: it misses if it runs outside, and
        // otherwise this axis sets no limit.
        if (direction[axis] == 0) {
            if (std::abs(origin[axis]) > half)
                return {};
            continue;
        }
        float a = (-half - origin[axis]) / direction[axis];
        float b = (half - origin[axis]) / direction[axis];
        enter = std::max(enter, std::min(a, b));
        leave = std::min(leave, std::max(a, b));
    }
    // The ray is inside while it is between the faces of all three axes. With size 2, origin -5
    // and direction 1 on an axis, that is from 4 to 6. An origin inside leaves enter at 0.
    return enter > 0 && enter <= leave ? std::optional(enter) : std::nullopt;
}

// The smaller solution of a t^2 + 2 b t + c = 0, if it lies ahead.
static std::optional<float> FirstRoot(float a, float b, float c)
{
    // With 2b in the equation the usual factors 4 and 2 cancel. Radius 1 seen from 5 away gives a
    // = 1, b = -5, c = 24, so the root is 5 - 1 = 4.
    float inner = b * b - a * c;
    if (a == 0 || inner < 0)
        return {};
    float root = (-b - std::sqrt(inner)) / a;
    return root > 0 ? std::optional(root) : std::nullopt;
}

static std::optional<float> EnterSphere(const Vec3& origin, const Vec3& direction, float radius)
{
    return FirstRoot(glm::dot(direction, direction), glm::dot(origin, direction),
        glm::dot(origin, origin) - radius * radius);
}

std::optional<float> CapsuleCollider::Enter(const Vec3& origin, const Vec3& direction) const
{
    float half = std::max(0.f, height / 2 - radius);
    // From inside, the ray could still enter the sphere at the other end, so this has to be ruled
    // out first.
    if (glm::distance(origin, Vec3(0, glm::clamp(origin.y, -half, half), 0)) <= radius)
        return {};

    Vec2 from(origin.x, origin.z), way(direction.x, direction.z);
    auto side = FirstRoot(glm::dot(way, way), glm::dot(from, way), glm::dot(from, from) - radius * radius);
    if (side && std::abs(origin.y + direction.y * *side) <= half)
        return side;

    auto upper = EnterSphere(origin - Vec3(0, half, 0), direction, radius);
    auto lower = EnterSphere(origin + Vec3(0, half, 0), direction, radius);
    // An empty optional is less than any value, so max picks the one that was hit, or none.
    return upper && lower ? std::min(upper, lower) : std::max(upper, lower);
}

RayHit Raycast(const Ray& ray, uint32_t layers)
{
    RayHit hit{.distance = INFINITY};
    std::erase(colliders, nullptr);
    for (size_t i = 0; i < colliders.size(); ++i) { // the game's own bodies may change the list
        Ref<Collider> collider = colliders[i];
        if (!collider)
            continue;
        Ref<SceneObject> object = collider->Object();
        if (!(layers >> (object->Layer() & 31) & 1))
            continue;
        Ref<Transform> body = object->GetTransform();
        Vec3 origin = body->ToLocal(ray.origin);
        // The direction is not normalized again: it takes on the object's scale, so that the
        // multiple from Enter stays a distance in the world and can be compared between objects.
        Vec3 direction = body->ToLocal(ray.At(1)) - origin;
        auto distance = collider->Enter(origin - collider->center, direction);
        if (distance && *distance < hit.distance)
            hit = {object, ray.At(*distance), *distance};
    }
    return hit;
}

}
