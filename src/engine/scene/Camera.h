#pragma once

#include "base/Color.h"
#include "base/Vector.h"
#include "engine/scene/Component.h"

namespace Engine {

class RenderTexture;

// A half-line in the world; its direction has length 1.
struct Ray {
    Vec3 origin;
    Vec3 direction;

    Vec3 At(float distance) const { return origin + direction * distance; }
};

// An eye in the scene, looking along +z of its object.
class Camera : public Component {
public:
    bool isOrthographic = false;
    float fieldOfView = 60;     // degrees from top to bottom, in perspective
    float orthographicSize = 5; // half of the visible height, without perspective
    float nearest = 0.3f;       // what lies closer isn't drawn

    Color background = Colors::black;
    uint32_t cullingMask = ~0u; // a bit for each layer; 0 draws nothing
    float depth = 0;            // cameras draw in this order
    Ref<RenderTexture> target;  // none: the screen

    // All cameras that are enabled.
    static const std::vector<Ref<Camera>>& All();
    void OnEnable() override;
    void OnDisable() override;

    // The size of the picture that the camera draws, in pixels.
    Vec2 PictureSize() const;
    // How many pixels a world unit has at this distance.
    float PixelsPerUnit(float distance) const;

    // Right, up, and forward: the distance.
    Vec3 ToView(const Vec3& worldPoint) const;
    // Pixels from the lower left; z is the distance, which is negative behind the camera.
    Vec3 WorldToScreen(const Vec3& worldPoint) const;
    Vec3 ScreenToWorld(const Vec3& screenPoint) const;
    Ray ScreenRay(const Vec2& screenPoint) const;

    const std::vector<Property>& Properties() const override;
};

}
