/*
 * Two layout controllers that size their own rectangle, one by the wishes of its content, the
 * other by a ratio of width to height. Setters and enabling only mark the rectangle for a rebuild;
 * the size is set in ApplyLayout(), one axis at a time.
 */
#include "engine/ui/Fitters.h"

#include "engine/scene/SceneObject.h"

namespace Engine {

void SizeFitter::SetFit(Axis axis, Fit fit)
{
    _fits[static_cast<int>(axis)] = fit;
    MarkForRebuild(RectOf(*this));
}
void SizeFitter::SetMaximum(Axis axis, float size)
{
    _maximum[static_cast<int>(axis)] = size;
    MarkForRebuild(RectOf(*this));
}

void SizeFitter::OnEnable()
{
    MarkForRebuild(RectOf(*this));
}

void SizeFitter::ApplyLayout(Axis axis)
{
    int i = static_cast<int>(axis);
    if (_fits[i] == Fit::None)
        return;
    LayoutSize wish = WishedSizeOf(*Object(), axis);
    float size = _fits[i] == Fit::Minimum ? wish.minimum : wish.preferred;
    // The maximum also wins over the minimum: a wish for 300 with a maximum of 200 gives 200.
    RectOf(*this)->SetSize(axis, std::min(size, _maximum[i]));
}

void AspectFitter::SetMode(Mode mode)
{
    _mode = mode;
    MarkForRebuild(RectOf(*this));
}
void AspectFitter::SetRatio(float ratio)
{
    // ApplyLayout() divides by the ratio, so it must stay above zero.
    _ratio = std::clamp(ratio, 0.001f, 1000.f);
    MarkForRebuild(RectOf(*this));
}

void AspectFitter::OnEnable()
{
    MarkForRebuild(RectOf(*this));
}

void AspectFitter::ApplyLayout(Axis axis)
{
    LayoutRect& rect = *RectOf(*this);
    if (_mode == Mode::WidthSetsHeight && axis == Axis::Y)
        rect.SetSize(Axis::Y, rect.Width() / _ratio);
    if (_mode == Mode::HeightSetsWidth && axis == Axis::X)
        rect.SetSize(Axis::X, rect.Height() * _ratio);
    if (_mode != Mode::FitInParent && _mode != Mode::EnvelopeParent)
        return;

    Ref<SceneObject> parent = Object()->Parent();
    Vec2 room = parent ? parent->GetTransform()->GetRect().Size() : Vec2();
    // In a room of 400 x 200 with ratio 1, FitInParent lets the height decide and gives 200 x 200;
    // EnvelopeParent lets the width decide and gives 400 x 400.
    bool widthDecides = (room.x < room.y * _ratio) == (_mode == Mode::FitInParent);
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetAnchoredPosition({0, 0});
    rect.SetSize(widthDecides ? Vec2(room.x, room.x / _ratio) : Vec2(room.y * _ratio, room.y));
}

}
