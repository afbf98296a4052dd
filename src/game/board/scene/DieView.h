#pragma once

#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Shape.h"
#include "engine/scene/Transform.h"

namespace Game {

class DieView : public Component {
public:
    static constexpr float size = 0.44f;

    SLOT(Shape, body);
    SLOT(Transform, shadow);
    SLOT(Particles, vfx);

    // The die comes flying, bounces, and tumbles until the number is on top. The place is on the ground.
    Tween Fall(int32_t number, const Vec3& place);
    void Turn(int32_t number);
};

}
