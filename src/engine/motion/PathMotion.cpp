/*
 * Moves a transform along curves that are first cut into short straight pieces. Start builds the
 * list of places, each with its distance from the beginning, and Show turns a share of the whole
 * distance into a position between two of them. Start has to run before Show, which relies on the
 * list having at least one place.
 */
#include "engine/motion/PathMotion.h"

#include "base/Numbers.h"
#include "engine/scene/Transform.h"

namespace Engine {

PathMotion::PathMotion(Transform& transform, std::span<const Vec3> points, PathKind kind)
    : _transform(transform),
      _kind(kind),
      _points(points.begin(), points.end())
{}

void PathMotion::Start()
{
    // The path begins where the transform stands now, not where it stood when the motion was made.
    std::vector<Vec3> points{_transform.Position()};
    points.insert(points.end(), _points.begin(), _points.end());
    _places = {{points.front(), 0}};

    if (_kind == PathKind::Bezier) {
        // Each piece shares its first point with the end of the one before. Points left over that
        // don't make up three are not used.
        for (size_t i = 3; i < points.size(); i += 3)
            AddCurve(points[i - 3], points[i - 2], points[i - 1], points[i]);
        return;
    }
    // At each point it heads from the one before to the one after.
    for (size_t i = 1; i < points.size(); ++i) {
        const Vec3 &from = points[i - 1], &to = points[i];
        // At either end the missing neighbour is mirrored. From 0 to 6 the one before is -6, which
        // puts the first control point at 0 + 12 / 6 = 2, a third of the way.
        Vec3 before = i > 1 ? points[i - 2] : 2.f * from - to;
        Vec3 after = i + 1 < points.size() ? points[i + 1] : 2.f * to - from;
        AddCurve(from, from + (to - before) / 6.f, to - (after - from) / 6.f, to);
    }
}

void PathMotion::AddCurve(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& d)
{
    constexpr int steps = 20;
    for (int i = 1; i <= steps; ++i) {
        float part = static_cast<float>(i) / steps, rest = 1 - part;
        Vec3 position =
            i == steps ? d
                       : rest * rest * (rest * a + 3 * part * b) + part * part * (3 * rest * c + part * d);
        const Place& last = _places.back();
        // The new place is worked out before the vector may move its storage; last must not be
        // used after this.
        _places.push_back({position, last.way + distance(last.position, position)});
    }
}

void PathMotion::Show(float part)
{
    float way = part * _places.back().way;
    auto next = std::ranges::lower_bound(_places, way, {}, &Place::way);
    // A part below 0, as some eases give, stays at the beginning, and one above 1 stays at the
    // end.
    if (next == _places.begin())
        return _transform.SetPosition(next->position);
    if (next == _places.end() || part == 1)
        return _transform.SetPosition(_places.back().position);
    const Place& last = next[-1];
    // The search makes last.way less than way, and next->way no less, so the divisor is above 0.
    // Between ways of 2 and 5, a way of 3 lies a third along.
    _transform.SetPosition(Mix(last.position, next->position, (way - last.way) / (next->way - last.way)));
}

}
