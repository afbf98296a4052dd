/*
 * Narrows a part's clip to the upright box around the mask on the screen, and hands on the mask
 * itself only where that box would show too much.
 */
#include "engine/ui/Mask.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

#include <glm/common.hpp>

namespace Engine {

Area Mask::Shape() const
{
    Ref<Image> plate = Object()->Get<Image>();
    return plate ? plate->Face() : Area{.rect = RectOf(*this)->GetRect()};
}

void Mask::Affect(CanvasPart& part)
{
    if (IsEnabled())
        part.ownMask = this;
}

void Mask::Cut(CanvasPart& part) const
{
    // Begins inside out, so that the first corner sets both.
    Vec2 min(1e9f), max(-1e9f);
    auto corners = RectOf(*this)->WorldCorners();
    for (const Vec3& corner : corners) {
        Vec2 point = UiToScreen(corner);
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    part.clip = part.clip.Intersection(Rect::Between(min, max));
    // Compares lower left with upper left, so a quarter turn doesn't count as upright either.
    bool isUpright = std::abs(corners[0].x - corners[1].x) < 0.001f;
    if (!isUpright || Shape().radius > 0)
        part.mask = this;
}

}
