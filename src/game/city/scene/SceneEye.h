#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Camera.h"

namespace Game {

// The camera of a scene that has the screen to itself: while it is enabled, all others are off. On screens of
// every shape, things keep their size in units of the canvases.
class SceneEye : public Component {
public:
    using Needs = Camera;

    struct Pose {
        Vec3 place, aim;  // where the camera is and what it looks at, both in the scene
        float height = 0; // at which the aim is seen, from the lower edge of the canvases in their units
        float lens = 0;   // how large something of size 1 is seen from a distance of 1, in these units
    };
    void Look(const Pose& pose) { _pose = pose; }
    Tween Look(const Pose& pose, float seconds);

    float distance = 1; // from the aim, as a multiple of what the pose says

    // These fly from the place of the camera that was on before, and back to it.
    Tween FlyIn(float seconds);
    Tween FlyOut(float seconds);

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    Tween Fly(float to, float seconds);

    Pose _pose;
    float _flown = 1;
    std::vector<Ref<Camera>> _closed;
};

}
