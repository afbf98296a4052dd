#include "engine/ui/SafeArea.h"

#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {

Rect SafeArea::Room() const
{
    Rect all = Screen::Area(), safe = Screen::SafeArea();
    Vec2 min{conformLeft ? safe.Min().x : all.Min().x, conformBottom ? safe.Min().y : all.Min().y};
    Vec2 max{conformRight ? safe.Max().x : all.Max().x, conformTop ? safe.Max().y : all.Max().y};
    return Rect::Between(min, max);
}

void SafeArea::Fit()
{
    Vec2 screen = Screen::Area().Size(), unit = screen / Canvas::SizeOnScreen();
    Rect safe = Room();
    Vec2 most(std::max(maxSize.x, leastWidth), maxSize.y);
    Vec2 spare = max(safe.Size() - most * unit, Vec2(0)) / 2.f;
    Vec2 room = (safe.Size() - 2.f * spare) / unit;
    float scale = room.x / std::max(room.x, leastWidth);
    LayoutRect& rect = *RectOf(*this);
    rect.SetAnchors((safe.Min() + spare) / screen, (safe.Max() - spare) / screen);
    rect.SetSizeDelta(room / scale - room);
    rect.SetLocalScale(Vec3(scale));
}

}
