/*
 * Strings together cubic Bézier curves to a way without kinks. Each constructor chooses four
 * control points and ends with `Measure`; the caller then calls `GoOn` until it returns nothing
 * and builds the next piece from the finished one. Both follow-up constructors start at the old
 * `_p4` and go on in the direction from `_p3` to `_p4`, which keeps the joint smooth.
 */
#include "game/board/scene/RouteHelper.h"

#include "base/LooksRandom.h"
#include "base/Rotation.h"

#include <glm/gtc/quaternion.hpp>

namespace Game {

static const Vec3 up(0, 1, 0);

static bool IsPointInZone(const Rect& zone, const Vec3& point, float margin)
{
    // Adds a twentieth of the zone's height to each margin, so at a height of 4 even a margin of 0
    // keeps points 0.2 inside.
    margin += 0.05f * zone.height;
    return point.x - margin > zone.x && point.x + margin < zone.x + zone.width && point.z - margin > zone.y &&
           point.z + margin < zone.y + zone.height;
}

static Vec3 DirectionTo(const Vec3& from, const Vec3& to)
{
    Vec3 way = to - from;
    // Points that almost coincide have no direction, and normalizing would divide by about zero.
    return length(way) > 1e-5f ? normalize(way) : Vec3(0, 0, 1);
}

// Returns a point that lies almost straight on, or as far around as it takes to stay within the zone. If
// there is none, the way leads back to the zone's middle.
static Vec3 GetNextPoint(const Rect& zone, const Vec3& from, const Vec3& direction, float margin = 0)
{
    float step = LooksRandom::Range(0.2f, 0.3f) * zone.height;
    float angle = LooksRandom::Range(-10.f, 10.f);
    for (int32_t i = 0; i < 17; ++i) {
        Vec3 next = from + Rotation::About(up, angle) * direction * step;
        if (IsPointInZone(zone, next, margin))
            return next;
        // Turns on to the side of the first angle: 6 becomes 26, 46 and at last 326, while -4
        // becomes -24.
        angle += angle > 0 ? 20 : -20;
    }
    return from + DirectionTo(from, {zone.Center().x, 0, zone.Center().y}) * step;
}

// Returns a point further on the circle around the middle. From outside the way leads straight to the circle.
static Vec3 GetNextPointOnCircle(const Vec3& from, float radius, const Vec3& center)
{
    constexpr float degrees = 24;
    // The length of a 24 degree arc, about 0.84 for a radius of 2.
    float step = glm::radians(degrees) * radius;
    Vec3 outwards = DirectionTo(center, from);
    if (distance(from, center) - radius > step)
        return from - outwards * step;
    return center + Rotation::About(up, degrees) * outwards * radius;
}

RouteHelper::RouteHelper(const Vec3& start, const Rect& zone) : _p1(start)
{
    float angle = LooksRandom::Range(0.f, 360.f);
    _p2 = GetNextPoint(zone, _p1, Rotation::About(up, angle) * Vec3(0, 0, 1));
    _p3 = GetNextPoint(zone, _p2, DirectionTo(_p1, _p2));
    // The end keeps a wider margin, because the next piece first goes straight on from here.
    _p4 = GetNextPoint(zone, _p3, DirectionTo(_p2, _p3), 0.2f * zone.height);
    Measure();
}

RouteHelper::RouteHelper(const RouteHelper& last, const Rect& zone) : _p1(last._p4)
{
    Vec3 tangent = last._p4 - last._p3;
    // Shortening keeps the direction and so the smooth joint. The limit of 0.3 ends the loop even
    // if the point is still outside.
    while (length(tangent) > 0.3f && !IsPointInZone(zone, _p1 + tangent, 0))
        tangent *= 0.9f;
    _p2 = _p1 + tangent;
    _p3 = GetNextPoint(zone, _p2, DirectionTo(_p1, _p2));
    _p4 = GetNextPoint(zone, _p3, DirectionTo(_p2, _p3), 0.2f * zone.height);
    Measure();
}

RouteHelper::RouteHelper(const RouteHelper& last, float radius, const Vec3& boardCenter) : _p1(last._p4)
{
    _p2 = _p1 + (last._p4 - last._p3);
    _p3 = GetNextPointOnCircle(_p2, radius, boardCenter);
    _p4 = GetNextPointOnCircle(_p3, radius, boardCenter);
    Measure();
}

void RouteHelper::Measure()
{
    // The line through the control points is never shorter than the curve, so the real pace is on
    // average at most `way`.
    _length = distance(_p1, _p2) + distance(_p2, _p3) + distance(_p3, _p4);
}

std::optional<Vec3> RouteHelper::GoOn(float way)
{
    _way += way;
    if (_way >= _length)
        return {};
    return GetBezier(_way / _length);
}

Vec3 RouteHelper::GetBezier(float part) const
{
    float rest = 1 - part;
    return rest * rest * rest * _p1 + 3 * rest * rest * part * _p2 + 3 * rest * part * part * _p3 +
           part * part * part * _p4;
}

}
