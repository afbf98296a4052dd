/*
 * Keeps the mesh of a graphic between frames and builds it anew only when it was marked or its
 * rectangle has changed. ShownMesh() lets the graphic build its shape and then each active effect
 * on the same object change it. Effects mark the graphic when they are switched on or off.
 */
#include "engine/ui/Graphic.h"

#include "base/Console.h"
#include "engine/scene/Property.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

void Graphic::SetColor(const Color& color)
{
    // A change of alpha alone keeps the mesh, so fading costs no rebuild.
    if (color.WithAlpha(1) != _color.WithAlpha(1))
        MarkDirty();
    _color = color;
}

const Mesh& Graphic::ShownMesh()
{
    Rect rect = RectOf(*this)->GetRect();
    if (!_isDirty && rect == _meshRect)
        return _mesh;
    // Cleared before building, so a mark set meanwhile counts for the next time, and a build that
    // throws is not repeated until something changes. What it had added by then is still shown.
    _isDirty = false;
    _meshRect = rect;
    _mesh.Clear();
    try {
        BuildMesh(_mesh);
        for (Component* component : Object()->Components()) {
            auto* effect = dynamic_cast<MeshEffect*>(component);
            if (effect && effect->IsActiveAndEnabled())
                effect->ChangeMesh(_mesh);
        }
    } catch (...) {
        Console::CaughtException(ToString());
    }
    return _mesh;
}

void Graphic::Affect(CanvasPart& part)
{
    if (IsEnabled())
        part.graphic = this;
}

const std::vector<Property>& Graphic::Properties() const
{
    static const auto properties =
        JoinProperties(Component::Properties(), {
                                                    {"color", &Graphic::GetColor, &Graphic::SetColor},
                                                    {"receivesTouches", &Graphic::receivesTouches},
                                                    {"masked", &Graphic::masked},
                                                });
    return properties;
}

void MeshEffect::OnEnable()
{
    MarkDirty();
}
void MeshEffect::OnDisable()
{
    MarkDirty();
}
void MeshEffect::MarkDirty()
{
    if (Ref<Graphic> graphic = Object()->Get<Graphic>())
        graphic->MarkDirty();
}

void Gradient::SetColors(const Color& bottom, const Color& top)
{
    _bottom = bottom;
    _top = top;
    MarkDirty();
}

void Gradient::ChangeMesh(Mesh& mesh)
{
    Rect rect = RectOf(*this)->GetRect();
    // By height within the whole rectangle, not within each piece: from -100 to 100, a y of -50 is
    // a quarter of the way up. Several pieces thus share one run of colours.
    auto colorAt = [&](float y) { return Lerp(_bottom, _top, (y - rect.y) / rect.height); };
    for (Mesh::Piece& piece : mesh.areas) {
        Color bottom = colorAt(piece.area.rect.y), top = colorAt(piece.area.rect.Max().y);
        Paint& paint = piece.paint;
        paint.lowerLeft = paint.lowerLeft * bottom;
        paint.lowerRight = paint.lowerRight * bottom;
        paint.upperLeft = paint.upperLeft * top;
        paint.upperRight = paint.upperRight * top;
    }
    for (Vertex& vertex : mesh.triangles)
        vertex.color = (Color(vertex.color) * colorAt(vertex.position.y)).ToBytes();
    for (Glyph& glyph : mesh.glyphs) {
        // A glyph has a single colour, so the one at its middle height is taken.
        float middle = (glyph.corners[0].y + glyph.corners[2].y) / 2;
        glyph.color = (Color(glyph.color) * colorAt(middle)).ToBytes();
    }
}

}
