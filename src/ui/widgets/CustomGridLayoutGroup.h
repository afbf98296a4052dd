#pragma once

#include "engine/ui/LayoutGroup.h"

namespace Game {

// A grid whose last line is aligned by itself when it isn't full.
class CustomGridLayoutGroup : public Grid {
public:
    void ApplyLayout(Axis axis) override;
};

}
