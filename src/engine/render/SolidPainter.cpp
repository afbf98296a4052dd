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

// The direction of a vector, however short it is; `Normalized` gives up on the shortest.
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

static bool IsFlat(SolidKind kind)
{
    return kind == SolidKind::Plane || kind == SolidKind::Disc || kind == SolidKind::Shadow;
}

void SolidPainter::Add(SolidKind kind, const Mat4& place, Color color)
{
    Insert(
        {.kind = kind, .color = color, .place = place}, IsFlat(kind) ? glm::scale(place, {1, 0, 1}) : place);
}

void SolidPainter::AddSpark(const Mat4& place, Color color)
{
    Insert({.isSpark = true, .kind = SolidKind::Sphere, .color = color, .place = place}, place);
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
    uint32_t outside = ~0u; // of which sides of the view all corners are
    for (int i = 0; i < 8; ++i) {
        thing.corners[i] =
            center + x * (i & 1 ? 0.5f : -0.5f) + y * (i & 2 ? 0.5f : -0.5f) + z * (i & 4 ? 0.5f : -0.5f);
        Vec4 clip = _view.worldToClip * Vec4(thing.corners[i], 1);
        thing.onScreen[i] = ToScreen(clip);
        thing.reachesBehind |= clip.z < -clip.w;
        outside &= (clip.z < -clip.w) | (clip.x < -clip.w) << 1 | (clip.x > clip.w) << 2 |
                   (clip.y < -clip.w) << 3 | (clip.y > clip.w) << 4;
        min = glm::min(min, thing.onScreen[i]);
        max = glm::max(max, thing.onScreen[i]);
    }
    thing.area = thing.reachesBehind ? Rect::Between(Vec2(-1e9f), Vec2(1e9f)) : Rect::Between(min, max);
    if (!outside)
        _things.push_back(thing);
}

// Sparks come last, or before the first thing that covers them. Those that sink into the ground have no say
// in what comes before them: it would lead round in circles, and the ground would cover what stands on it.
void SolidPainter::Draw(Painter& painter)
{
    std::ranges::sort(
        _things, {}, [](const Thing& thing) { return std::pair(thing.isSpark, -thing.distance); });
    for (_drawn = 0; _drawn < _things.size(); ++_drawn)
        DrawAfterHidden(_things[_drawn], painter);
    Flush(painter);
    _things.clear();
}

void SolidPainter::DrawAfterHidden(Thing& thing, Painter& painter)
{
    if (thing.isDrawn)
        return;
    thing.isDrawn = true;
    if (!thing.isSpark)
        DrawHidden(thing, painter);
    if (thing.text.empty())
        AddSolid(thing);
    else
        DrawText(thing, painter);
}

// Draws what this thing covers. If the two reach into each other, that is a guess, and it counts less than
// what the other one covers for sure.
void SolidPainter::DrawHidden(const Thing& thing, Painter& painter)
{
    _waiting.push_back(&thing);
    for (Thing& other : std::span(_things).subspan(_drawn)) {
        if (other.isDrawn || !thing.area.Overlaps(other.area))
            continue;
        std::optional<float> gap = GapBehind(thing, other);
        if (gap && Meet(thing, other) && (*gap >= 0 || !CoversWaiting(other)))
            DrawAfterHidden(other, painter);
    }
    _waiting.pop_back();
}

bool SolidPainter::CoversWaiting(const Thing& thing) const
{
    return std::ranges::any_of(_waiting, [&](const Thing* other) {
        return thing.area.Overlaps(other->area) && GapBehind(thing, *other) >= 0.f && Meet(thing, *other);
    });
}

// How far corners reach in a direction, from the least to the most.
template <class Vector>
static std::pair<float, float> Ends(const std::array<Vector, 8>& corners, const Vector& direction)
{
    std::pair ends(dot(corners[0], direction), dot(corners[0], direction));
    for (const Vector& corner : corners) {
        ends.first = std::min(ends.first, dot(corner, direction));
        ends.second = std::max(ends.second, dot(corner, direction));
    }
    return ends;
}

// Whether both are seen in the same place. They are not if a line on the screen lies between them.
bool SolidPainter::Meet(const Thing& one, const Thing& other) const
{
    if (one.reachesBehind || other.reachesBehind)
        return MeetAroundEye(one, other);
    for (const Thing* thing : {&one, &other}) {
        for (int edge = 0; edge < 6; ++edge) {
            int corner = edge < 3 ? 0 : 7; // from afar the edges of large things run together
            Vec2 side = thing->onScreen[corner ^ 1 << edge % 3] - thing->onScreen[corner];
            auto [min, max] = Ends(one.onScreen, Vec2(side.y, -side.x));
            auto [otherMin, otherMax] = Ends(other.onScreen, Vec2(side.y, -side.x));
            if (max < otherMin || otherMax < min)
                return false;
        }
    }
    return true;
}

// The same for what reaches behind the eye and so has no outline on the screen. Instead of a line there is a
// plane through the eye and an edge.
bool SolidPainter::MeetAroundEye(const Thing& one, const Thing& other) const
{
    constexpr float touch = 1e-4f;
    for (const Thing* thing : {&one, &other}) {
        for (int edge = 0; edge < 24; ++edge) { // each edge comes twice, once without a length
            const Vec3& corner = thing->corners[edge / 3];
            const Vec3& next = thing->corners[edge / 3 | 1 << edge % 3];
            Vec3 side = Direction(cross(next - corner, Vec3(_eye) - corner * _eye.w));
            if (side == Vec3())
                continue;
            float level = dot(corner, side);
            auto [min, max] = Ends(one.corners, side);
            auto [otherMin, otherMax] = Ends(other.corners, side);
            if ((max < level + touch && level - touch < otherMin) ||
                (otherMax < level + touch && level - touch < min))
                return false;
        }
    }
    return true;
}

// The same as `Ends` for the corners of a box. It needs only four of them, because opposite ones are as far
// from the middle.
static std::pair<float, float> EndsOf(const std::array<Vec3, 8>& corners, const Vec3& direction)
{
    float first = dot(corners[0], direction), last = dot(corners[7], direction);
    float x = dot(corners[1], direction) - first, y = dot(corners[2], direction) - first;
    float z = last - first - x - y;
    float middle = (first + last) / 2, reach = (std::abs(x) + std::abs(y) + std::abs(z)) / 2;
    return {middle - reach, middle + reach};
}

// Returns how far the other thing is behind this one, less than 0 if they reach into each other, or nothing
// if it isn't behind. If two boxes do not touch, the one lies wholly before a side of the other. If the eye
// is before it too, the other box is the nearer one. The widest gap decides, for things lie on each other.
std::optional<float> SolidPainter::GapBehind(const Thing& thing, const Thing& other) const
{
    if (IsFlat(thing.kind) && !IsBehindPlane(thing, other))
        return std::nullopt;
    float widest = -0.25f; // things may sink into each other as far as this
    bool covers = false;
    auto compare = [&](const Thing& sides, const Thing& box, bool isNearerIfInside) {
        auto look = [&](const Vec3& normal, float side, float gap) {
            if (gap > widest) {
                widest = gap;
                covers = IsBeforeEye(normal, side) != isNearerIfInside;
            }
        };
        for (int i = 0; i < 3; ++i) {
            const Vec3& normal = sides.normals[i];
            if (normal == Vec3())
                continue; // something flat has no side there
            auto [min, max] = EndsOf(sides.corners, normal);
            auto [boxMin, boxMax] = EndsOf(box.corners, normal);
            look(normal, max, boxMin - max);
            look(-normal, -min, min - boxMax);
        }
    };
    compare(thing, other, true);
    compare(other, thing, false);
    return covers ? std::optional(widest) : std::nullopt;
}

// What lies flat on the ground covers the ground, but not what stands there.
bool SolidPainter::IsBehindPlane(const Thing& flat, const Thing& other) const
{
    const Vec3& up = flat.normals[1];
    float level = dot(up, Vec3(flat.place[3]));
    return IsBeforeEye(up, level) != (dot(up, Vec3(other.place[3])) > level);
}

// Whether the eye sees the front of a surface.
bool SolidPainter::IsBeforeEye(const Vec3& normal, float distance) const
{
    return dot(normal, Vec3(_eye)) > distance * _eye.w;
}

void SolidPainter::AddSolid(const Thing& thing)
{
    const auto& faces = FacesOf(thing.kind, std::max(thing.area.width, thing.area.height));
    glm::mat3 normals = NormalsOf(thing.place);
    _isSeen.clear();
    for (const SolidFace& face : faces) {
        Vec3 normal = normals * face.normal;
        Vec3 place(thing.place * Vec4(face.points[0].place, 1));
        _isSeen.push_back(IsBeforeEye(normal, dot(normal, place)));
    }
    Mat4 toClip = _view.worldToClip * thing.place;
    for (size_t i = 0; i < faces.size(); ++i) {
        if (_isSeen[i])
            AddFace(thing, faces[i], toClip, normals);
    }
}

void SolidPainter::AddFace(
    const Thing& thing, const SolidFace& face, const Mat4& toClip, const glm::mat3& normals)
{
    _outline.clear();
    const auto& points = face.points;
    Color32 shown;
    Vec4 b = toClip * Vec4(points[0].place, 1);
    for (size_t i = 0; i < points.size(); ++i) {
        const SolidPoint& point = points[i];
        if (i == 0 || point.normal != points[i - 1].normal || point.cover != points[i - 1].cover) {
            Color color = Lit(thing.color * face.tint, Direction(normals * point.normal));
            shown = color.WithAlpha(color.a * point.cover).ToBytes();
        }
        bool hasRim = point.cover > 0 && (face.beyond[i] >= _isSeen.size() || !_isSeen[face.beyond[i]]);

        Vec4 a = std::exchange(b, toClip * Vec4(points[i + 1 < points.size() ? i + 1 : 0].place, 1));
        float beforeA = a.z + a.w, beforeB = b.z + b.w; // what is too near, or behind the eye, is cut off
        if (beforeA >= 0)
            _outline.push_back({{ToScreen(a), shown}, hasRim});
        if ((beforeA >= 0) != (beforeB >= 0))
            _outline.push_back({{ToScreen(Mix(a, b, beforeA / (beforeA - beforeB))), shown}, hasRim});
    }

    float turn = 0;
    for (size_t i = 2; i < _outline.size(); ++i) {
        const Vertex &first = _outline[0].vertex, &last = _outline[i - 1].vertex, &next = _outline[i].vertex;
        Vec2 a = last.position - first.position, b = next.position - first.position;
        turn += a.x * b.y - a.y * b.x;
        _triangles.insert(_triangles.end(), {first, last, next});
    }
    // A soft rim, which also closes the gaps between neighbours.
    for (size_t i = 0; i < _outline.size(); ++i) {
        if (!_outline[i].hasRim)
            continue;
        const Vertex &a = _outline[i].vertex, &b = _outline[(i + 1) % _outline.size()].vertex;
        Vec2 way = b.position - a.position;
        Vec2 outwards = Normalized(Vec2(way.y, -way.x)) * (turn < 0 ? -1.f : 1.f);
        Vertex outerA = a, outerB = b;
        outerA.position += outwards, outerB.position += outwards;
        outerA.color.a = outerB.color.a = 0;
        _triangles.insert(_triangles.end(), {a, b, outerB, a, outerB, outerA});
    }
}

// Colours grow deeper in the shade, not grey.
Color SolidPainter::Lit(const Color& color, const Vec3& normal) const
{
    float light = Clamp01(1.15f * dot(normal, _view.towardsLight)); // tops show their own colour
    return Mix(Mix(color, color * color, 0.45f) * _view.shade, color, light).WithAlpha(color.a);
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
