#include "engine/render/SolidMesh.h"

#include <cmath>
#include <numbers>

namespace Engine {

using Faces = std::vector<SolidFace>;

static constexpr int sides = 24; // of whatever is round

// A point on the upright cylinder of radius 0.5.
static Vec3 OnCircle(int side, float height, float radius = 0.5f)
{
    float angle = 2 * std::numbers::pi_v<float> * side / sides;
    return {radius * std::cos(angle), height, radius * std::sin(angle)};
}

static void AddDisc(Faces& faces, float height, float up)
{
    SolidFace disc{.normal = {0, up, 0}};
    for (int side = 0; side < sides; ++side)
        disc.points.push_back(OnCircle(side, height));
    faces.push_back(disc);
}

// The strip between two circles.
static void AddBelt(Faces& faces, float lower, float lowerRadius, float upper, float upperRadius)
{
    for (int side = 0; side < sides; ++side) {
        SolidFace face{.points = {OnCircle(side, lower, lowerRadius), OnCircle(side + 1, lower, lowerRadius),
                           OnCircle(side + 1, upper, upperRadius), OnCircle(side, upper, upperRadius)}};
        Vec3 outwards = face.points[0] + face.points[1] + face.points[2] + face.points[3];
        Vec3 normal = Normalized(cross(face.points[2] - face.points[0], face.points[3] - face.points[1]));
        face.normal = dot(normal, outwards) < 0 ? -normal : normal;
        faces.push_back(face);
    }
}

// Two directions along a side of the cube.
static std::array<Vec3, 2> AxesOf(const Vec3& normal)
{
    Vec3 first = normal.y != 0 ? Vec3(1, 0, 0) : Vec3(0, 1, 0);
    return {first, cross(normal, first)};
}

static SolidFace Square(const Vec3& normal, float distance)
{
    auto [a, b] = AxesOf(normal);
    Vec3 middle = normal * distance;
    return {
        {middle + (a + b) * 0.5f, middle + (a - b) * 0.5f, middle - (a + b) * 0.5f, middle - (a - b) * 0.5f},
        normal};
}

static Faces Box()
{
    Faces faces;
    for (int number = 1; number <= 6; ++number)
        faces.push_back(Square(DieSide(number), 0.5f));
    return faces;
}

static Faces Die()
{
    // Pips in the corners, at the sides and in the middle, in units of a quarter of the side.
    static const std::vector<Vec2> pips[] = {{{0, 0}}, {{-1, -1}, {1, 1}}, {{-1, -1}, {0, 0}, {1, 1}},
        {{-1, -1}, {1, 1}, {-1, 1}, {1, -1}}, {{-1, -1}, {1, 1}, {-1, 1}, {1, -1}, {0, 0}},
        {{-1, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, 0}, {1, 0}}};

    Faces faces = Box();
    for (int number = 1; number <= 6; ++number) {
        Vec3 normal = DieSide(number);
        auto [a, b] = AxesOf(normal);
        for (Vec2 pip : pips[number - 1]) {
            SolidFace face{.normal = normal, .tint = Color::Hex(0x26304a)};
            for (int side = 0; side < sides; side += 2) {
                Vec3 round = OnCircle(side, 0, 0.1f);
                face.points.push_back(
                    normal * 0.5f + a * (pip.x * 0.25f + round.x) + b * (pip.y * 0.25f + round.z));
            }
            faces.push_back(face);
        }
    }
    return faces;
}

static Faces Sphere()
{
    Faces faces;
    constexpr int belts = sides / 2;
    for (int belt = 0; belt < belts; ++belt) {
        float lower = std::numbers::pi_v<float> * (belt / float(belts) - 0.5f);
        float upper = std::numbers::pi_v<float> * ((belt + 1) / float(belts) - 0.5f);
        AddBelt(faces, std::sin(lower) / 2, std::cos(lower) / 2, std::sin(upper) / 2, std::cos(upper) / 2);
    }
    return faces;
}

static Faces Build(SolidKind kind)
{
    Faces faces;
    switch (kind) {
    case SolidKind::Box:
        return Box();
    case SolidKind::Die:
        return Die();
    case SolidKind::Sphere:
        return Sphere();
    case SolidKind::Plane:
        return {Square({0, 1, 0}, 0), Square({0, -1, 0}, 0)};
    case SolidKind::Disc:
        AddDisc(faces, 0, 1);
        AddDisc(faces, 0, -1);
        break;
    case SolidKind::Cylinder:
        AddBelt(faces, -0.5f, 0.5f, 0.5f, 0.5f);
        AddDisc(faces, 0.5f, 1);
        AddDisc(faces, -0.5f, -1);
        break;
    case SolidKind::Cone:
        AddBelt(faces, -0.5f, 0.5f, 0.5f, 0);
        AddDisc(faces, -0.5f, -1);
        break;
    }
    return faces;
}

const std::vector<SolidFace>& FacesOf(SolidKind kind)
{
    static const std::array<Faces, 7> solids = [] {
        std::array<Faces, 7> built;
        for (size_t i = 0; i < built.size(); ++i)
            built[i] = Build(static_cast<SolidKind>(i));
        return built;
    }();
    return solids[static_cast<size_t>(kind)];
}

Vec3 DieSide(int32_t number)
{
    constexpr Vec3 directions[] = {{0, 1, 0}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}, {0, 0, 1}, {0, -1, 0}};
    return directions[std::clamp(number, 1, 6) - 1]; // opposite sides make seven
}

}
