/*
 * Draws an endless chase in which the cars stay near their places and the town passes by. OnUpdate
 * adds speed times frame time to one distance and derives the positions of houses and stripes from
 * it. The two endings move the cars sideways, and losing also brings the scenery to a halt.
 */
#include "game/cells/PoliceRace.h"

#include "base/Time.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"

#include <cmath>

namespace Game {

using namespace Placement;

static constexpr float carHeight = -50; // seen from the middle of the picture

// Lets things pass by to the right without end. Each turns up again where nobody sees it.
static void Pass(const SlotList<Image>& things, float width, float way)
{
    // The extra 200 is the width of a house, so even the widest things jump back only when fully
    // outside the picture.
    float length = width + 200;
    for (int32_t i = 0; i < things.Count(); ++i) {
        LayoutRect& thing = *RectOf(*things[i]);
        // Spreads the things evenly and wraps them round. With a width of 1000 and six houses, the
        // length is 1200 and they start at -600, -400 and so on up to 400. After a way of 250 the
        // first is at -350, and the last has come round to -550.
        float x = std::fmod(length * float(i) / float(things.Count()) + way, length) - length / 2;
        thing.SetAnchoredPosition({x, thing.AnchoredPosition().y});
    }
}

void PoliceRaceView::OnUpdate()
{
    _way += _speed * Time::Delta();
    float width = RectOf(*this)->Width();
    // Houses move at about a third of the stripes' pace, which makes them look further away.
    Pass(houses, width, _way * 0.35f);
    Pass(stripes, width, _way);

    // The cars shake by up to 4 units in opposite directions, and stand still once the speed is 0.
    // Only the height is written, so the sideways tweens aren't disturbed.
    float bump = _speed > 0 ? 4 * std::sin(float(Time::Now()) * 25) : 0;
    police->SetAnchoredPosition({police->AnchoredPosition().x, carHeight + bump});
    player->SetAnchoredPosition({player->AnchoredPosition().x, carHeight - bump});
}

void PoliceRaceView::PlayEscape()
{
    // The scenery runs to the right, so the cars drive to the left: the player leaves ahead and
    // the police fall behind.
    Tween::MoveAnchored(player, Axis::X, -900, 1.2f).With(Ease::InBack);
    Tween::MoveAnchored(police, Axis::X, 500, 1.2f).With(Ease::InQuad);
}

void PoliceRaceView::PlayLose()
{
    // The scenery slows down in the same 1.5 seconds in which the police pass the player and stop
    // in front, at -300 against 60.
    Tween::Change<float>(this, _speed, 0, 1.5f, [this](float speed) { _speed = speed; });
    Tween::MoveAnchored(police, Axis::X, -300, 1.5f).With(Ease::OutQuad);
    Tween::MoveAnchored(player, Axis::X, 60, 1.5f).With(Ease::OutQuad);
}

void BuildPoliceRace(Build& b, const Place& place)
{
    b.Mask("race", place, [&] {
        b.Panel("sky", Fill(), {.color = Color::Hex(0xbfe3ee)});
        // All six start at the same place, as OnUpdate sets their sideways positions in each
        // frame.
        for (int32_t i = 1; i <= 6; ++i)
            b.Image("houses", Centre(0, 60).Sized(200, 200), fmt::format("police_race_house_{}", i));
        b.Panel("road", Bottom().Sized(1500, 220), {.color = Color::Hex(0x5b6478)});
        b.Repeat(8, [&] {
            b.Panel(
                "stripes", Bottom(50).Sized(90, 12), {.color = Colors::white.WithAlpha(0.8f), .corners = 6});
        });
        b.Image("police", Centre(280, carHeight).Sized(240, 240), "police_race_police");
        b.Image("player", Centre(-180, carHeight).Sized(240, 240), "police_race_player");
    });
}

}
