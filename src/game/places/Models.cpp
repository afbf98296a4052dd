/*
 * Describes the things of the town as lists of simple solids and puts them into a template. The
 * models are plain data: a solid's place is its middle, so one that stands on the ground has half
 * its height as y, and the next one up adds its own half to the top of that. Put reads this data,
 * sets up a turned spot, lays the shadow and adds the solids, with the caller's paint in place of
 * the painted colour. The models stay constant, and each Put makes new shapes from them.
 */
#include "game/places/Models.h"

#include "base/Rotation.h"

#include <glm/gtc/quaternion.hpp>

namespace Game {

using namespace Paints;
using enum SolidKind;

namespace Models {

// The trunk ends at 0.18 and the crown starts at 0.16, so its round underside closes over the
// trunk.
const Model tree{.shadow = {0.4f, 0.5f},
    .solids = {
        {Cylinder, {0, 0.09f, 0}, {0.07f, 0.18f, 0.07f}, wood},
        {Sphere, {0, 0.36f, 0}, {0.4f, 0.4f, 0.4f}, leaf},
    }};
const Model maple{.shadow = {0.4f, 0.5f},
    .solids = {
        {Cylinder, {0, 0.09f, 0}, {0.07f, 0.18f, 0.07f}, wood},
        {Sphere, {0, 0.36f, 0}, {0.38f, 0.42f, 0.38f}, Color::Hex(0xf2a65a)},
    }};
const Model pine{.shadow = {0.36f, 0.5f},
    .solids = {
        {Cylinder, {0, 0.05f, 0}, {0.07f, 0.1f, 0.07f}, wood},
        {Cone, {0, 0.35f, 0}, {0.36f, 0.5f, 0.36f}, moss},
    }};
const Model bush{.shadow = {0.26f, 0.15f},
    .solids = {
        {Sphere, {0, 0.09f, 0}, {0.26f, 0.18f, 0.26f}, leaf},
    }};

// Three steps that meet at 0.14 and 0.26. All are painted, so the hill takes its whole colour from
// the caller.
const Model hill{.shadow = {1, 0.2f},
    .solids = {
        {Cylinder, {0, 0.07f, 0}, {1, 0.14f, 1}, painted},
        {Cylinder, {0, 0.2f, 0}, {0.7f, 0.12f, 0.7f}, painted},
        {Cylinder, {0, 0.31f, 0}, {0.4f, 0.1f, 0.4f}, painted},
    }};

// Doors and windows are flat and lie on the wall.
const Model cottage{.shadow = {0.8f, 0.6f},
    .solids = {
        {Box, {0, 0.2f, 0}, {0.56f, 0.4f, 0.56f}, cream},
        {Roof, {0, 0.54f, 0}, {0.7f, 0.28f, 0.64f}, painted},
        {Box, {0, 0.12f, -0.282f}, {0.14f, 0.24f, 0}, wood},
        {Box, {0.282f, 0.22f, -0.13f}, {0, 0.15f, 0.13f}, glass},
        {Box, {0.282f, 0.22f, 0.13f}, {0, 0.15f, 0.13f}, glass},
    }};
const Model house{.shadow = {0.8f, 0.8f},
    .solids = {
        {Box, {0, 0.3f, 0}, {0.6f, 0.6f, 0.5f}, cream},
        {Roof, {0, 0.72f, 0}, {0.58f, 0.24f, 0.68f}, painted, 90},
        {Box, {0, 0.12f, -0.252f}, {0.14f, 0.24f, 0}, wood},
        {Box, {-0.16f, 0.43f, -0.252f}, {0.13f, 0.15f, 0}, glass},
        {Box, {0.16f, 0.43f, -0.252f}, {0.13f, 0.15f, 0}, glass},
        {Box, {0.302f, 0.43f, 0}, {0, 0.15f, 0.13f}, glass},
    }};
// Windows are on the front and on the +x side only; Put mirrors the model when the other side
// would show.
const Model tower{.shadow = {0.7f, 1},
    .solids = {
        {Box, {0, 0.48f, 0}, {0.5f, 0.96f, 0.5f}, painted},
        {Box, {0, 0.99f, 0}, {0.56f, 0.06f, 0.56f}, cream},
        {Box, {0, 0.3f, -0.252f}, {0.38f, 0.1f, 0}, glass},
        {Box, {0, 0.54f, -0.252f}, {0.38f, 0.1f, 0}, glass},
        {Box, {0, 0.78f, -0.252f}, {0.38f, 0.1f, 0}, glass},
        {Box, {0.252f, 0.3f, 0}, {0, 0.1f, 0.38f}, glass},
        {Box, {0.252f, 0.54f, 0}, {0, 0.1f, 0.38f}, glass},
        {Box, {0.252f, 0.78f, 0}, {0, 0.1f, 0.38f}, glass},
    }};
// Nave and steeple meet at z = -0.1, which is 0.2 - 0.6 / 2 and also -0.22 + 0.24 / 2. The nave's
// roof is 0.02 longer than the nave and shifted back by 0.01, so it sticks out behind and doesn't
// cut into the steeple.
const Model church{.shadow = {0.8f, 0.7f},
    .solids = {
        {Box, {0, 0.2f, 0.2f}, {0.44f, 0.4f, 0.6f}, cream},
        {Roof, {0, 0.52f, 0.21f}, {0.54f, 0.24f, 0.62f}, painted},
        {Box, {0, 0.4f, -0.22f}, {0.26f, 0.8f, 0.24f}, cream},
        {Cone, {0, 1, -0.22f}, {0.36f, 0.4f, 0.36f}, painted},
        {Box, {0, 0.12f, -0.342f}, {0.12f, 0.24f, 0}, wood},
        {Box, {0.222f, 0.2f, 0.2f}, {0, 0.16f, 0.1f}, glass},
    }};
// The wall is round with a radius of 0.23, so the flat door and window at -0.232 are close to it
// in their middle and stand off a little more at their edges.
const Model keep{.shadow = {0.7f, 0.8f},
    .solids = {
        {Cylinder, {0, 0.38f, 0}, {0.46f, 0.76f, 0.46f}, cream},
        {Cylinder, {0, 0.8f, 0}, {0.56f, 0.08f, 0.56f}, road},
        {Cone, {0, 1.03f, 0}, {0.52f, 0.38f, 0.52f}, painted},
        {Box, {0, 0.12f, -0.232f}, {0.14f, 0.24f, 0}, wood},
        {Box, {0, 0.55f, -0.232f}, {0.1f, 0.16f, 0}, glass},
    }};
// The paint goes to the walls here, while the roof is cream. The bar on the door lies at -0.254,
// another 0.002 in front of the door itself.
const Model barn{.shadow = {0.8f, 0.6f},
    .solids = {
        {Box, {0, 0.22f, 0}, {0.62f, 0.44f, 0.5f}, painted},
        {Roof, {0, 0.57f, 0}, {0.62f, 0.26f, 0.72f}, cream, 90},
        {Box, {0, 0.16f, -0.252f}, {0.3f, 0.32f, 0}, cream},
        {Box, {0, 0.16f, -0.254f}, {0.04f, 0.32f, 0}, painted},
        {Box, {0.312f, 0.26f, 0}, {0, 0.14f, 0.14f}, glass},
    }};
const Model silo{.shadow = {0.5f, 0.8f},
    .solids = {
        {Cylinder, {0, 0.36f, 0}, {0.4f, 0.72f, 0.4f}, cream},
        {Cylinder, {0, 0.76f, 0}, {0.44f, 0.08f, 0.44f}, painted},
        {Cone, {0, 0.9f, 0}, {0.42f, 0.2f, 0.42f}, painted},
    }};
// The mast on the roof ends at 1.52 + 0.1 = 1.62, which is what Height returns. The shadow is
// given 1.3 instead: its numbers are set by hand and needn't match the solids.
const Model skyscraper{.shadow = {0.7f, 1.3f},
    .solids = {
        {Box, {0, 0.68f, 0}, {0.48f, 1.36f, 0.48f}, painted},
        {Box, {0, 1.39f, 0}, {0.54f, 0.06f, 0.54f}, cream},
        {Cylinder, {0, 1.52f, 0}, {0.04f, 0.2f, 0.04f}, coral},
        {Box, {-0.1f, 0.7f, -0.242f}, {0.1f, 1.1f, 0}, glass},
        {Box, {0.1f, 0.7f, -0.242f}, {0.1f, 1.1f, 0}, glass},
        {Box, {0.242f, 0.7f, -0.1f}, {0, 1.1f, 0.1f}, glass},
        {Box, {0.242f, 0.7f, 0.1f}, {0, 1.1f, 0.1f}, glass},
    }};
// No solid here is painted, so the lighthouse looks the same whatever paint it gets, and a
// location can name it without one.
const Model lighthouse{.shadow = {0.4f, 0.8f},
    .solids = {
        {Cylinder, {0, 0.16f, 0}, {0.4f, 0.32f, 0.4f}, coral},
        {Cylinder, {0, 0.45f, 0}, {0.37f, 0.26f, 0.37f}, cream},
        {Cylinder, {0, 0.71f, 0}, {0.34f, 0.26f, 0.34f}, coral},
        {Cylinder, {0, 0.92f, 0}, {0.22f, 0.16f, 0.22f}, amber},
        {Cone, {0, 1.1f, 0}, {0.36f, 0.2f, 0.36f}, coral},
    }};

const Model isle{.solids = {
                     {Block, {0, 0, 0}, {2, 0, 1.5f}, foam},
                     {Block, {0, 0.05f, 0}, {1.7f, 0.1f, 1.2f}, sand},
                     {Block, {0, 0.14f, 0}, {1.5f, 0.08f, 1}, grass},
                 }};
const Model wave{.solids = {
                     {Block, {0, 0, 0}, {0.6f, 0, 0.09f}, foam},
                 }};
const Model boat{.shadow = {0.4f, 0.3f},
    .solids = {
        {Block, {0.05f, 0.05f, 0}, {0.7f, 0.1f, 0.26f}, painted},
        {Cylinder, {0, 0.5f, 0}, {0.03f, 0.8f, 0.03f}, wood},
        {Roof, {0.2f, 0.52f, 0}, {0.34f, 0.64f, 0}, cream},
    }};
const Model car{.shadow = {0.35f, 0.2f},
    .solids = {
        {Box, {0, 0.015f, 0}, {0.17f, 0.03f, 0.36f}, ink},
        {Block, {0, 0.075f, 0}, {0.21f, 0.09f, 0.44f}, painted},
        {Block, {0, 0.155f, 0.02f}, {0.17f, 0.07f, 0.24f}, glass},
        {Block, {0, 0.19f, 0.02f}, {0.17f, 0, 0.24f}, painted},
    }};

// A shadow height of 0 keeps the shadow right under the figure, as Put moves it by a share of that
// height.
const Model person{.shadow = {0.1f, 0},
    .solids = {
        {Cone, {0, 0.09f, 0}, {0.13f, 0.18f, 0.13f}, painted},
        {Sphere, {0, 0.2f, 0}, {0.1f, 0.1f, 0.1f}, peach},
    }};

const Model kiosk{.solids = {
                      {Box, {0, 0.12f, 0.02f}, {0.4f, 0.24f, 0.24f}, cream},
                      {Box, {0, 0.26f, 0.02f}, {0.44f, 0.04f, 0.28f}, painted},
                      {Box, {0, 0.18f, -0.14f}, {0.4f, 0.03f, 0.08f}, painted},
                      {Box, {0, 0.08f, -0.102f}, {0.28f, 0.12f, 0}, glass},
                  }};
const Model hut{.solids = {
                    {Box, {0, 0.1f, 0}, {0.36f, 0.2f, 0.26f}, cream},
                    {Roof, {0, 0.29f, 0}, {0.44f, 0.18f, 0.3f}, painted},
                    {Box, {0, 0.07f, -0.132f}, {0.1f, 0.14f, 0}, wood},
                }};
const Model turret{.solids = {
                       {Cylinder, {0, 0.16f, 0}, {0.28f, 0.32f, 0.28f}, cream},
                       {Cone, {0, 0.42f, 0}, {0.38f, 0.2f, 0.38f}, painted},
                       {Box, {0, 0.07f, -0.142f}, {0.1f, 0.14f, 0}, wood},
                   }};
const Model hall{.solids = {
                     {Box, {0, 0.13f, 0}, {0.4f, 0.26f, 0.26f}, cream},
                     {Roof, {0, 0.33f, 0}, {0.32f, 0.14f, 0.44f}, painted, 90},
                     {Box, {-0.1f, 0.14f, -0.132f}, {0.1f, 0.13f, 0}, glass},
                     {Box, {0.1f, 0.14f, -0.132f}, {0.1f, 0.13f, 0}, glass},
                 }};
const Model stall{.solids = {
                      {Box, {0, 0.04f, 0}, {0.38f, 0.08f, 0.2f}, painted},
                      {Box, {-0.1f, 0.1f, 0}, {0.12f, 0.04f, 0.12f}, amber},
                      {Box, {0.1f, 0.1f, 0}, {0.12f, 0.04f, 0.12f}, coral},
                  }};

// A briefcase for money that changes hands.
const Model briefcase{.solids = {
                          {Block, {0, 0.1f, 0}, {0.4f, 0.2f, 0.16f}, wood},
                          {Box, {0, 0.225f, 0}, {0.16f, 0.05f, 0.05f}, ink},
                          {Box, {-0.1f, 0.13f, -0.082f}, {0.05f, 0.05f, 0}, amber},
                          {Box, {0.1f, 0.13f, -0.082f}, {0.05f, 0.05f, 0}, amber},
                      }};
// The hall and the columns all reach from 0.04 to 0.26, so the roof rests on each of them; if one
// height changes, the others have to follow.
const Model court{.solids = {
                      {Box, {0, 0.02f, 0}, {0.44f, 0.04f, 0.3f}, road},
                      {Box, {0, 0.15f, 0.05f}, {0.36f, 0.22f, 0.16f}, sky},
                      {Cylinder, {-0.15f, 0.15f, -0.09f}, {0.06f, 0.22f, 0.06f}, cream},
                      {Cylinder, {0, 0.15f, -0.09f}, {0.06f, 0.22f, 0.06f}, cream},
                      {Cylinder, {0.15f, 0.15f, -0.09f}, {0.06f, 0.22f, 0.06f}, cream},
                      {Roof, {0, 0.32f, 0}, {0.46f, 0.12f, 0.3f}, cream},
                  }};
// The door and the two bars of the cross lie at -0.132, -0.134 and -0.136, so that no two flat
// parts share a plane.
const Model safe{.solids = {
                     {Block, {0, 0.18f, 0}, {0.38f, 0.36f, 0.26f}, ink},
                     {Box, {0, 0.18f, -0.132f}, {0.28f, 0.26f, 0}, glass},
                     {Box, {0, 0.18f, -0.134f}, {0.05f, 0.2f, 0}, amber},
                     {Box, {0, 0.18f, -0.136f}, {0.2f, 0.05f, 0}, amber},
                 }};
const Model van{.solids = {
                    {Box, {0, 0.02f, 0}, {0.4f, 0.04f, 0.2f}, ink},
                    {Block, {-0.07f, 0.15f, 0}, {0.3f, 0.22f, 0.24f}, leaf},
                    {Block, {0.15f, 0.11f, 0}, {0.14f, 0.14f, 0.24f}, cream},
                    {Box, {-0.07f, 0.16f, -0.122f}, {0.18f, 0.08f, 0}, cream},
                }};

// The posts stand on a diagonal, and the board is turned by -45 to run over both. They are about
// 0.48 apart, which leaves 0.06 of the board's 0.6 beyond each.
const Model gate{.solids = {
                     {Cylinder, {-0.17f, 0.21f, -0.17f}, {0.06f, 0.42f, 0.06f}, cream},
                     {Cylinder, {0.17f, 0.21f, 0.17f}, {0.06f, 0.42f, 0.06f}, cream},
                     {Box, {0, 0.49f, 0}, {0.6f, 0.14f, 0.06f}, coral, -45},
                 }};
const Model police{.solids = {
                       {Box, {0, 0.16f, 0}, {0.48f, 0.32f, 0.42f}, azure},
                       {Box, {0, 0.34f, 0}, {0.52f, 0.04f, 0.46f}, cream},
                       {Cylinder, {0, 0.4f, 0}, {0.12f, 0.08f, 0.12f}, coral},
                       {Box, {0, 0.1f, -0.212f}, {0.14f, 0.2f, 0}, cream},
                       {Box, {0.242f, 0.18f, 0}, {0, 0.12f, 0.28f}, glass},
                   }};
const Model casino{.solids = {
                       {Box, {0, 0.2f, 0}, {0.48f, 0.4f, 0.42f}, grape},
                       {Box, {0, 0.42f, 0}, {0.52f, 0.04f, 0.46f}, amber},
                       {Cylinder, {0, 0.5f, 0}, {0.3f, 0.12f, 0.3f}, cream},
                       {Cone, {0, 0.67f, 0}, {0.38f, 0.22f, 0.38f}, amber},
                       {Box, {0, 0.12f, -0.212f}, {0.18f, 0.24f, 0}, amber},
                       {Box, {0.242f, 0.2f, 0}, {0, 0.14f, 0.28f}, amber},
                   }};
// A stand of the fair, open in front.
const Model gallery{.solids = {
                        {Box, {0, 0.24f, 0.17f}, {0.5f, 0.48f, 0.06f}, sky},
                        {Box, {-0.23f, 0.24f, 0}, {0.04f, 0.48f, 0.28f}, cream},
                        {Box, {0.23f, 0.24f, 0}, {0.04f, 0.48f, 0.28f}, cream},
                        {Box, {0, 0.1f, -0.16f}, {0.5f, 0.2f, 0.04f}, coral},
                        {Box, {-0.2f, 0.51f, 0}, {0.14f, 0.06f, 0.44f}, coral},
                        {Box, {-0.065f, 0.51f, 0}, {0.13f, 0.06f, 0.44f}, cream},
                        {Box, {0.065f, 0.51f, 0}, {0.13f, 0.06f, 0.44f}, coral},
                        {Box, {0.2f, 0.51f, 0}, {0.14f, 0.06f, 0.44f}, cream},
                    }};

// The head's lowest point, 0.355, is inside the cone, which ends at 0.44, so no gap shows at the
// narrow tip.
const Model token{.shadow = {0.36f, 0.4f},
    .solids = {
        {Cylinder, {0, 0.03f, 0}, {0.36f, 0.06f, 0.36f}, cream},
        {Cone, {0, 0.25f, 0}, {0.3f, 0.38f, 0.3f}, painted},
        {Sphere, {0, 0.48f, 0}, {0.25f, 0.25f, 0.25f}, painted},
    }};

const Model rocket{.shadow = {0.36f, 0.4f},
    .solids = {
        {Cylinder, {0, 0.03f, 0}, {0.36f, 0.06f, 0.36f}, cream},
        {Cylinder, {0, 0.2f, 0}, {0.2f, 0.28f, 0.2f}, painted},
        {Cylinder, {0, 0.36f, 0}, {0.2f, 0.04f, 0.2f}, amber},
        {Cone, {0, 0.5f, 0}, {0.2f, 0.24f, 0.2f}, coral},
        {Box, {-0.13f, 0.14f, 0}, {0.06f, 0.16f, 0.05f}, coral},
        {Box, {0.13f, 0.14f, 0}, {0.06f, 0.16f, 0.05f}, coral},
    }};

}

// Solids are turned about the y axis only, which leaves heights as they are, so the top of each is
// its middle plus half its height. Without solids the result is 0.
float Model::Height() const
{
    float height = 0;
    for (const Solid& solid : solids)
        height = std::max(height, solid.place.y + solid.size.y / 2);
    return height;
}

void Put(Build& b, const Model& model, const Vec3& place, float degrees, const Color& paint)
{
    b.Spot("model", place, degrees, [&] {
        if (float width = model.shadow.x, height = model.shadow.y; width > 0) {
            // Taller things throw a longer shadow: the tower, 0.7 wide and 1 high, gets an offset
            // of 0.2 and 0.05 and a size of 1.28 by 0.98. The 0.01 lifts it off the ground.
            Vec3 fromSun(0.2f * height, 0.01f, 0.05f * height);
            Vec3 size(1.4f * width + 0.3f * height, 1, 1.4f * width);
            // Undoes the turn of the spot, for the offset and for the shadow itself, so that
            // shadows fall the same way however the models are turned.
            Quat back = Rotation::About({0, 1, 0}, -degrees);
            b.Shape("shadow", Shadow, back * fromSun, size, shade)->GetTransform()->SetLocalRotation(back);
        }
        for (const Solid& solid : model.solids) {
            // For a negative turn the middles change sides: the house's window at x = 0.302 goes
            // to -0.302.
            Vec3 middle = solid.place * Vec3(degrees < 0 ? -1 : 1, 1, 1);
            // A model with painted solids needs a paint, since the default is the transparent
            // marker itself.
            b.Shape("solid", solid.kind, middle, solid.size, solid.color == painted ? paint : solid.color)
                ->GetTransform()
                ->SetLocalEulerAngles({0, solid.turn, 0});
        }
    });
}

void PutSquare(Build& b, SolidKind kind, float width, float top, float height, const Color& color)
{
    // The caller gives the top, so a top of 0 and a height of 0.2 put the middle at -0.1. After
    // the turn by 45 the corners lie on the axes, about 0.71 times the width from the middle.
    b.Shape("square", kind, {0, top - height / 2, 0}, {width, height, width}, color)
        ->GetTransform()
        ->SetLocalEulerAngles({0, 45, 0});
}

}
