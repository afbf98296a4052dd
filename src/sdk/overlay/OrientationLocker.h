#pragma once

#include "base/Task.h"
#include "engine/platform/Screen.h"

namespace ZandorraSDK {

// Keeps the screen upright while something is open that has no wide layout. The kit's own overlays have one.
class OrientationLocker : public Tracked {
public:
    // The text "PreBuildSettings" may name the orientation in which the game goes on afterwards.
    OrientationLocker();

    // False when it is so already.
    bool LockPortraitMode(bool isLocked);
    // Asks a second time after a moment, in which a slow desktop may have overheard the first.
    Task<> RepeatPortrait();

private:
    std::optional<bool> _isLocked;
    ScreenOrientation _before = ScreenOrientation::AutoRotation;
    std::optional<ScreenOrientation> _default;
};

}
