/*
 * Squeezes an image's mesh into the upper left part of its rectangle, then adds flipped copies
 * until the rectangle is full.
 */
#include "ui/widgets/MirrorImage.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"

namespace Game {

void MirrorImage::SetType(MirrorType type)
{
    _type = type;
    MarkDirty();
}

void MirrorImage::SetNativeSize()
{
    Ref<Image> image = Object()->Get<Image>();
    image->SetNativeSize();
    if (image->GetSprite())
        RectOf(*this)->SetSizeDelta(RectOf(*this)->SizeDelta() * Times());
}

void MirrorImage::ChangeMesh(Mesh& mesh)
{
    std::vector<Vertex>& corners = mesh.ToTriangles();
    Rect rect = RectOf(*this)->GetRect();
    Vec2 upperLeft(rect.x, rect.Max().y);
    for (Vertex& corner : corners)
        corner.position = upperLeft + (corner.position - upperLeft) / Times();

    // Between 0 and 100, x = 80 was squeezed to 40, and its twin lands at 60. The second axis also
    // copies what the first added, giving four quarters.
    for (int axis : {0, 1}) {
        size_t count = Times()[axis] > 1 ? corners.size() : 0;
        for (size_t i = 0; i < count; ++i) {
            Vertex corner = corners[i];
            corner.position[axis] = 2 * rect.Center()[axis] - corner.position[axis];
            corners.push_back(corner);
        }
    }
}

}
