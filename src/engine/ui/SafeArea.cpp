#include "engine/ui/SafeArea.h"

#include "engine/platform/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {

void SafeArea::Fit()
{
    Vec2 screen = Screen::Area().Size();
    Rect safe = Screen::SafeArea();
    Vec2 spare = max(safe.Size() - maxSize * screen / Canvas::SizeOnScreen(), Vec2(0)) / 2.f;
    RectOf(*this)->SetAnchors((safe.Min() + spare) / screen, (safe.Max() - spare) / screen);
}

}
