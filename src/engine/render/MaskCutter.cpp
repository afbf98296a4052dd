/*
 * Cuts triangles along each side of a convex outline in turn and adds strips that fade out where
 * something was cut off. SetOutline has to come first and holds for the calls of Cut that follow.
 * The lists are members so that their memory is used again.
 */
#include "engine/render/MaskCutter.h"

#include "base/Numbers.h"

namespace Engine {

void MaskCutter::SetOutline(std::span<const Vec2> points)
{
    _sides.clear();
    Vec2 middle = points.empty() ? Vec2() : (points[0] + points[points.size() / 2]) / 2.f;
    for (size_t i = points.size() - 1, next = 0; next < points.size(); i = next++) {
        Vec2 side = points[next] - points[i], inwards = Normalized(Vec2(-side.y, side.x));
        // The points may run either way round; `middle` decides which direction is inwards.
        if (length(side) > 0.01f) // else it has no direction
            _sides.push_back({points[i], dot(middle - points[i], inwards) < 0 ? -inwards : inwards});
    }
}

void MaskCutter::Cut(std::vector<Vertex>& triangles)
{
    if (_sides.empty())
        return;
    _kept.clear();
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        CutTriangle(&triangles[i]);
    std::swap(triangles, _kept);
}

void MaskCutter::CutTriangle(const Vertex* corners)
{
    // A rim of zero marks an edge of the triangle itself, which gets no soft strip.
    _shape.assign({{corners[0], {}}, {corners[1], {}}, {corners[2], {}}});
    for (const Side& side : _sides)
        CutAlong(side);
    for (size_t i = 2; i < _shape.size(); ++i)
        _kept.insert(_kept.end(), {_shape[0].vertex, _shape[i - 1].vertex, _shape[i].vertex});
    for (size_t i = 0; i < _shape.size(); ++i) {
        if (_shape[i].rim == Vec2())
            continue;
        const Vertex &a = _shape[i].vertex, &b = _shape[(i + 1) % _shape.size()].vertex;
        Vertex outerA = a, outerB = b;
        // The strip is one pixel wide, from half a pixel within the outline to half a pixel beyond
        // it.
        outerA.position += _shape[i].rim, outerB.position += _shape[i].rim;
        outerA.color.a = outerB.color.a = 0;
        _kept.insert(_kept.end(), {a, b, outerB, a, outerB, outerA});
    }
}

// Always reckoned from within, so that neighbours meet at the very same point.
Vertex MaskCutter::Side::Cut(const Vertex& inner, const Vertex& outer) const
{
    // Distances of 3 and -1 give 3 / 4, so the point lies three quarters of the way out.
    float part = Distance(inner) / (Distance(inner) - Distance(outer));
    return {Mix(inner.position, outer.position, part),
        Mix(Color(inner.color), Color(outer.color), part).ToBytes(), Mix(inner.uv, outer.uv, part)};
}

void MaskCutter::CutAlong(const Side& side)
{
    // Also true for a shape that is already used up, so the remaining sides cost nothing.
    if (std::ranges::all_of(_shape, [&](const Corner& corner) { return side.Distance(corner.vertex) >= 0; }))
        return;
    _rest.clear();
    for (size_t i = 0; i < _shape.size(); ++i) {
        const Corner &a = _shape[i], &b = _shape[(i + 1) % _shape.size()];
        bool isInside = side.Distance(a.vertex) >= 0, staysSo = side.Distance(b.vertex) >= 0;
        if (isInside)
            _rest.push_back(a);
        if (isInside && !staysSo) // from here the shape goes on along the side
            _rest.push_back({side.Cut(a.vertex, b.vertex), -side.inwards});
        // The rest of this edge still belongs to `a`, so it keeps that rim.
        if (!isInside && staysSo)
            _rest.push_back({side.Cut(b.vertex, a.vertex), a.rim});
    }
    std::swap(_shape, _rest);
}

}
