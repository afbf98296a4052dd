#pragma once

#include "engine/motion/ClipPlayer.h"
#include "engine/scene/Fields.h"

namespace Preview {

using namespace Engine;

// A die that falls onto the board and shows a number.
class DieView : public Component {
public:
    using Needs = ClipPlayer;
    static constexpr float size = 0.5f;

    // Answers when it lies still. The place is on the ground.
    Task<bool> Fall(int32_t number, const Vec3& place);

    SLOT(Transform, body);
    SLOT(Transform, shadow);

private:
    Clip MakeFall(int32_t number) const;
};

}
