/*
 * Takes the middle of a flat object as the point a finger would press and runs the touch test
 * there; the button is reachable if the click handler found from the topmost graphic is the button
 * itself.
 */
#include "engine/testing/Reach.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"

namespace Engine {

Vec2 MiddleOf(const SceneObject& part)
{
    Ref<LayoutRect> rect = RectOf(part);
    return UiToScreen(rect->ToWorld({rect->GetRect().Center(), 0}));
}

std::string ObstacleOver(const Ref<SceneObject>& button)
{
    std::vector<Ref<Graphic>> met = GraphicsAt(MiddleOf(*button));
    if (met.empty())
        return "nothing";
    Ref<SceneObject> first = met.front()->Object();
    return FindHandler<ClickHandler>(first) == button ? "" : first->Name();
}

}
