#pragma once

#include "engine/render/Area.h"
#include "engine/ui/CanvasParts.h"
#include "engine/ui/LayoutRect.h"

namespace Engine {

// Shows what is below it only inside of its own rectangle, and lets it be touched only there. On a plate it
// has the plate's corners. Of several that are round or turned the innermost counts.
class Mask : public CanvasComponent {
public:
    using Needs = LayoutRect;

    Area Shape() const;

    void Affect(CanvasPart& part) override;
    void Cut(CanvasPart& part) const; // clips a part that lies below this one
};

}
