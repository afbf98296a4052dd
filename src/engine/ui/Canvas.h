#pragma once

#include "engine/scene/Camera.h"
#include "engine/ui/CanvasParts.h"
#include "engine/ui/LayoutRect.h"

namespace Engine {

class Graphic;

// A layer of the UI. The topmost canvas fills the screen and is at least 1080 x 1920 units large, whatever
// the screen's shape. One inside another only matters when it has an order of its own.
class Canvas : public CanvasComponent {
public:
    using Needs = LayoutRect;

    int32_t order = 0;           // later ones cover earlier ones
    bool overridesOrder = false; // inside another canvas: counts by itself, not as a part of that one
    std::string sortingLayer;    // counts before the order; none: that of the canvas around this one

    float Height() const { return RectOf(*this)->Height(); }
    bool IsRoot() const;
    static Vec2 SizeOnScreen(); // of a topmost canvas

    // Names the layers from the lowest to the highest. One that isn't named here is the lowest of all.
    static void SetSortingLayers(std::vector<std::string> names);
    static int32_t SortingLayerIndex(std::string_view name);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void Affect(CanvasPart& part) override;
    const std::vector<Property>& Properties() const override;

private:
    friend class LayoutLoop;
    void FitScreen();
};

// Lets touches reach the graphics of its canvas and of the canvases in there that have none of their own.
class Toucher : public CanvasComponent {
public:
    using Needs = Canvas;

    void Affect(CanvasPart& part) override { part.hasToucher = IsEnabled(); }
};

// The graphics that a touch at this place meets, the topmost first.
std::vector<Ref<Graphic>> GraphicsAt(const Vec2& screenPoint);

// The camera that shows all canvases: the screen is 10 world units high, with the origin in its middle, and
// all flat things lie at depth 0.
Ref<Camera> UiCamera();
Vec3 ScreenToUi(const Vec2& screenPoint);
Vec2 UiToScreen(const Vec3& worldPoint);
// Where a point that another camera sees lies on the canvases.
Vec3 ToUi(const Camera& camera, const Vec3& worldPoint);

}
