#pragma once

#include "base/Ease.h"
#include "engine/platform/Input.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Transform.h"

namespace Engine {

// The touches that are meant for the scene: those that did not begin on a widget above it. A disabled event
// system locks them too.
class TouchInput : public Component {
public:
    std::span<const Touch> Touches() const { return _touches; }
    float Wheel() const { return _wheel; }

    void OnUpdate() override;
    void OnDisable() override;

private:
    std::vector<Touch> _touches;
    std::vector<int64_t> _fingers;
    float _wheel = 0;
};

// Lets the player drag the scene, pinch it, and turn the wheel, if there is a TouchInput on the same object.
// The ground is the plane of height 0.
class TouchCamera : public Component {
public:
    using Needs = Camera;

    bool inputEnabled = true;
    float wheelSensitivity = 0.4f;

    // Half of the height that is visible around the point looked at: the larger, the farther away.
    float zoomMin = 4;
    float zoomMax = 8;

    // The part of the ground, in x and z, that the player may see.
    Vec2 boundaryMin{-10, -10};
    Vec2 boundaryMax{10, 10};
    bool useBounding = true;
    float overdragMargin = 0; // how far a finger may pull the view beyond; it returns by itself

    Vec3 Position() const { return GetTransform()->Position(); }
    void SetPosition(const Vec3& position) { GetTransform()->SetPosition(position); }
    float Zoom() const;
    // Moves towards the point looked at, or away from it. Code may leave the range that players are held to.
    void SetZoom(float zoom) { Show(LookedAt(), zoom); }

    // The point on the ground that is in the middle of the picture.
    Vec3 LookedAt() const;
    // Brings a point into the middle, whatever its height.
    void Show(const Vec3& point, float zoom);
    Vec3 GroundPoint(const Ray& ray) const;

    // The nearest camera position from which nothing beyond the boundaries shows.
    Vec3 ClampToBoundaries(const Vec3& position, float margin = 0) const;
    // Obeys changed boundaries at once.
    void RecomputeBoundaries();

    void OnCreate() override;
    void OnStart() override;
    void OnLateUpdate() override;

private:
    friend class FocusHelper;

    Vec3 Forward() const;
    void Drag(std::span<const Touch> touches);
    void Pinch(std::span<const Touch> touches);
    void Glide();
    void ZoomAround(const Vec2& screenPoint, float zoom);
    void MoveBy(const Vec3& way, float margin);

    Ref<Camera> _camera;
    Ref<TouchInput> _input;
    Vec3 _speed{}; // of the last drag, going on for a while
    bool _mayGlide = false;
};

struct FocusOptions {
    std::optional<float> zoom;    // none: the helper's own
    std::optional<float> seconds; // none: the helper's own; 0: at once
    std::optional<Quat> rotation; // none: as it is
    Ease ease = defaultEase;
    bool clampEnd = false; // stop where a finger would have to, with the over-drag margin
};

// Glides a touch camera to a place. The glide goes on whatever becomes of its caller; a new one replaces it.
class FocusHelper : public Component {
public:
    using Needs = TouchCamera;

    float transitionSeconds = 0.5f;
    float transitionZoom = 5;

    void Focus(const Vec3& target, const FocusOptions& options = {});
    bool IsMoving() const { return _isMoving; }
    float EndZoom() const; // the camera's zoom, or the one that a glide leads to

    void OnLateUpdate() override;

private:
    struct Place {
        Vec3 point;
        float zoom;
        Quat rotation;
    };
    void Show(const Place& place);

    Place _from, _to;
    Ease _ease = defaultEase;
    double _start = 0;
    float _seconds = 0;
    bool _isMoving = false;
};

}
