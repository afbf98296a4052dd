#pragma once

#include "base/Vector.h"
#include "engine/scene/Component.h"

namespace ZandorraSDK {

// Tells when the screen has another size, for windows that are laid out by hand.
class ScreenSizeEventManager final : public Component {
public:
    // Made when it is first asked for. It outlives all scenes.
    static Ref<ScreenSizeEventManager> Instance();

    // Also in the first frame, and for the first listener when it has changed while nobody listened.
    Event<> SCREEN_SIZE_CHANGED;

    void OnUpdate() override;

private:
    Vec2 _size{};
};

}
