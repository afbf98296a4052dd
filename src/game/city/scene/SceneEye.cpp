/*
 * Takes the screen over from the other cameras and aims its own anew in each late update. Tweens
 * change only the pose and the share of the flight that is done. The late update turns both into a
 * position, a rotation and a field of view.
 */
#include "game/city/scene/SceneEye.h"

#include "base/Numbers.h"
#include "base/Rotation.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Canvas.h"

#include <glm/gtc/quaternion.hpp>

namespace Game {

void SceneEye::OnEnable()
{
    // A copy, so that the loop holds even if switching a camera off changes the list.
    for (const Ref<Camera>& camera : std::vector(Camera::All())) {
        if (camera != UiCamera() && !camera->target && camera->Object() != Object()) {
            camera->SetEnabled(false);
            _closed.push_back(camera);
        }
    }
}

void SceneEye::OnDisable()
{
    for (const Ref<Camera>& camera : std::exchange(_closed, {})) {
        if (camera)
            camera->SetEnabled(true);
    }
}

Tween SceneEye::Look(const Pose& pose, float seconds)
{
    return Tween::Change<float>(this, 0, 1, seconds, [this, from = _pose, pose](float way) {
        _pose = {Mix(from.place, pose.place, way), Mix(from.aim, pose.aim, way),
            Mix(from.height, pose.height, way), Mix(from.lens, pose.lens, way)};
    });
}

Tween SceneEye::Fly(float to, float seconds)
{
    return Tween::Change<float>(this, 1 - to, to, seconds, [this](float flown) {
        _flown = flown;
    }).With(Ease::InOutSine);
}

Tween SceneEye::FlyIn(float seconds)
{
    // Set before the tween's first step, so that the eye starts out at the earlier camera.
    _flown = 0;
    return Fly(1, seconds);
}

Tween SceneEye::FlyOut(float seconds)
{
    return Fly(0, seconds);
}

void SceneEye::OnLateUpdate()
{
    float height = Canvas::SizeOnScreen().y;
    // With canvases 1920 high, a height of 1440 and a lens of 480 this is atan(480 / 480), or 45
    // degrees. The camera pitches that much lower than straight at the aim.
    float aside = std::atan((_pose.height - height / 2) / _pose.lens); // of the aim, above the middle
    Vec3 way = Object()->Parent()->GetTransform()->ToWorld(_pose.aim);
    Vec3 place = Object()->Parent()->GetTransform()->ToWorld(Mix(_pose.aim, _pose.place, distance));
    way -= place;
    float upwards = std::atan2(way.y, std::hypot(way.x, way.z)) - aside;
    Quat turn = Rotation::Look({way.x, 0, way.z}) * Rotation::About({1, 0, 0}, -glm::degrees(upwards));

    Ref<Camera> camera = Object()->Get<Camera>();
    camera->fieldOfView = glm::degrees(2 * std::atan(height / 2 / _pose.lens));
    // Without a camera to come from, the eye keeps its own pose even in flight.
    if (_flown < 1 && !_closed.empty() && _closed[0]) {
        const Camera& from = *_closed[0];
        place = Mix(from.GetTransform()->Position(), place, _flown);
        turn = Rotation::Slerp(from.GetTransform()->Rotation(), turn, _flown);
        camera->fieldOfView = Mix(from.fieldOfView, camera->fieldOfView, _flown);
    }
    GetTransform()->SetPosition(place);
    GetTransform()->SetRotation(turn);
}

}
