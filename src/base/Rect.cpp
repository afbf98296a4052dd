/*
 * Cuts rectangles by their corners; the upper corner never falls below the lower, so no size turns
 * negative.
 */
#include "base/Rect.h"

namespace Base {

Rect Rect::Intersection(const Rect& other) const
{
    Vec2 min = glm::max(Min(), other.Min());
    return Between(min, glm::max(min, glm::min(Max(), other.Max())));
}

std::string ToString(const Rect& rect)
{
    return fmt::format("(x {:.2f}, y {:.2f}, {:.2f} x {:.2f})", rect.x, rect.y, rect.width, rect.height);
}

}
