#include "engine/render/AreaMesh.h"

#include <cmath>
#include <numbers>

namespace Engine {

static float ShorterSide(const Rect& rect)
{
    return std::min(rect.width, rect.height);
}

Area Area::Frame(const Rect& rect, float radius, float width)
{
    Rect hole{rect.x + width, rect.y + width, rect.width - 2 * width, rect.height - 2 * width};
    return {.rect = rect, .radius = radius, .hole = hole, .holeRadius = std::max(0.f, radius - width)};
}

// How many pieces an arc of this radius has.
static int StepsFor(float radius, const Rect& rect, Vec2 scale)
{
    float pixels = std::min(radius, ShorterSide(rect) / 2) * std::max(scale.x, scale.y);
    return pixels < 0.5f ? 0 : 1 + static_cast<int>(std::min(31.f, 1.2f * std::sqrt(pixels)));
}

void AreaMesh::Cut(const Area& area, const Affine& place)
{
    _triangles.clear();
    Vec2 scale(length(place.x), length(place.y)); // pixels to a unit
    if (!(ShorterSide(area.rect) > 0) || !(scale.x > 0) || !(scale.y > 0))
        return;

    Rect hole = area.hole.Intersection(area.rect);
    bool hasHole = ShorterSide(hole) > 0;
    float thickness = ShorterSide(area.rect);
    if (hasHole) {
        Vec2 lower = hole.Min() - area.rect.Min(), upper = area.rect.Max() - hole.Max();
        thickness = std::max({0.f, lower.x, lower.y, upper.x, upper.y});
    }
    // A line that is thinner than a pixel is drawn fainter instead.
    float pixels = thickness * std::min(scale.x, scale.y);
    float cover = std::min(1.f, pixels);
    _halfRim = glm::max(Vec2(0.5f) / scale, Vec2(area.softness / 2));

    int steps = StepsFor(std::max(area.radius, area.holeRadius), area.rect, scale);
    float radius = Trace(_outer, area, steps);
    if (hasHole) {
        Trace(_inner, {.rect = hole, .radius = area.holeRadius, .roundAt = area.roundAt}, steps);
        AddRing(_inner, _inner, cover, -1, cover, 0);
    } else if (area.taper > 0) {
        _inner.assign(_outer.size(), {area.rect.Center(), {}});
    } else {
        // The largest rectangle that touches neither the round corners nor the soft rim.
        constexpr float shareOutsideArc = 1 - std::numbers::sqrt2_v<float> / 2;
        Vec2 inset = glm::min(radius * shareOutsideArc + _halfRim, area.rect.Size() / 2.f);
        Rect core = Rect::Between(area.rect.Min() + inset, area.rect.Max() - inset);
        Trace(_inner, {.rect = core}, steps);
        AddRect(core, cover);
    }
    AddRing(_outer, _inner, -cover, hasHole ? cover : 0, cover, cover);
    AddRing(_outer, _outer, 1, -cover, 0, cover);

    if (area.part < 1)
        KeepPart(area);
}

const std::vector<Vec2>& AreaMesh::Outline(const Area& area, const Affine& place)
{
    Trace(_outer, area, StepsFor(area.radius, area.rect, {length(place.x), length(place.y)}));
    _outline.clear();
    for (const RimPoint& point : _outer)
        _outline.push_back(place(point.place));
    return _outline;
}

static bool LiesAt(Edge edge, Vec2 way)
{
    switch (edge) {
    case Edge::Left:
        return way.x < 0;
    case Edge::Right:
        return way.x > 0;
    case Edge::Top:
        return way.y > 0;
    case Edge::Bottom:
        return way.y < 0;
    }
}

// Counter-clockwise from the right end of the upper right corner. Each corner has `steps` + 1 points, so that
// two rims can be joined point by point. Answers the radius that there was room for.
float AreaMesh::Trace(std::vector<RimPoint>& rim, const Area& area, int steps) const
{
    struct Bend {
        Vec2 place;
        Vec2 normal;    // of the side that ends here
        Vec2 miter;     // leads as far away from both sides
        float room = 0; // that a radius of 1 takes of each side
    };
    Vec2 min = area.rect.Min(), max = area.rect.Max(), center = area.rect.Center();
    float cut = area.taper * area.rect.width / 2;
    std::array<Bend, 4> all{{{{max.x - cut, max.y}}, {{min.x + cut, max.y}}, {min}, {{max.x, min.y}}}};
    auto bends = std::span(all).subspan(area.taper < 1 ? 0 : 1);

    size_t count = bends.size();
    for (size_t i = 0; i < count; ++i) {
        Vec2 side = bends[i].place - bends[(i + count - 1) % count].place;
        bends[i].normal = Normalized(Vec2(side.y, -side.x));
    }
    for (size_t i = 0; i < count; ++i) {
        Vec2 normal = bends[i].normal, next = bends[(i + 1) % count].normal;
        float open = 1 + dot(normal, next);
        bends[i].miter = (normal + next) / open;
        if (area.radius > 0 && (!area.roundAt || LiesAt(*area.roundAt, bends[i].place - center)))
            bends[i].room = (normal.x * next.y - normal.y * next.x) / open;
    }
    float radius = std::max(area.radius, 0.f);
    for (size_t i = 0; i < count; ++i) {
        const Bend &bend = bends[i], &next = bends[(i + 1) % count];
        if (float room = bend.room + next.room; room > 0)
            radius = std::min(radius, length(next.place - bend.place) / room);
    }

    rim.clear();
    for (size_t i = 0; i < count; ++i) {
        const Bend& bend = bends[i];
        Vec2 middle = bend.place - bend.miter * radius;
        float start = std::atan2(bend.normal.y, bend.normal.x), turn = 2 * std::atan(bend.room);
        for (int step = 0; step <= steps; ++step) {
            float angle = start + turn * step / std::max(1.f, float(steps));
            if (bend.room > 0) {
                Vec2 direction(std::cos(angle), std::sin(angle));
                rim.push_back({middle + direction * radius, direction * _halfRim});
            } else {
                rim.push_back({bend.place, bend.miter * _halfRim});
            }
        }
    }
    return radius;
}

// The strip between two rims, each moved outwards by a number of half pixels.
void AreaMesh::AddRing(const std::vector<RimPoint>& outer, const std::vector<RimPoint>& inner,
    float outerShift, float innerShift, float outerCover, float innerCover)
{
    auto corner = [](const RimPoint& point, float shift, float cover) {
        return Corner{point.place + point.outwards * shift, cover};
    };
    for (size_t i = outer.size() - 1, next = 0; next < outer.size(); i = next++) {
        Corner a = corner(outer[i], outerShift, outerCover), b = corner(outer[next], outerShift, outerCover);
        Corner c = corner(inner[next], innerShift, innerCover), d = corner(inner[i], innerShift, innerCover);
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }
}

void AreaMesh::AddRect(const Rect& rect, float cover)
{
    Vec2 min = rect.Min(), max = rect.Max();
    AddTriangle({min, cover}, {{max.x, min.y}, cover}, {max, cover});
    AddTriangle({min, cover}, {max, cover}, {{min.x, max.y}, cover});
}

void AreaMesh::AddTriangle(Corner a, Corner b, Corner c)
{
    if (a.place != b.place && b.place != c.place && c.place != a.place)
        _triangles.insert(_triangles.end(), {a, b, c});
}

// Cuts the round in wedges of a third, because only the common part of two half planes can be cut out, and
// the soft rim of one must not reach the other's end.
void AreaMesh::KeepPart(const Area& area)
{
    std::swap(_whole, _triangles);
    _wedges.clear();
    float round = 360 * std::max(area.part, 0.f), sign = area.clockwise ? -1.f : 1.f;
    for (float from = 0; from < round; from += 120) {
        float to = std::min(from + 120, round);
        float first = glm::radians(area.start + sign * from), last = glm::radians(area.start + sign * to);
        Side begin{area.rect.Center(), Vec2(-std::sin(first), std::cos(first)) * sign};
        Side end{area.rect.Center(), Vec2(std::sin(last), -std::cos(last)) * sign};
        _triangles = _whole;
        Keep(begin, from == 0);
        Keep(end, to == round);
        _wedges.insert(_wedges.end(), _triangles.begin(), _triangles.end());
    }
    _triangles = _wedges;
}

// Cuts away what lies beyond the side. A soft cut fades out over one pixel.
void AreaMesh::Keep(const Side& side, bool isSoft)
{
    float half = isSoft ? std::max(_halfRim.x, _halfRim.y) : 0;
    _kept.clear();
    Clip(_triangles, side, half, _kept);
    if (isSoft) {
        _softened.clear();
        Clip(_triangles, side, -half, _softened);
        size_t rim = _kept.size();
        Clip(_softened, {side.place, -side.inwards}, -half, _kept);
        for (size_t i = rim; i < _kept.size(); ++i)
            _kept[i].cover *= (side.Distance(_kept[i].place) + half) / (2 * half);
    }
    std::swap(_triangles, _kept);
}

// Keeps only the part of the mesh that lies at least so far inwards.
void AreaMesh::Clip(
    const std::vector<Corner>& triangles, const Side& side, float least, std::vector<Corner>& kept)
{
    for (size_t i = 0; i < triangles.size(); i += 3) {
        std::array<Corner, 4> cut;
        size_t count = 0;
        for (size_t k = 0; k < 3; ++k) {
            const Corner &a = triangles[i + k], &b = triangles[i + (k + 1) % 3];
            float fromA = side.Distance(a.place) - least, fromB = side.Distance(b.place) - least;
            if (fromA >= 0)
                cut[count++] = a;
            if ((fromA >= 0) != (fromB >= 0)) {
                float part = fromA / (fromA - fromB);
                cut[count++] = {Mix(a.place, b.place, part), Mix(a.cover, b.cover, part)};
            }
        }
        for (size_t k = 2; k < count; ++k)
            kept.insert(kept.end(), {cut[0], cut[k - 1], cut[k]});
    }
}

}
