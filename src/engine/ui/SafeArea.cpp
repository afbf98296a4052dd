#include "engine/ui/SafeArea.h"

#include "engine/platform/Screen.h"

namespace Engine {

void SafeArea::Fit()
{
    Vec2 screen = Screen::Area().Size();
    Rect safe = Screen::SafeArea();
    RectOf(*this)->SetAnchors(safe.Min() / screen, safe.Max() / screen);
}

}
