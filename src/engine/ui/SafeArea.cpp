/*
 * Fits its rectangle into the free part of the canvas, centres it there if it may not fill it, and
 * scales it down where the room is too narrow.
 */
#include "engine/ui/SafeArea.h"

#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {

Rect SafeArea::Room() const
{
    using enum ScreenOrientation;
    ScreenOrientation held = Screen::Orientation();
    bool left = (held == LandscapeLeft && conformLeftLsl) || (held == LandscapeRight && conformLeftLsr);
    bool right = (held == LandscapeLeft && conformRightLsl) || (held == LandscapeRight && conformRightLsr);

    Vec2 screen = Screen::Area().Size(), canvas = Canvas::SizeOnScreen();
    Rect safe = Screen::SafeArea();
    // `max` is counted from the upper right corner and so isn't positive. The flags below work as
    // factors: 0 drops the inset of a side.
    Vec2 min = glm::ceil(safe.Min() * canvas / screen),
         max = glm::ceil((safe.Max() - screen) * canvas / screen);
    min *= Vec2(left, conformBottom);
    max *= Vec2(right, conformTop);
    return Rect::Between(min, canvas + max);
}

void SafeArea::Fit()
{
    Vec2 canvas = Canvas::SizeOnScreen();
    Rect safe = Room();
    Vec2 most(std::max(maxSize.x, leastWidth), maxSize.y);
    Vec2 spare = max(safe.Size() - most, Vec2(0)) / 2.f;
    Vec2 room = safe.Size() - 2.f * spare;
    // With a room of 800 and a least width of 1000 the scale is 0.8. The size delta of 1000 - 800
    // = 200 makes the rectangle 1000 wide, which fills just the 800 when scaled.
    float scale = room.x / std::max(room.x, leastWidth);
    LayoutRect& rect = *RectOf(*this);
    rect.SetAnchors((safe.Min() + spare) / canvas, (safe.Max() - spare) / canvas);
    rect.SetSizeDelta(room / scale - room);
    if (rect.LocalScale() != Vec3(scale)) // else all below would be reckoned anew in each frame
        rect.SetLocalScale(Vec3(scale));
}

}
