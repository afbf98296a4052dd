/*
 * Keeps the list of enabled cameras and converts between world and screen. WorldToScreen and
 * ScreenToWorld are each other's inverse: both go through the camera's view and scale by
 * PixelsPerUnit at the point's distance. ScreenRay builds on ScreenToWorld. Only the position and
 * rotation of the object count, not its scale.
 */
#include "engine/scene/Camera.h"

#include "engine/assets/Texture.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Property.h"
#include "engine/scene/Transform.h"

#include <glm/gtc/quaternion.hpp>

namespace Engine {

// Handles, because a derived class may forget to call the inherited OnDisable.
static std::vector<Ref<Camera>> cameras;

const std::vector<Ref<Camera>>& Camera::All()
{
    // The caller gets the shared list itself, so enabling or disabling a camera while walking
    // through it invalidates the iterators.
    std::erase(cameras, nullptr);
    return cameras;
}
void Camera::OnEnable()
{
    cameras.push_back(this);
}
void Camera::OnDisable()
{
    std::erase(cameras, this);
}

Vec2 Camera::PictureSize() const
{
    return target ? Vec2(target->Width(), target->Height()) : Vec2(Screen::Width(), Screen::Height());
}

float Camera::PixelsPerUnit(float distance) const
{
    // At distance 10, 60 degrees show 10 * tan(30°) = 5.77 units above the middle; a picture 1080
    // pixels high then has 540 / 5.77 = 93.5 pixels per unit.
    float halfHeight = isOrthographic ? orthographicSize : distance * std::tan(glm::radians(fieldOfView) / 2);
    return PictureSize().y / 2 / (halfHeight == 0 ? 1e-6f : halfHeight);
}

Vec3 Camera::ToView(const Vec3& worldPoint) const
{
    Ref<Transform> eye = GetTransform();
    return glm::inverse(eye->Rotation()) * (worldPoint - eye->Position());
}

Vec3 Camera::WorldToScreen(const Vec3& worldPoint) const
{
    Vec3 seen = ToView(worldPoint);
    return {PictureSize() / 2.f + Vec2(seen) * PixelsPerUnit(seen.z), seen.z};
}

Vec3 Camera::ScreenToWorld(const Vec3& screenPoint) const
{
    Vec3 seen{(Vec2(screenPoint) - PictureSize() / 2.f) / PixelsPerUnit(screenPoint.z), screenPoint.z};
    Ref<Transform> eye = GetTransform();
    return eye->Position() + eye->Rotation() * seen;
}

Ray Camera::ScreenRay(const Vec2& screenPoint) const
{
    // In perspective all rays leave the eye. Without it each pixel has its own origin at distance
    // 0, and the rays run parallel.
    Vec3 origin = isOrthographic ? ScreenToWorld({screenPoint, 0}) : GetTransform()->Position();
    return {origin, Normalized(ScreenToWorld({screenPoint, 1}) - origin)};
}

const std::vector<Property>& Camera::Properties() const
{
    static const auto properties =
        JoinProperties(Component::Properties(), {
                                                    {"fieldOfView", &Camera::fieldOfView},
                                                    {"orthographicSize", &Camera::orthographicSize},
                                                    {"background", &Camera::background},
                                                    {"depth", &Camera::depth},
                                                });
    return properties;
}

}
