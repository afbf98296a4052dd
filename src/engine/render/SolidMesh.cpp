/*
 * Builds the faces of every solid kind at six levels of detail and keeps them for good. The first
 * call of `FacesOf` fills the whole table: `Build` picks a maker for the kind, and `Joined` then
 * notes which faces meet at each side. Angular solids are put together from flat faces. Round ones
 * start as an outline seen from above, which belts stretch between rings of different height and
 * scale and lids close. Faces must keep their order after `Joined`, since it stores their indices.
 */
#include "engine/render/SolidMesh.h"

#include <cmath>
#include <map>
#include <numbers>

namespace Engine {

using Faces = std::vector<SolidFace>;

// The corners must follow each other around the face, because it is later filled as a fan from the
// first one. Either turning direction will do, for the normal alone tells the front.
static SolidFace Flat(const std::vector<Vec3>& corners, const Vec3& normal)
{
    SolidFace face{.normal = normal};
    for (const Vec3& corner : corners)
        face.points.push_back({corner, normal});
    return face;
}

// Two directions along a side of the cube.
static std::array<Vec3, 2> AxesOf(const Vec3& normal)
{
    // The normal runs along an axis, so x is at right angles to it unless it is x or z that it
    // follows; there y serves, which is so for both.
    Vec3 first = normal.y != 0 ? Vec3(1, 0, 0) : Vec3(0, 1, 0);
    return {first, cross(normal, first)};
}

static SolidFace Square(const Vec3& normal, float distance)
{
    auto [a, b] = AxesOf(normal);
    Vec3 middle = normal * distance;
    return Flat(
        {middle + (a + b) * 0.5f, middle + (a - b) * 0.5f, middle - (a + b) * 0.5f, middle - (a - b) * 0.5f},
        normal);
}

static Faces Box()
{
    Faces faces;
    for (int number = 1; number <= 6; ++number)
        faces.push_back(Square(DieSide(number), 0.5f));
    return faces;
}

static Faces Roof()
{
    // From eaves to ridge a side runs by (-0.5, 1), so (1, 0.5) stands upright on it: -0.5 + 0.5 =
    // 0.
    Vec3 ridge(0, 0.5f, 0), eaves(0.5f, -0.5f, 0), z(0, 0, 0.5f);
    Vec3 other(-eaves.x, eaves.y, 0), slope = Normalized(Vec3(1, 0.5f, 0));
    return {Flat({eaves - z, eaves + z, other + z, other - z}, {0, -1, 0}),
        Flat({eaves - z, eaves + z, ridge + z, ridge - z}, slope),
        Flat({other - z, other + z, ridge + z, ridge - z}, slope * Vec3(-1, 1, 1)),
        Flat({eaves - z, other - z, ridge - z}, {0, 0, -1}),
        Flat({eaves + z, other + z, ridge + z}, {0, 0, 1})};
}

// The outline of a solid that is round when seen from above.
using Outline = std::vector<SolidPoint>;

static Vec3 Direction(float turns)
{
    // 0 turns point along x, a quarter along z.
    float angle = 2 * std::numbers::pi_v<float> * turns;
    return {std::cos(angle), 0, std::sin(angle)};
}

static Outline Circle(size_t sides)
{
    Outline outline;
    for (size_t side = 0; side < sides; ++side) {
        Vec3 outwards = Direction(float(side) / float(sides));
        outline.push_back({outwards * 0.5f, outwards});
    }
    return outline;
}

static Outline RoundedSquare(size_t sides)
{
    constexpr float radius = 0.12f;
    // Must be at least 1, as it divides below: 8 sides give one step, 48 give eight.
    size_t steps = sides / 6; // in each corner
    Outline outline;
    for (size_t corner = 0; corner < 4; ++corner) {
        // The middle of the rounding: 0.38 along both x and z, so that adding the radius of 0.12
        // just reaches the side at 0.5.
        Vec3 middle = Direction((corner + 0.5f) / 4) * (0.5f - radius) * std::sqrt(2.f);
        // Both ends of each corner are included. The last point of one and the first of the next
        // have the same normal, so the straight side between them is shaded flat.
        for (size_t step = 0; step <= steps; ++step) {
            Vec3 outwards = Direction((corner + float(step) / float(steps)) / 4);
            outline.push_back({middle + outwards * radius, outwards});
        }
    }
    return outline;
}

// The outline at some height, larger or smaller.
struct Ring {
    float height, scale;
};

static SolidFace Lid(const Outline& outline, const Ring& ring, float up)
{
    std::vector<Vec3> corners;
    for (const SolidPoint& point : outline)
        corners.push_back(point.place * ring.scale + Vec3(0, ring.height, 0));
    return Flat(corners, {0, up, 0});
}

// The strip between two rings.
static void AddBelt(Faces& faces, const Outline& outline, const Ring& lower, const Ring& upper)
{
    size_t sides = outline.size();
    auto point = [&](size_t side, const Ring& ring) {
        const SolidPoint& point = outline[side];
        // Half the difference in scale is how far the surface draws in, as a circle's radius is
        // 0.5. A cone gets outwards * 1 + (0, 0.5, 0), as steep as a roof; a belt without height
        // points straight up.
        Vec3 slope(0, (lower.scale - upper.scale) / 2, 0);
        return SolidPoint{point.place * ring.scale + Vec3(0, ring.height, 0),
            Normalized(point.normal * (upper.height - lower.height) + slope)};
    };
    for (size_t side = 0; side < sides; ++side) {
        size_t next = (side + 1) % sides;
        SolidFace face{
            .points = {point(side, lower), point(next, lower), point(next, upper), point(side, upper)}};
        face.normal = Normalized(face.points[0].normal + face.points[1].normal);
        faces.push_back(face);
    }
}

static Faces Column(const Outline& outline, float topScale)
{
    Faces faces;
    AddBelt(faces, outline, {-0.5f, 1}, {0.5f, topScale});
    faces.push_back(Lid(outline, {-0.5f, 1}, -1));
    // A cone ends in a point: the upper two corners of each belt face coincide, and there is
    // nothing to close.
    if (topScale > 0)
        faces.push_back(Lid(outline, {0.5f, topScale}, 1));
    return faces;
}

static Faces Sphere(size_t sides)
{
    Faces faces;
    size_t belts = sides / 2;
    auto ring = [&](size_t belt) {
        // Goes from a quarter turn below the horizon to a quarter above. With 8 sides there are 4
        // belts: ring 0 is the lower pole, ring 1 has height -0.35 and scale 0.71, ring 2 is the
        // equator.
        Vec3 place = Direction((float(belt) / float(belts) - 0.5f) / 2);
        return Ring{place.z / 2, place.x};
    };
    for (size_t belt = 0; belt < belts; ++belt)
        AddBelt(faces, Circle(sides), ring(belt), ring(belt + 1));
    // Belts give each strip its own slope. The true normals of a ball, of length 1 as the radius
    // is 0.5, agree where strips meet, so shading runs on and `Joined` sees no edge. The faces
    // keep their own flat normals.
    for (SolidFace& face : faces) {
        for (SolidPoint& point : face.points)
            point.normal = point.place * 2.f;
    }
    return faces;
}

// Full in the middle, nothing at the rim.
static Faces Shadow()
{
    Faces faces;
    Outline outline = Circle(12); // its sides are hard to see
    AddBelt(faces, outline, {0, 1}, {0, 0.5f});
    faces.push_back(Lid(outline, {0, 0.5f}, 1));
    for (SolidFace& face : faces) {
        // Points lie either 0.25 or 0.5 from the middle, so 0.3 tells the inner ring from the rim.
        for (SolidPoint& point : face.points)
            point.cover = length(point.place) < 0.3f ? 1 : 0;
    }
    return faces;
}

static Faces Die(size_t sides)
{
    // Pips in the corners, at the sides and in the middle, in units of a quarter of the side.
    static const std::vector<Vec2> pips[] = {{{0, 0}}, {{-1, -1}, {1, 1}}, {{-1, -1}, {0, 0}, {1, 1}},
        {{-1, -1}, {1, 1}, {-1, 1}, {1, -1}}, {{-1, -1}, {1, 1}, {-1, 1}, {1, -1}, {0, 0}},
        {{-1, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, 0}, {1, 0}}};

    // The sides come first, as the pips lie in the same planes and must be drawn over them.
    Faces faces = Box();
    for (int number = 1; number <= 6; ++number) {
        Vec3 normal = DieSide(number);
        auto [a, b] = AxesOf(normal);
        for (Vec2 pip : pips[number - 1]) {
            std::vector<Vec3> corners;
            // A pip has a radius of 0.5 * 0.2 = 0.1, and its middle is at most 0.25 off along each
            // axis, so it ends at 0.35, well within the side.
            for (const SolidPoint& point : Circle(sides / 2))
                corners.push_back(normal * 0.5f + a * (pip.x * 0.25f + point.place.x * 0.2f) +
                                  b * (pip.y * 0.25f + point.place.z * 0.2f));
            faces.push_back(Flat(corners, normal));
            faces.back().tint = Color::Hex(0x26304a);
        }
    }
    return faces;
}

static Faces Build(SolidKind kind, size_t sides)
{
    switch (kind) {
    case SolidKind::Box:
        return Box();
    case SolidKind::Die:
        return Die(sides);
    case SolidKind::Plane:
        // Two faces back to back, of which the eye sees at most one, make it visible from above
        // and below.
        return {Square({0, 1, 0}, 0), Square({0, -1, 0}, 0)};
    case SolidKind::Disc:
        return {Lid(Circle(sides), {0, 1}, 1), Lid(Circle(sides), {0, 1}, -1)};
    case SolidKind::Cylinder:
        return Column(Circle(sides), 1);
    case SolidKind::Sphere:
        return Sphere(sides);
    case SolidKind::Cone:
        return Column(Circle(sides), 0);
    case SolidKind::Block:
        return Column(RoundedSquare(sides), 1);
    case SolidKind::Roof:
        return Roof();
    case SolidKind::Shadow:
        return Shadow();
    }
    return {};
}

namespace {

// So many sides that none is much further than half a pixel away from the round that it stands for.
struct Detail {
    float pixels; // at most, of the box around the solid
    size_t sides;
};
// The first limit that isn't exceeded counts: 120 pixels take 20 sides. The limits must rise, and
// the infinite one catches all larger sizes.
constexpr Detail details[] = {{20, 8}, {50, 12}, {90, 16}, {130, 20}, {200, 24}, {INFINITY, 48}};

}

// Finds the sides without an edge. A round surface goes on there, and a later face covers the rim of an
// earlier one.
static Faces Joined(Faces faces)
{
    struct Side {
        size_t face, number;
        Vec3 normal;
    };
    std::map<std::array<int32_t, 3>, Side> sides; // by their middles
    for (size_t i = 0; i < faces.size(); ++i) {
        const auto& points = faces[i].points;
        // An index that no face has stands for no neighbour, and the painter then draws the rim.
        faces[i].beyond.assign(points.size(), ~size_t(0));
        for (size_t number = 0; number < points.size(); ++number) {
            const SolidPoint &a = points[number], &b = points[(number + 1) % points.size()];
            // The sum of both ends is the same whichever way a face runs along the side, and
            // rounding hides small differences in calculation. The upright box edge at x = z = 0.5
            // gives (1000, 0, 1000) from both its faces.
            glm::ivec3 middle = glm::round((a.place + b.place) * 1000.f);
            Side side{i, number, a.normal + b.normal};
            auto [known, isNew] = sides.try_emplace({middle.x, middle.y, middle.z}, side);
            if (isNew)
                continue;
            const Side& other = known->second;
            // The earlier face can always leave its rim to the later one, which is drawn over it.
            faces[other.face].beyond[other.number] = i;
            // The later face does so only where the surface goes on smoothly. Neighbouring strips
            // of a cylinder agree in their normals and both give way; its lid points up while the
            // strip points outwards, so the lid keeps its rim.
            if (distance(side.normal, other.normal) < 0.01f)
                faces[i].beyond[number] = other.face;
        }
    }
    return faces;
}

const Faces& FacesOf(SolidKind kind, float pixels)
{
    static const auto solids = [] {
        // `Shadow` must stay the last kind, for it sets the size of the table.
        std::array<std::array<Faces, std::size(details)>, size_t(SolidKind::Shadow) + 1> built;
        for (size_t i = 0; i < built.size(); ++i) {
            for (size_t detail = 0; detail < std::size(details); ++detail)
                built[i][detail] = Joined(Build(static_cast<SolidKind>(i), details[detail].sides));
        }
        return built;
    }();
    auto detail =
        std::ranges::find_if(details, [&](const Detail& detail) { return pixels <= detail.pixels; });
    return solids[size_t(kind)][detail - details];
}

Vec3 DieSide(int32_t number)
{
    constexpr Vec3 directions[] = {{0, 1, 0}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, -1, 0}};
    // Numbers out of range take the nearest side: 0 counts as 1, and 9 as 6.
    return directions[std::clamp(number, 1, 6) - 1]; // opposite sides make seven
}

}
