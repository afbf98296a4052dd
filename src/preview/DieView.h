#pragma once

#include "base/Vector.h"
#include "engine/motion/ClipPlayer.h"

namespace Preview {

using namespace Engine;

// A die that falls onto the board and shows a number.
class DieView : public Component {
public:
    using Needs = ClipPlayer;

    // Answers when it lies still.
    Task<bool> Fall(int32_t number, const Vec3& place);

private:
    static Clip MakeFall(int32_t number, const Vec3& place);
};

}
