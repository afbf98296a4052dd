#include "ui/core/AppView.h"

#include "engine/assets/Theme.h"
#include "engine/ui/Image.h"

namespace Game {

// Puts calm frames around the layer. Most screens end before the frames begin.
static void AddFrames(const Ref<SceneObject>& layer)
{
    constexpr float size = 10'000;
    for (Edge edge : {Edge::Left, Edge::Right, Edge::Top, Edge::Bottom}) {
        auto frame = SceneObject::Create("frame", layer)->Add<Image>();
        frame->SetPlate({.color = Theme::navy});
        RectOf(*frame)->SetSize(Vec2(size));
        RectOf(*frame)->SetInset(edge, -size, size);
    }
}

void AppView::OnCreate()
{
    Ref<Canvas> topmost = GetLayer(UILayer::NOTIFICATION).GetCanvas();
    for (const Ref<Canvas>& layer : canvases)
        layer->maxSize = {1440, 2700}; // from the shape of a tablet to that of the longest phones
    AddFrames(topmost->Object());
}

}
