/*
 * Draws a sprite's texture, a tile with a caption for a sprite that has no texture, or a plate
 * when there is no sprite. The settings of an image go through Set(), which marks the mesh only
 * when a value really changes. BuildMesh() then chooses the case, AddRims() puts shadow and edge
 * under the face, and AddArea() cuts each area to the fill.
 */
#include "engine/ui/Image.h"

#include "base/Numbers.h"
#include "base/Utf8.h"
#include "engine/assets/Theme.h"
#include "engine/scene/Property.h"
#include "engine/ui/Canvas.h"

namespace Engine {

// --- Settings

template <class Value> bool Image::Set(Value& value, const Value& wanted)
{
    if (value == wanted)
        return false;
    value = wanted;
    MarkDirty();
    return true;
}

void Image::SetSprite(const Ref<Sprite>& sprite)
{
    // The wished size comes from the sprite, so the layout has to follow too.
    if (Set(_sprite, sprite))
        MarkForRebuild(RectOf(*this));
}
void Image::SetType(ImageType type)
{
    Set(_type, type);
}
void Image::SetFillAmount(float amount)
{
    Set(_fillAmount, amount);
}
void Image::SetFill(FillMethod method, bool reversed)
{
    SetType(ImageType::Filled);
    Set(_fillMethod, method);
    Set(_fillReversed, reversed);
}
void Image::SetPlate(const Plate& plate)
{
    Set(_plate, plate);
    // Set even when the plate is the same, as the colour may have been changed on its own since.
    SetColor(plate.color);
}
void Image::SetBorder(float width, const Color& color)
{
    Set(_borderWidth, width);
    Set(_borderColor, color);
}
void Image::SetHole(const Rect& hole, float radius)
{
    Set(_hole, hole);
    Set(_holeRadius, radius);
}
void Image::SetKeyState(KeyState state)
{
    Set(_keyState, state);
}

void Image::SetNativeSize()
{
    if (_sprite) {
        Ref<LayoutRect> rect = RectOf(*this);
        // The anchors are brought together first, so that the size delta alone gives the size.
        rect->SetAnchorMax(rect->AnchorMin());
        rect->SetSizeDelta(_sprite->rect.Size());
    }
}

bool Image::IsSolid() const
{
    // Each of these can leave something behind it visible. A filled image doesn't count as solid
    // even when its amount is 1.
    return !_sprite && _type != ImageType::Filled && _plate.edge <= 0 && _plate.taper <= 0 &&
           _plate.rim <= 0 && _hole.width <= 0;
}

LayoutSize Image::WishedSize(Axis axis) const
{
    return {0, _sprite ? _sprite->rect.Size()[static_cast<int>(axis)] : 0, -1};
}

const std::vector<Property>& Image::Properties() const
{
    static const auto properties =
        JoinProperties(Graphic::Properties(), {{"fillAmount", &Image::FillAmount, &Image::SetFillAmount}});
    return properties;
}

// --- The picture

// The largest rectangle of this shape. The pivot says where it lies in the room that is left.
static Rect FitInside(const Rect& room, Vec2 shape, Vec2 pivot)
{
    // Written this way round, the test also catches NaN. A side of zero would be divided by below.
    if (!(shape.x > 0) || !(shape.y > 0))
        return room;
    // A shape of 50 x 50 in a room of 200 x 100 is scaled by 2 to 100 x 100. Of the 100 left in
    // width, a pivot of 0.5 puts 50 on each side.
    Vec2 size = shape * std::min(room.width / shape.x, room.height / shape.y);
    Vec2 min = room.Min() + (room.Size() - size) * pivot;
    return Rect::Between(min, min + size);
}

static Area AreaOf(const Rect& rect, const Plate& plate)
{
    Area area = plate.rim > 0 ? Area::Frame(rect, plate.corners, plate.rim)
                              : Area{.rect = rect, .radius = plate.corners};
    area.roundAt = plate.roundAt;
    area.taper = plate.taper;
    return area;
}

Area Image::Face() const
{
    Rect rect = RectOf(*this)->GetRect();
    // This is the face of a key that is up; the key state is not asked.
    return AreaOf({rect.x, rect.y + _plate.edge, rect.width, rect.height - _plate.edge}, _plate);
}

void Image::BuildMesh(Mesh& mesh)
{
    Rect rect = RectOf(*this)->GetRect();
    Color color = GetColor().WithAlpha(1);
    if (_sprite && _sprite->keepsShape)
        rect = FitInside(rect, _sprite->rect.Size(), RectOf(*this)->Pivot());

    // A copy, since the corners, top and rim are changed for this build only.
    Plate plate = _plate;
    Vec2 screen = Canvas::SizeOnScreen();
    if (rect.width >= screen.x && rect.height >= screen.y)
        plate.corners = 0; // the things behind it would show there
    if (!_sprite) {
        // Without its own top colour the plate falls back to the grey on both ends.
        if (_keyState == KeyState::Locked && plate.edge > 0)
            color = Theme::grey, plate.top = {};
        rect = AddRims(mesh, rect, plate, color);
        Area face = AreaOf(rect, plate);
        if (_hole.width > 0)
            face.hole = _hole, face.holeRadius = _holeRadius;
        AddArea(mesh, face, {color, plate.top.value_or(color)});
        if (_borderWidth > 0) {
            // The border is a frame of the same shape as the face. The rim is set only now,
            // because AddRims() leaves out shadow and edge for a plate that has one.
            plate.rim = _borderWidth;
            AddArea(mesh, AreaOf(rect, plate), _borderColor);
        }
    } else if (_sprite->texture) {
        Vec2 size(_sprite->texture->Width(), _sprite->texture->Height());
        Paint paint = color;
        // The source is given in parts of the texture: from 64 to 128 in a width of 256 becomes
        // 0.25 to 0.5.
        paint.source = Rect::Between(_sprite->rect.Min() / size, _sprite->rect.Max() / size);
        mesh.texture = _sprite->texture;
        AddArea(mesh, AreaOf(rect, plate), paint);
    } else {
        AddTile(mesh, rect, *_sprite, _sprite->tileColor * color);
    }
}

void Image::AddArea(Mesh& mesh, Area area, Paint paint) const
{
    if (_type == ImageType::Filled && _fillMethod == FillMethod::Radial) {
        area.part = Clamp01(_fillAmount);
        area.clockwise = !_fillReversed;
    } else if (_type == ImageType::Filled) {
        int axis = _fillMethod == FillMethod::Horizontal ? 0 : 1;
        // The area and its source are cut by the same share, so the picture is not squeezed. An
        // amount of 0.25 leaves 50 of a width of 200, showing a quarter of the source.
        for (Rect* rect : {&area.rect, &paint.source}) {
            Vec2 min = rect->Min(), max = rect->Max();
            Vec2 size = rect->Size();
            size[axis] *= Clamp01(_fillAmount);
            *rect = _fillReversed ? Rect::Between(max - size, max) : Rect::Between(min, min + size);
        }
    }
    mesh.areas.push_back({area, paint});
}

// Draws the rims under the face, only as high as its corners need. Answers the rectangle that is left for the
// face.
Rect Image::AddRims(Mesh& mesh, const Rect& rect, const Plate& plate, const Color& color) const
{
    if (_type == ImageType::Filled || plate.rim > 0)
        return rect;
    // The height of the strips under the face. Two corner radii are enough for round ends; a
    // tapered plate needs its full height, as its width differs all the way up.
    float round = rect.height - plate.edge;
    if (plate.taper <= 0)
        round = std::min({2 * plate.corners, rect.width, round});
    auto add = [&](float bottom, float top, const Color& rim, float softness = 0) {
        Area area = AreaOf({rect.x, bottom, rect.width, top - bottom}, plate);
        area.softness = softness;
        AddArea(mesh, area, rim);
    };
    if (plate.shadow > 0)
        add(rect.y - plate.shadow, rect.y + round, Theme::shadow, plate.shadow / 2);
    if (plate.edge <= 0)
        return rect;

    constexpr float light = 4;
    Rect face{rect.x, rect.y, rect.width, rect.height - plate.edge};
    // A pressed key keeps its face at the bottom of the rectangle and shows no edge, so it seems
    // to sink by the height of the edge.
    if (_keyState != KeyState::Down) {
        face.y += plate.edge;
        // The strip reaches up behind the face, or gaps would show beside its round lower corners.
        // With a height of 100, an edge of 8 and corners of 20 it goes from 0 to 48, and the face
        // begins at 8.
        add(rect.y, face.y + round, color * 0.8f);
    }
    if (plate.taper > 0)
        return face;
    // In the same example the bright strip goes from 60 to 100 and the face ends at 96, which
    // leaves a line of 4 visible at the top.
    add(face.Max().y - round, face.Max().y, Mix(plate.top.value_or(color), Colors::white, 0.3f));
    face.height -= light;
    return face;
}

void Image::AddTile(Mesh& mesh, const Rect& rect, const Sprite& sprite, const Color& color) const
{
    float side = std::min(rect.width, rect.height);
    // Both grow with the shorter side up to a limit: a side of 100 gives corners of 20 and an edge
    // of 6.
    Plate plate{.corners = std::min(side * 0.2f, 36.f), .edge = std::min(side * 0.06f, 8.f)};
    Rect face = AddRims(mesh, rect, plate, color);
    AddArea(mesh, {.rect = face, .radius = plate.corners}, color);
    // AddArea() cuts areas, not glyphs, so a filled tile goes without its caption.
    if (sprite.caption.empty() || _type == ImageType::Filled)
        return;
    const Font& font = Font::Title();
    // Two UTF-16 units leave room for one emoji that takes a surrogate pair.
    bool isSymbol = Utf16Length(sprite.caption) <= 2;
    // A long caption is made smaller until it takes at most 84 percent of the width.
    float size = std::min(side * (isSymbol ? 0.62f : 0.3f), rect.width * 0.84f / font.Width(sprite.caption));
    Vec2 start =
        face.Center() - Vec2(font.Width(sprite.caption), font.Ascent() - font.Descent()) * size / 2.f;
    // Brightness as the eye weighs it. Yellow comes to 0.9 and gets a dark ink of its own hue;
    // blue comes to 0.1 and gets white.
    float light = dot(Vec3(color.r, color.g, color.b), Vec3(0.3f, 0.6f, 0.1f));
    Color ink = light > 0.72f ? color * 0.4f : Colors::white;
    mesh.glyphs = font.Line(sprite.caption, size, start, ink.WithAlpha(1).ToBytes());
}

void RawImage::SetTexture(const Ref<const Texture>& texture)
{
    if (_texture != texture)
        MarkDirty();
    _texture = texture;
}

void RawImage::BuildMesh(Mesh& mesh)
{
    mesh.texture = _texture;
    mesh.areas.push_back({{.rect = RectOf(*this)->GetRect()}, GetColor().WithAlpha(1)});
}

}
