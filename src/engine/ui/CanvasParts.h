#pragma once

#include "base/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {

class Graphic;
class Mask;
class Visual;

// Something on a canvas, with all that the things above it do to it.
struct CanvasPart {
    Graphic* graphic = nullptr; // or none, and `visual` is there
    const Visual* visual = nullptr;

    uint64_t rank = 0; // of its canvas among all; 0: it is on none
    size_t place = 0;  // among all parts in the scene
    bool isHidden = false;
    float alpha = 1;               // of all groups together
    Rect clip;                     // in screen points
    const Mask* mask = nullptr;    // the nearest above that is no upright rectangle
    const Mask* ownMask = nullptr; // of this very object, for what lies below it
    bool hasToucher = false, letsTouchesFall = false;
};

// A component that has a say in how its object and all below it show on a canvas.
class CanvasComponent : public Component {
public:
    virtual void Affect(CanvasPart& part) = 0;
};

// Finds all that can be seen: first the things in space, then what lies on canvases, the topmost last.
class CanvasParts {
public:
    const std::vector<CanvasPart>& Collect();
    const std::vector<CanvasPart>& All() const { return _parts; } // as last collected

private:
    void Add(const SceneObject& object, CanvasPart state);

    std::vector<CanvasPart> _parts;
};

}
