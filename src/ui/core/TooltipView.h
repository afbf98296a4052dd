#pragma once

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "ui/windows/ModuleContainer.h"

namespace Game {

// What a tooltip points at, and for how long.
struct TooltipData {
    Ref<SceneObject> Target;           // something flat; there is one tooltip for each
    std::optional<Vec3> WorldPosition; // of the canvases, in place of the target
    float Height = 0;                  // of what stands there
    float ShowDuration = 2;            // seconds; a touch ends it earlier

    static constexpr float UntilTouched = std::numeric_limits<float>::infinity();
};

// A bubble with an arrow. It lies above what it points at, near the upper edge of the screen below it, and
// always in sight. Derived views say what is in it:
//
//     class TextTooltipView : public TooltipView {
//     public:
//         SLOT(Text, message);
//     };
class TooltipView : public ModuleContainer {
public:
    using Needs = CanvasGroup;

    SLOT(LayoutRect, arrow);
    SLOT(LayoutRect, bubble);

    void Show(const TooltipData& data);
    const Ref<SceneObject>& Target() const { return _data.Target; }
    void OnLateUpdate() override; // follows its target

    // The children lie in the bubble, one below the other.
    static void BuildBubble(Build& b, const Build::Children& children);

private:
    void PointAt(const Rect& target);
    Routine Live();

    TooltipData _data;
};

}
