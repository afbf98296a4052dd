#pragma once

#include "engine/assets/Build.h"

namespace Game {

// The toy town is painted with few colours, a little lighter than those of the widgets.
namespace Paints {

inline constexpr Color cream = Color::Hex(0xfff6e6);
inline constexpr Color coral = Color::Hex(0xf07c6a);
inline constexpr Color amber = Color::Hex(0xfccf62);
inline constexpr Color azure = Color::Hex(0x5c9bdc);
inline constexpr Color grape = Color::Hex(0x9c80d6);
inline constexpr Color peach = Color::Hex(0xfadcc4);
inline constexpr Color sky = Color::Hex(0xd9ecf3);
inline constexpr Color glass = Color::Hex(0x9bd9ee);
inline constexpr Color ink = Color::Hex(0x4a5478);
inline constexpr Color wood = Color::Hex(0xb98a5e);
inline constexpr Color leaf = Color::Hex(0x5fbd7c);
inline constexpr Color moss = Color::Hex(0x43a07c);
inline constexpr Color grass = Color::Hex(0xaedb92);
inline constexpr Color lawn = Color::Hex(0xbce4a0);
inline constexpr Color sand = Color::Hex(0xf3e2bf);
inline constexpr Color road = Color::Hex(0xe9e3d6);
inline constexpr Color foam = Color::Hex(0x9bd3d0);
inline constexpr Color shade = Color::Hex(0x2b5a6c, 0.3f);

inline constexpr Color sides[] = {Color::Hex(0xf9a94b), Color::Hex(0x62bd86), azure, grape}; // of the board

}

// This colour is replaced by the one that a model gets where it is put.
inline constexpr Color painted{0, 0, 0, 0};

// One of the few bodies that a model is put together from.
struct Solid {
    SolidKind kind;
    Vec3 place; // of its middle
    Vec3 size;
    Color color;
    float turn = 0; // in degrees
};

// A thing of the town. It stands on the ground at the origin with its front towards -z. Its solids touch, but
// do not reach into each other.
struct Model {
    Vec2 shadow{}; // the thing's width and height; things on cells throw none
    std::vector<Solid> solids;

    float Height() const;
};

namespace Models {

extern const Model tree, maple, pine, bush, hill;
extern const Model cottage, house, tower, church, keep, barn, silo, skyscraper;
extern const Model isle, wave, lighthouse, boat, car, person;
extern const Model kiosk, hut, turret, hall, stall; // shops, as wide as a cell
extern const Model briefcase, court, safe, van;
extern const Model gate, police, casino, gallery; // for corners
extern const Model token, rocket;

}

// A model that is turned to the left is mirrored, so that the side with windows is always seen.
void Put(Build& b, const Model& model, const Vec3& place, float degrees = 0, const Color& paint = painted);

// A part of the ground, with a corner towards the camera.
void PutSquare(Build& b, SolidKind kind, float width, float top, float height, const Color& color);

}
