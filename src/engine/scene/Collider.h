#pragma once

#include "engine/scene/Camera.h"

namespace Engine {

// A body that rays can hit. It moves, turns and grows with its object.
class Collider : public Component {
public:
    Vec3 center{};

    void OnEnable() override;
    void OnDisable() override;

protected:
    friend struct RayHit Raycast(const Ray& ray, uint32_t layers);

    // Answers where a ray enters the body, as a multiple of `direction`, which may have any length. All
    // places are seen from the body's centre.
    virtual std::optional<float> Enter(const Vec3& origin, const Vec3& direction) const = 0;
};

class BoxCollider : public Collider {
public:
    Vec3 size{1, 1, 1};

protected:
    std::optional<float> Enter(const Vec3& origin, const Vec3& direction) const override;
};

// Upright; the height includes both round ends. No feature uses it; use a `BoxCollider`.
class CapsuleCollider : public Collider {
public:
    float radius = 0.5f;
    float height = 2;

protected:
    std::optional<float> Enter(const Vec3& origin, const Vec3& direction) const override;
};

struct RayHit {
    Ref<SceneObject> object; // missing: nothing was hit
    Vec3 point{};
    float distance = 0;
};

// The nearest object on the given layers (a bit for each). A body around the ray's origin is not hit.
RayHit Raycast(const Ray& ray, uint32_t layers = ~0u);

}
