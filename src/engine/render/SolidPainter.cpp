#include "engine/render/SolidPainter.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

// Turns the directions of surfaces, which lean otherwise than edges where a thing is squeezed.
static glm::mat3 NormalsOf(const Mat4& place)
{
    Vec3 x(place[0]), y(place[1]), z(place[2]);
    float mirrored = dot(cross(x, y), z) < 0 ? -1.f : 1.f;
    return glm::mat3(cross(y, z), cross(z, x), cross(x, y)) * mirrored;
}

// Also of the tiniest things.
static Vec3 Direction(const Vec3& vector)
{
    float size = length(vector);
    return size > 0 ? vector / size : Vec3();
}

void SolidPainter::SetView(const View& view)
{
    _view = view;
    _things.clear();
    // All lines of sight meet in the eye; those of a parallel view meet infinitely far away.
    _eye = glm::inverse(view.worldToClip) * Vec4(0, 0, -1, 0);
    if (_eye.w < 0)
        _eye = -_eye;
    _view.towardsLight = Normalized(view.towardsLight);
}

void SolidPainter::Add(SolidKind kind, const Mat4& place, Color color)
{
    bool isFlat = kind == SolidKind::Plane || kind == SolidKind::Disc;
    Insert({.kind = kind, .color = color, .place = place}, isFlat ? glm::scale(place, {1, 0, 1}) : place);
}

void SolidPainter::Add(std::span<const Glyph> text, const Mat4& place, const TextOutline& outline)
{
    if (text.empty())
        return;
    Vec2 min = text[0].corners[0], max = min;
    for (const Glyph& glyph : text) {
        for (Vec2 corner : glyph.corners)
            min = glm::min(min, corner), max = glm::max(max, corner);
    }
    Mat4 middle = glm::translate(place, Vec3((min + max) / 2.f, 0));
    Insert({.text = text, .outline = outline, .place = place}, glm::scale(middle, Vec3(max - min, 0)));
}

void SolidPainter::Insert(Thing thing, const Mat4& box)
{
    Vec3 x(box[0]), y(box[1]), z(box[2]), center(box[3]);
    thing.normals = NormalsOf(box);
    for (int side = 0; side < 3; ++side)
        thing.normals[side] = Direction(thing.normals[side]);
    thing.distance = (_view.worldToClip * Vec4(center, 1)).z;

    Vec2 min(1e9f), max(-1e9f);
    for (int i = 0; i < 8; ++i) {
        thing.corners[i] =
            center + x * (i & 1 ? 0.5f : -0.5f) + y * (i & 2 ? 0.5f : -0.5f) + z * (i & 4 ? 0.5f : -0.5f);
        Vec4 clip = _view.worldToClip * Vec4(thing.corners[i], 1);
        bool isBehind = clip.z < -clip.w;
        min = isBehind ? Vec2(-1e9f) : glm::min(min, ToScreen(clip));
        max = isBehind ? Vec2(1e9f) : glm::max(max, ToScreen(clip));
    }
    thing.shadow = Rect::Between(min, max);
    if (thing.shadow.Overlaps(_view.screen))
        _things.push_back(thing);
}

void SolidPainter::Draw(Painter& painter)
{
    std::ranges::sort(_things, std::greater(), &Thing::distance);
    for (Thing& thing : _things)
        DrawAfterHidden(thing, painter);
    Flush(painter);
    _things.clear();
}

void SolidPainter::DrawAfterHidden(Thing& thing, Painter& painter)
{
    if (thing.isDrawn)
        return;
    thing.isDrawn = true;
    for (Thing& other : _things) {
        if (!other.isDrawn && thing.shadow.Overlaps(other.shadow) && Covers(thing, other))
            DrawAfterHidden(other, painter);
    }
    if (thing.text.empty())
        AddSolid(thing);
    else
        DrawText(thing, painter);
}

// Of two boxes that do not touch, a side of one has the other wholly before it. If the eye is before it too,
// the other box is the nearer one. The widest gap decides, for things lie on each other.
bool SolidPainter::Covers(const Thing& thing, const Thing& other) const
{
    float widest = -0.25f; // so deep may they sink in
    bool covers = false;
    auto compare = [&](const Thing& sides, const Thing& box, bool isNearerIfInside) {
        for (int i = 0; i < 6; ++i) {
            Vec3 normal = sides.normals[i % 3] * (i < 3 ? 1.f : -1.f);
            if (normal == Vec3())
                continue; // the rim of something flat
            float side = -1e9f, gap = 1e9f;
            for (const Vec3& corner : sides.corners)
                side = std::max(side, dot(normal, corner));
            for (const Vec3& corner : box.corners)
                gap = std::min(gap, dot(normal, corner) - side);
            if (gap > widest) {
                widest = gap;
                covers = IsBeforeEye(normal, side) != isNearerIfInside;
            }
        }
    };
    compare(thing, other, true);
    compare(other, thing, false);
    return covers;
}

// Whether the eye sees the front of a surface.
bool SolidPainter::IsBeforeEye(const Vec3& normal, float distance) const
{
    return dot(normal, Vec3(_eye)) > distance * _eye.w;
}

void SolidPainter::AddSolid(const Thing& thing)
{
    glm::mat3 normals = NormalsOf(thing.place);
    Mat4 toClip = _view.worldToClip * thing.place;
    for (const SolidFace& face : FacesOf(thing.kind)) {
        Vec3 normal = Direction(normals * face.normal);
        if (!IsBeforeEye(normal, dot(normal, Vec3(thing.place * Vec4(face.points[0], 1)))))
            continue;
        float light = _view.ambient + (1 - _view.ambient) * std::max(0.f, dot(normal, _view.towardsLight));
        Color color = thing.color * face.tint;
        AddFace(
            face.points, toClip, Color(color.r * light, color.g * light, color.b * light, color.a).ToBytes());
    }
}

void SolidPainter::AddFace(const std::vector<Vec3>& points, const Mat4& toClip, Color32 color)
{
    _outline.clear();
    for (size_t i = 0; i < points.size(); ++i) {
        Vec4 a = toClip * Vec4(points[i], 1), b = toClip * Vec4(points[(i + 1) % points.size()], 1);
        float beforeA = a.z + a.w, beforeB = b.z + b.w; // what is too near, or behind the eye, is cut off
        if (beforeA >= 0)
            _outline.push_back(ToScreen(a));
        if ((beforeA >= 0) != (beforeB >= 0))
            _outline.push_back(ToScreen(Mix(a, b, beforeA / (beforeA - beforeB))));
    }

    float turn = 0;
    for (size_t i = 2; i < _outline.size(); ++i) {
        Vec2 a = _outline[i - 1] - _outline[0], b = _outline[i] - _outline[0];
        turn += a.x * b.y - a.y * b.x;
        for (Vec2 corner : {_outline[0], _outline[i - 1], _outline[i]})
            _triangles.push_back({corner, color});
    }
    // A soft rim, which also closes the gaps between neighbours.
    Color32 faded = color;
    faded.a = 0;
    for (size_t i = 0; i < _outline.size(); ++i) {
        Vec2 a = _outline[i], b = _outline[(i + 1) % _outline.size()];
        Vec2 outwards = Normalized(Vec2(b.y - a.y, a.x - b.x)) * (turn < 0 ? -1.f : 1.f);
        _triangles.insert(_triangles.end(), {{a, color}, {b, color}, {b + outwards, faded}});
        _triangles.insert(_triangles.end(), {{a, color}, {b + outwards, faded}, {a + outwards, faded}});
    }
}

void SolidPainter::DrawText(const Thing& thing, Painter& painter)
{
    Flush(painter);
    _letters.assign(thing.text.begin(), thing.text.end());
    for (Glyph& glyph : _letters) {
        for (Vec2& corner : glyph.corners) {
            Vec4 clip = _view.worldToClip * thing.place * Vec4(corner, 0, 1);
            if (clip.z < -clip.w)
                return;
            corner = ToScreen(clip);
        }
    }
    painter.Write(_letters, {}, thing.outline);
}

void SolidPainter::Flush(Painter& painter)
{
    painter.Draw(_triangles);
    _triangles.clear();
}

Vec2 SolidPainter::ToScreen(const Vec4& clip) const
{
    Vec2 part = (Vec2(clip) / std::max(clip.w, 1e-6f) + 1.f) / 2.f;
    return _view.screen.Min() + part * _view.screen.Size();
}

}
