#pragma once

#include "engine/ui/LayoutGroup.h"

namespace Game {

// A grid whose last line is aligned by itself when it isn't full. No feature uses it; use `FittedGrid`.
class CustomGridLayoutGroup : public Grid {
public:
    void ApplyLayout(Axis axis) override;
};

}
