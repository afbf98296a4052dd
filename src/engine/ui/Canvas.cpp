/*
 * Fits topmost canvases to the screen and decides which canvas covers which. Such a canvas has a
 * size in its own units and is scaled to 10 world units in height, just what the UI camera sees,
 * so one pair of conversions between screen and world serves all canvases. Affect packs layer and
 * order into the one number by which canvas parts are sorted.
 */
#include "engine/ui/Canvas.h"

#include "engine/platform/Screen.h"
#include "engine/scene/Property.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/LayoutLoop.h"

namespace Engine {

static std::vector<std::string>& SortingLayers()
{
    static std::vector<std::string> layers;
    return layers;
}

void Canvas::SetSortingLayers(std::vector<std::string> names)
{
    SortingLayers() = std::move(names);
}

int32_t Canvas::SortingLayerIndex(std::string_view name)
{
    auto found = std::ranges::find(SortingLayers(), name);
    return found == SortingLayers().end() ? -1 : static_cast<int32_t>(found - SortingLayers().begin());
}

bool Canvas::IsRoot() const
{
    return RectOf(*this)->RootCanvas().Get() == this;
}

void Canvas::OnCreate()
{
    constexpr int32_t uiLayer = 5; // all flat things below take it over
    if (Object()->Layer() == 0)
        Object()->SetLayer(uiLayer);
    if (RectOf(*this)->Size() != SizeOnScreen()) // else it may be about to be put on another canvas
        FitScreen();
}
void Canvas::OnEnable()
{
    LayoutLoop::Get().canvases.push_back(this);
}
void Canvas::OnDisable()
{
    std::erase(LayoutLoop::Get().canvases, this);
}

void Canvas::Affect(CanvasPart& part)
{
    part.isHidden |= !IsEnabled();
    // A rank above 0 comes from a canvas further up. Without an order of its own, an inner canvas
    // leaves rank, clip and mask as they are, but disabled it still hides what it holds.
    bool isInner = part.rank > 0;
    if (isInner && !overridesOrder)
        return;
    // An unknown layer has index -1 and gets 1, below the first named one with 2, yet above rank
    // 0, which means no canvas. An inner canvas without a layer takes the upper half of the rank
    // around it.
    uint64_t layer = isInner && sortingLayer.empty() ? part.rank >> 32 : SortingLayerIndex(sortingLayer) + 2;
    // Flipping the top bit puts signed orders into unsigned sequence: -1 becomes 0x7FFFFFFF, 0
    // becomes 0x80000000 and 1 becomes 0x80000001.
    part.rank = layer << 32 | (static_cast<uint32_t>(order) ^ 0x80000000u); // keeps the order below 0
    // A canvas that counts by itself isn't cut by the masks around it.
    part.clip = Screen::Area();
    part.mask = nullptr;
}

constexpr float worldHeight = 10;

Vec2 Canvas::SizeOnScreen()
{
    Vec2 screen = Screen::Area().Size();
    // The larger factor wins, so neither side falls below its minimum: 1536 x 2048 pixels give
    // 0.703 and 0.9375, and so 1440 x 1920 units.
    return screen * std::max(1080 / screen.x, 1920 / screen.y);
}

void Canvas::FitScreen()
{
    Vec2 size = SizeOnScreen();
    // For a height of 1920 units this is about 0.0052. A canvas inside another must not keep it,
    // or it would be shrunk twice.
    Vec3 scale(worldHeight / size.y);
    LayoutRect& rect = *RectOf(*this);
    bool isScaled = rect.LocalScale() == scale;
    if (!IsRoot()) {
        if (isScaled) // the scale is left from when it was topmost
            rect.SetLocalScale(Vec3(1));
        return;
    }
    if (isScaled && rect.Size() == size)
        return;
    rect.SetSize(size);
    rect.SetLocalScale(scale);
    rect.SetPosition({0, 0, 0});
}

const std::vector<Property>& Canvas::Properties() const
{
    static const auto properties =
        JoinProperties(Component::Properties(), {
                                                    {"order", &Canvas::order},
                                                    {"overridesOrder", &Canvas::overridesOrder},
                                                    {"sortingLayer", &Canvas::sortingLayer},
                                                });
    return properties;
}

constexpr float eyeDistance = 10;

Ref<Camera> UiCamera()
{
    static Ref<Camera> camera;
    if (!camera) {
        camera = SceneObject::Create("UI camera")->Add<Camera>();
        camera->isOrthographic = true;
        // Counts from the middle of the view to its upper edge, hence half the height.
        camera->orthographicSize = worldHeight / 2;
        camera->depth = 100;
        camera->GetTransform()->SetPosition({0, 0, -eyeDistance});
        Scenes::KeepAcross(camera->Object());
    }
    return camera;
}

Vec3 ScreenToUi(const Vec2& screenPoint)
{
    // At the camera's own distance from the canvases, so that the result lies at depth 0.
    return UiCamera()->ScreenToWorld({screenPoint, eyeDistance});
}

Vec2 UiToScreen(const Vec3& worldPoint)
{
    return UiCamera()->WorldToScreen(worldPoint);
}

Vec3 ToUi(const Camera& camera, const Vec3& worldPoint)
{
    return ScreenToUi(camera.WorldToScreen(worldPoint));
}

}
