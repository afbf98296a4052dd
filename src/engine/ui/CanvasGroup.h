#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasParts.h"
#include "engine/ui/LayoutRect.h"

namespace Engine {

// Fades and locks all that is below it. What is invisible can still be touched.
class CanvasGroup : public CanvasComponent {
public:
    using Needs = LayoutRect;

    float alpha = 1;
    bool interactable = true;
    bool blocksTouches = true; // without it touches fall through to what is behind

    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    bool IsVisible() const { return alpha > 0; }
    // Alpha and touches together.
    void SetVisible(bool visible);

    // Whether all groups from the object upwards allow it.
    static bool IsInteractable(const SceneObject& object);

    void Affect(CanvasPart& part) override;
    const std::vector<Property>& Properties() const override;
};

}
