#pragma once

#include "engine/assets/Build.h"
#include "sdk/overlay/Window.h"

namespace ZandorraSDK {

// The bar above all pages of an overlay, with the way back. Derive from it for what else it tells.
class HeaderBar : public Window {
public:
    static constexpr WindowType type = WindowType::Header;

    SLOT(Button, back);

    // Locks the arrow or unlocks it. It stays in sight.
    void EnableBack(bool isEnabled);
};

// The children lie beside the arrow and leave the right corner free.
void BuildHeaderBar(Build& b, const Build::Children& children);

}
