/*
 * Scales a rectangle by the screen's height or by what its grid wishes for, in both cases up to a
 * largest scale.
 */
#include "ui/widgets/AspectScale.h"

namespace Game {

void AspectScaleByChangeHeight::CalculateContentScale(float screenHeight)
{
    Ref<LayoutRect> rect = RectOf(*this);
    float scale = std::min(maxScale, startScale * screenHeight / startHeight);
    // Size times scale stays the same: a height of 1000 at scale 1 becomes 1250 at 0.8.
    rect->SetSize(rect->Size() * Vec2(rect->LocalScale()) / scale);
    rect->SetLocalScale(Vec3(scale));
}

void AspectScaleForGrid::CalculateGridContentScale()
{
    float wished = WishedSizeOf(*grid->Object(), Axis::Y).preferred;
    // An empty grid may wish for no height, and dividing by it must be avoided.
    float scale = wished > 0 ? RectOf(*this)->Height() * startScale / wished : maxScale;
    RectOf(*this)->SetLocalScale(Vec3(std::min(scale, maxScale)));
}

}
