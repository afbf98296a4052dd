#include "engine/ui/Mask.h"

#include "engine/ui/Canvas.h"

#include <glm/common.hpp>

namespace Engine {

// A turned mask hides what is outside of the upright rectangle around it.
void Mask::Affect(CanvasPart& part)
{
    if (!IsEnabled())
        return;
    Vec2 min(1e9f), max(-1e9f);
    for (const Vec3& corner : RectOf(*this)->WorldCorners()) {
        Vec2 point = UiToScreen(corner);
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    part.clip = part.clip.Intersection(Rect::Between(min, max));
}

}
