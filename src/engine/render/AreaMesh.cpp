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
    // What is thinner than a pixel is drawn fainter instead.
    float pixels = thickness * std::min(scale.x, scale.y);
    float cover = std::min(1.f, pixels);
    _halfRim = glm::max(Vec2(0.5f) / scale, Vec2(area.softness / 2));

    float radius = std::min(std::max(area.radius, 0.f), ShorterSide(area.rect) / 2);
    float largest = std::max(radius, area.holeRadius) * std::max(scale.x, scale.y);
    int steps = largest < 0.5f ? 0 : 1 + static_cast<int>(std::min(31.f, 1.2f * std::sqrt(largest)));

    Trace(_outer, area.rect, radius, steps);
    if (hasHole) {
        Trace(_inner, hole, std::min(area.holeRadius, ShorterSide(hole) / 2), steps);
        AddRing(_inner, _inner, cover, -1, cover, 0);
    } else {
        // The largest rectangle that touches neither the round corners nor the soft rim.
        constexpr float shareOutsideArc = 1 - std::numbers::sqrt2_v<float> / 2;
        Vec2 inset = glm::min(radius * shareOutsideArc + _halfRim, area.rect.Size() / 2.f);
        Rect core = Rect::Between(area.rect.Min() + inset, area.rect.Max() - inset);
        Trace(_inner, core, 0, steps);
        AddRect(core, cover);
    }
    AddRing(_outer, _inner, -cover, hasHole ? cover : 0, cover, cover);
    AddRing(_outer, _outer, 1, -cover, 0, cover);

    if (area.part < 1)
        KeepPart(area);
}

// Counter-clockwise from the right end of the upper right corner. Each corner has `steps` + 1 points, so that
// two rims can be joined point by point.
void AreaMesh::Trace(std::vector<RimPoint>& rim, const Rect& rect, float radius, int steps) const
{
    rim.clear();
    constexpr Vec2 corners[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    Vec2 reach = rect.Size() / 2.f - radius;
    for (int corner = 0; corner < 4; ++corner) {
        Vec2 middle = rect.Center() + corners[corner] * reach;
        for (int step = 0; step <= steps; ++step) {
            float angle = (corner + step / std::max(1.f, float(steps))) * std::numbers::pi_v<float> / 2;
            Vec2 direction = radius > 0 ? Vec2(std::cos(angle), std::sin(angle)) : corners[corner];
            rim.push_back({middle + direction * radius, direction * _halfRim});
        }
    }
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

// A round of more than a half is two wedges, because only the common part of two half planes can be cut out.
void AreaMesh::KeepPart(const Area& area)
{
    std::swap(_whole, _triangles);
    _wedges.clear();
    float round = 360 * std::max(area.part, 0.f), sign = area.clockwise ? -1.f : 1.f;
    for (float from = 0; from < round; from += 180) {
        float to = std::min(from + 180, round);
        float first = glm::radians(area.start + sign * from), last = glm::radians(area.start + sign * to);
        Side begin{area.rect.Center(), Vec2(-std::sin(first), std::cos(first)) * sign};
        Side end{area.rect.Center(), Vec2(std::sin(last), -std::cos(last)) * sign};
        _triangles = _whole;
        Keep(begin, from == 0);
        Keep(end, to == round);
        _wedges.insert(_wedges.end(), _triangles.begin(), _triangles.end());
    }
    std::swap(_triangles, _wedges);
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

// What lies at least so far inwards.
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
