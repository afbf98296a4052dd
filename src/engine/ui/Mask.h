#pragma once

#include "engine/ui/CanvasParts.h"
#include "engine/ui/LayoutRect.h"

namespace Engine {

// Shows what is below it only inside of its own rectangle, and lets it be touched only there.
class Mask : public CanvasComponent {
public:
    using Needs = LayoutRect;

    void Affect(CanvasPart& part) override;
};

}
