/*
 * Builds a safe from nested panels, and a round window to go on its door. The caller's parts are
 * added by callbacks that run at the matching depth, so the order of the calls decides what covers
 * what.
 */
#include "game/rewards/Safe.h"

namespace Game {

using namespace Placement;

void BuildSafe(Build& b, const Place& place, const Build::Children& inside, const Build::Children& onDoor)
{
    constexpr Color steel = Color::Hex(0x8ea5c8);
    b.Box("strongbox", place, [&] {
        // The feet stand 30% of the width to either side of the middle: 180 for a width of 600.
        for (float side : {-1.f, 1.f})
            b.Panel("foot", Bottom(-46).Moved(side * 0.3f * place.size.x, 0).Sized(110, 76),
                {.color = Theme::navy.WithAlpha(0.5f), .corners = 12});
        b.Panel("body", Fill(), {.color = steel, .corners = 54, .edge = 28, .shadow = 12}, [&] {
            b.Panel("gap", Stretch(44, 36, 44, 60), {.color = Theme::navy, .corners = 36}, [&] {
                // Comes before the door, so that the door covers it.
                inside();
                b.Panel("door", Stretch(8, 8, 8, 18),
                    {.color = Mix(steel, Colors::white, 0.35f), .corners = 30, .edge = 16}, onDoor);
            });
        });
    });
}

void BuildPorthole(Build& b, const Place& place, const Build::Children& behind)
{
    b.Panel("ring", place, Theme::medal, [&] {
        // The glass takes 80% of the ring, 160 of 200, so this place needs a size too.
        Vec2 size = place.size * 0.8f;
        b.Panel("window", Centre(0, 6).Sized(size.x, size.y), {.color = Theme::navy, .corners = Theme::round},
            [&] {
                b.Rays("shine", Size(size.x, size.y));
                behind();
            });
    });
}

}
