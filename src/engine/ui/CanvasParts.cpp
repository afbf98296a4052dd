/*
 * Walks the scene from its roots and turns what can be seen into a flat list, sorted from back to
 * front. Each object works on its own copy of the state from above, lets its components change it
 * and passes it on to its children, so siblings don't affect one another. The touch test reads the
 * same list from its end and so meets the topmost graphic first.
 */
#include "engine/ui/CanvasParts.h"

#include "base/Console.h"
#include "engine/platform/Screen.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/Visual.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

namespace Engine {

const std::vector<CanvasPart>& CanvasParts::Collect()
{
    UiCamera(); // makes the camera if there is none, which must not happen on the way through the scene
    _parts.clear();
    for (const SceneObject* root : SceneLoop::Get().Roots())
        Add(*root, {});
    // Within one rank the place in the walk decides: parents lie behind their children, and
    // earlier siblings behind later ones. No two parts share a place, so there are no ties.
    std::ranges::sort(_parts, {}, [](const CanvasPart& part) { return std::pair(part.rank, part.place); });
    return _parts;
}

void CanvasParts::Add(const SceneObject& object, CanvasPart state)
{
    if (!object.IsActiveInScene() || object.IsDestroyed())
        return;

    // All components have their say before the part is added, so a group counts even if it comes
    // after the graphic on the same object.
    for (Component* component : object.Components()) {
        if (auto* affecting = dynamic_cast<CanvasComponent*>(component))
            affecting->Affect(state);
        else if (auto* visual = dynamic_cast<Visual*>(component); visual && visual->IsEnabled())
            state.visual = visual;
    }
    if (state.isHidden)
        return;
    if ((state.graphic && state.rank > 0) || state.visual) {
        state.place = _parts.size();
        _parts.push_back(state);
        // A graphic that isn't to be masked gets the whole screen, but only for its own part; its
        // children still inherit the clip and mask in `state`.
        if (state.graphic && !state.graphic->masked)
            _parts.back().clip = Screen::Area(), _parts.back().mask = nullptr;
    }
    // Applied after the part was added, because a mask cuts only what lies below its object. The
    // exchange keeps the children from applying it once more.
    if (const Mask* mask = std::exchange(state.ownMask, nullptr))
        mask->Cut(state);

    // Otherwise a child without a graphic would add its parent's a second time.
    state.graphic = nullptr;
    state.visual = nullptr;
    for (const SceneObject* child : object.Children())
        Add(*child, state);
}

static bool Accepts(const Ref<Graphic>& graphic, const Vec2& screenPoint)
{
    // A graphic that throws counts as one that refuses the touch, and the others are still asked.
    try {
        return graphic && graphic->AcceptsTouch(screenPoint, UiCamera());
    } catch (...) {
        Console::CaughtException("touch test");
        return false;
    }
}

std::vector<Ref<Graphic>> GraphicsAt(const Vec2& screenPoint)
{
    // Shared by all calls. A nested call fills it anew, so `found` must be complete before any
    // graphic is asked.
    static CanvasParts parts;
    std::vector<Ref<Graphic>> found;
    const auto& all = parts.Collect();
    for (auto part = all.rbegin(); part != all.rend(); ++part) {
        Graphic* graphic = part->graphic;
        if (graphic && graphic->receivesTouches && part->hasToucher && !part->letsTouchesFall &&
            part->clip.Contains(screenPoint) && RectOf(*graphic)->ContainsScreenPoint(screenPoint))
            found.push_back(graphic);
    }
    // Last, because the game's own answers may look for other graphics or change the scene.
    std::erase_if(found, [&](const Ref<Graphic>& graphic) { return !Accepts(graphic, screenPoint); });
    return found;
}

}
