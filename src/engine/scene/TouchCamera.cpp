/*
 * Turns touches and the wheel into moves of a camera over the ground. TouchInput picks out the
 * touches, and TouchCamera drags, pinches or glides with them, mostly through MoveBy, which
 * applies the boundaries. The point looked at and, in perspective, the zoom are not stored but
 * worked out from the camera's position and direction whenever they are needed. FocusHelper moves
 * the same camera between two places through Show, which does not clamp.
 */
#include "engine/scene/TouchCamera.h"

#include "base/Numbers.h"
#include "base/Rotation.h"
#include "base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"

#include <glm/gtc/quaternion.hpp>

namespace Engine {

void TouchInput::OnUpdate()
{
    // Without an event system touches still pass. The lock also forgets the fingers, and since
    // they are added only when a touch begins, one held down throughout has to be lifted and put
    // down again.
    if (Ref<EventSystem> events = EventSystem::Current(); events && !events->IsActiveAndEnabled())
        return OnDisable();

    bool isOverWidget = Input::Wheel() != 0 && !GraphicsAt(Input::PrimaryPointer().position).empty();
    _wheel = isOverWidget ? 0 : Input::Wheel();
    _touches.clear();
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == TouchPhase::Began && GraphicsAt(touch.position).empty())
            _fingers.push_back(touch.finger);
        // Copied before the finger is forgotten below, so the scene also gets the touch that
        // reports the lifting.
        if (std::ranges::find(_fingers, touch.finger) != _fingers.end())
            _touches.push_back(touch);
        if (touch.IsOver())
            std::erase(_fingers, touch.finger);
    }
}

void TouchInput::OnDisable()
{
    _touches.clear();
    _fingers.clear();
    _wheel = 0;
}

void TouchCamera::OnCreate()
{
    _camera = Object()->Get<Camera>();
}
void TouchCamera::OnStart()
{
    _input = Object()->Get<TouchInput>();
}

// --- What it looks at

// A camera that does not look down sees no ground; then it is taken to look down a little.
Vec3 TouchCamera::Forward() const
{
    Vec3 forward = GetTransform()->Forward();
    // Keeps the divisions by this height finite and their sign fixed.
    forward.y = std::min(forward.y, -0.01f);
    return forward;
}

static float DistancePerZoom(const Camera& camera)
{
    // At a field of view of 60 degrees this is 1 / tan(30°), about 1.73, so a zoom of 5 puts the
    // camera about 8.7 away.
    return camera.isOrthographic ? 1 : 1 / std::tan(glm::radians(camera.fieldOfView) / 2);
}

Vec3 TouchCamera::LookedAt() const
{
    Vec3 forward = Forward();
    // From height 10 with a direction of (0, -0.8, 0.6) the factor is -12.5, which leads to a
    // point 7.5 further along z at height 0.
    return Position() - forward * (Position().y / forward.y);
}

float TouchCamera::Zoom() const
{
    return _camera->isOrthographic ? _camera->orthographicSize
                                   : Position().y / -Forward().y / DistancePerZoom(*_camera);
}

void TouchCamera::Show(const Vec3& point, float zoom)
{
    Vec3 forward = Forward();
    // A raised point is followed along the line of sight down to the ground, so it still appears
    // in the middle while the zoom is measured from the ground.
    Vec3 ground = point - forward * (point.y / forward.y);
    if (_camera->isOrthographic)
        _camera->orthographicSize = zoom;
    SetPosition(ground - forward * (zoom * DistancePerZoom(*_camera)));
}

// A ray that never meets the ground ends far away above it.
Vec3 TouchCamera::GroundPoint(const Ray& ray) const
{
    constexpr float farAway = 1000;
    float distance = ray.direction.y == 0 ? farAway : -ray.origin.y / ray.direction.y;
    return ray.At(distance < 0 ? farAway : std::min(distance, farAway));
}

// --- Boundaries

static float ClampRange(float value, float min, float max)
{
    // The limits cross when more is visible than the boundaries hold, and clamp needs them in
    // order. With boundaries of -10 and 10 and a half width of 12 they are 2 and -2, and the view
    // settles at 0.
    return min > max ? (min + max) / 2 : glm::clamp(value, min, max);
}

Vec3 TouchCamera::ClampToBoundaries(const Vec3& position, float margin) const
{
    Vec2 picture = _camera->PictureSize();
    float halfWidth = Zoom() * picture.x / picture.y;
    // A slanting view covers more ground in depth: zoom 4 with a downward part of 0.8 reaches 5
    // each way.
    float halfDepth = Zoom() / -Forward().y;
    Vec3 right = glm::abs(GetTransform()->Right()); // the view may be turned against the boundaries
    float halfX = right.x * halfWidth + right.z * halfDepth - margin;
    float halfZ = right.z * halfWidth + right.x * halfDepth - margin;

    // The ground point that would be looked at from the new position. It is the point that gets
    // clamped, and the camera is then shifted by the same correction.
    Vec3 middle = LookedAt() + position - Position();
    Vec3 allowed{ClampRange(middle.x, boundaryMin.x + halfX, boundaryMax.x - halfX), middle.y,
        ClampRange(middle.z, boundaryMin.y + halfZ, boundaryMax.y - halfZ)};
    return position + allowed - middle;
}

void TouchCamera::RecomputeBoundaries()
{
    // Even a move of nothing passes through the clamp.
    MoveBy({}, 0);
}

void TouchCamera::MoveBy(const Vec3& way, float margin)
{
    Vec3 position = Position() + way;
    SetPosition(useBounding ? ClampToBoundaries(position, margin) : position);
}

// --- The player's hands

void TouchCamera::OnLateUpdate()
{
    auto touches = inputEnabled && _input ? _input->Touches() : std::span<const Touch>();
    if (touches.size() >= 2)
        Pinch(touches);
    else if (touches.size() == 1)
        Drag(touches);
    else
        Glide();

    if (inputEnabled && _input && _input->Wheel() != 0)
        ZoomAround(Input::PrimaryPointer().position, Zoom() - _input->Wheel() * wheelSensitivity);
}

// The ground stays under the finger.
void TouchCamera::Drag(std::span<const Touch> touches)
{
    const Touch& touch = touches.front();
    // Old point minus new one: the camera goes against the finger, so the ground follows it.
    Vec3 way = GroundPoint(_camera->ScreenRay(touch.position - touch.delta)) -
               GroundPoint(_camera->ScreenRay(touch.position));
    MoveBy({way.x, 0, way.z}, overdragMargin);
    if (!touch.IsOver() || touch.delta != Vec2(0)) // it is mostly lifted a moment after its last move
        _speed = Time::UnscaledDelta() > 0 ? Vec3(way.x, 0, way.z) / Time::UnscaledDelta() : Vec3(0);
    _mayGlide = true;
}

void TouchCamera::Pinch(std::span<const Touch> touches)
{
    const Touch &a = touches[0], &b = touches[1];
    Vec2 now = b.position - a.position;
    // Each finger stood at its position minus its delta, so the earlier gap is the present one
    // with b's delta taken off and a's added.
    Vec2 before = now - b.delta + a.delta;
    float spread = glm::length(now), spreadBefore = glm::length(before);
    if (spread < 1 || spreadBefore < 1)
        return;

    // Fingers spreading from 100 to 200 apart halve the zoom, which brings the camera nearer.
    ZoomAround((a.position + b.position) / 2.f, Zoom() * spreadBefore / spread);
}

// After a drag the view slides on a little and returns from beyond the boundaries.
void TouchCamera::Glide()
{
    if (!_mayGlide)
        return;
    float seconds = Time::UnscaledDelta();
    constexpr float friction = 8;
    float left = std::exp(-friction * seconds);
    // The exact way covered while the speed decays, so the frame rate hardly matters to where it
    // ends. In all the slide covers an eighth of the speed: 8 units a second carry it 1 unit.
    MoveBy(_speed * ((1 - left) / friction), overdragMargin);
    _speed *= left;

    // Clamped without the over-drag margin, which is what pulls the view back after a finger has
    // dragged it beyond.
    Vec3 home = useBounding ? ClampToBoundaries(Position()) : Position();
    SetPosition(Lerp(Position(), home, 10 * seconds));
    _mayGlide = glm::length(_speed) > 0.01f || glm::distance(Position(), home) > 0.001f;
}

void TouchCamera::ZoomAround(const Vec2& screenPoint, float zoom)
{
    Vec3 before = GroundPoint(_camera->ScreenRay(screenPoint));
    // The inner max keeps the range valid if zoomMax is set below zoomMin.
    SetZoom(glm::clamp(zoom, zoomMin, std::max(zoomMin, zoomMax)));
    // The zoom moves the ground under the screen point; this shift brings it back there.
    Vec3 way = before - GroundPoint(_camera->ScreenRay(screenPoint));
    MoveBy({way.x, 0, way.z}, overdragMargin);
    // Drops the slide of an earlier drag, while the flag below still lets Glide return the view
    // from beyond the boundaries.
    _speed = {};
    _mayGlide = true;
}

// --- Gliding to a place

void FocusHelper::Focus(const Vec3& target, const FocusOptions& options)
{
    Ref<TouchCamera> camera = Object()->Get<TouchCamera>();
    _from = {camera->LookedAt(), camera->Zoom(), GetTransform()->Rotation()};
    _to = {target, options.zoom.value_or(transitionZoom), options.rotation.value_or(_from.rotation)};
    // Otherwise the camera's own slide would go on pulling at the position during the transition.
    camera->_mayGlide = false;

    if (options.clampEnd) { // tried out where it is meant to end
        // The clamp reads rotation and zoom from the camera itself, so it has to stand at the end
        // for a moment before it is put back.
        Show(_to);
        camera->SetPosition(camera->ClampToBoundaries(camera->Position(), camera->overdragMargin));
        _to.point = camera->LookedAt();
        Show(_from);
    }

    _ease = options.ease;
    _start = Time::Now();
    _seconds = options.seconds.value_or(transitionSeconds);
    // A time of zero or less jumps there at once and never reaches the division in OnLateUpdate.
    _isMoving = _seconds > 0;
    if (!_isMoving)
        Show(_to);
}

float FocusHelper::EndZoom() const
{
    return _isMoving ? _to.zoom : Object()->Get<TouchCamera>()->Zoom();
}

void FocusHelper::Show(const Place& place)
{
    // The rotation comes first because the camera is then placed backwards along its new
    // direction.
    GetTransform()->SetRotation(place.rotation);
    Object()->Get<TouchCamera>()->Show(place.point, place.zoom);
}

void FocusHelper::OnLateUpdate()
{
    if (!_isMoving)
        return;
    float time = Clamp01(static_cast<float>(Time::Now() - _start) / _seconds);
    float way = Apply(_ease, time);
    // Cleared before the last step, which is still shown with a time of 1.
    _isMoving = time < 1;
    Show({Mix(_from.point, _to.point, way), Mix(_from.zoom, _to.zoom, way),
        Rotation::Slerp(_from.rotation, _to.rotation, way)});
}

}
