/*
 * Stages the party for a finished district: decorations in the street, and dusk, fireworks and a
 * ribbon on a canvas over the scene. Build puts up both halves hidden, and Begin shows them and
 * animates them in. It also keeps the star of the landmark, which the last firework follows from
 * then on. The helpers in between build the decorations from simple shapes, with colours from one
 * shared row.
 */
#include "game/city/scene/CityParty.h"

#include "engine/assets/Build.h"
#include "engine/ui/SafeArea.h"
#include "framework/views/UILayers.h"
#include "game/places/Models.h"
#include "game/rewards/FlyRewardsAction.h"

namespace Game {

using namespace Paints;
using namespace Placement;

// Begin and Build share these, so that the animations end exactly where the parts were built. The
// ribbon's place is negative because it counts upwards from the top edge; Build turns it into a
// distance of 90. It starts 300 above the edge and slides down.
constexpr float ribbonTop = -90, above = 300, duskAlpha = 0.8f;

// Begins all of the party at once, because the map follows soon.
void CityPartyView::Begin(const Ref<Transform>& star)
{
    _star = star;
    street->Object()->SetActive(true);
    // Set to nothing first, so that the street grows from zero and does not flash up at full size.
    street->SetLocalScale({});
    Tween::Scale(street, 1, 0.5f).With(Ease::OutBack);

    sky->Object()->SetActive(true);
    dusk->SetAlpha(0);
    Tween::Fade(dusk, duskAlpha, 0.5f);
    ribbon->SetAnchoredPosition(Axis::Y, above);
    Tween::MoveAnchored(ribbon, Axis::Y, ribbonTop, 0.4f).With(Ease::OutBack).After(0.2f);
    // The fireworks open after 0.3, 0.5 and 0.7 s. Each has its sparks at the same index, which
    // restart as it begins to grow.
    for (size_t i = 0; i < size_t(fireworks.Count()); ++i) {
        fireworks[i]->SetLocalScale({});
        Tween::Scale(fireworks[i], 1, 0.4f)
            .With(Ease::OutBack)
            .After(0.3f + 0.2f * float(i))
            .OnStart(sparks[i].Get(), &Particles::Restart);
    }
}

void CityPartyView::OnLateUpdate()
{
    // The camera and the landmark move while the party begins, so the place on the canvas is found
    // anew on each update. Before Begin there is no star to follow.
    if (_star)
        fireworks[size_t(fireworks.Count() - 1)]->SetPosition(PlaceOnCanvas(*_star));
}

// --- How it looks

static constexpr Color festive[] = {coral, amber, azure, grape, leaf};

static const Color& FestiveAt(int32_t place)
{
    // Starts over after the last colour, so number 6 is amber again.
    return festive[size_t(place) % std::size(festive)];
}

// Hangs up flags on a string from house to house.
static void PutGarland(Build& b, const Vec3& middle, float sag, int32_t firstColor)
{
    constexpr int32_t flags = 13;
    constexpr float halfWidth = 1.75f;
    // A parabola: both ends, at part -1 and 1, hang at the height of middle, and the centre hangs
    // lower by sag. With a height of 1.62 and a sag of 0.3 the lowest point is at 1.32.
    auto at = [&](float part) { return middle + Vec3(halfWidth * part, sag * (part * part - 1), 0); };
    for (int32_t i = 0; i < flags; ++i) {
        // Puts the flags at the centres of 13 equal parts, from about -0.92 over 0 to 0.92.
        float part = 2 * (float(i) + 0.5f) / flags - 1;
        Vec3 place = at(part), way = at(part + 2.f / flags) - place;
        // The cone is turned upside down and lowered by half its height of 0.22, so that its wide
        // end touches the string.
        b.Shape("flag", SolidKind::Cone, place - Vec3(0, 0.11f, 0), {0.2f, 0.22f, 0.01f},
             FestiveAt(firstColor + i))
            ->GetTransform()
            ->SetLocalEulerAngles({180, 0, 0});
        // Each piece lies halfway to the next place, as long as the gap and tilted along it, so
        // that the straight boxes together look like a curve.
        b.Shape("string", SolidKind::Box, place + way / 2.f, {length(way), 0.014f, 0.01f}, cream)
            ->GetTransform()
            ->SetLocalEulerAngles({0, 0, glm::degrees(std::atan2(way.y, way.x))});
    }
}

static void PutScraps(Build& b)
{
    for (int32_t i = 0; i < 70; ++i) {
        // Keeps the fraction of the product, which scatters the scraps evenly but gives the same
        // street each time. For number 2, 0.618 gives 0.236 and thus x = -0.79. The three steps
        // differ, so that place and turn do not line up.
        auto spread = [i](float step) { return float(i) * step - std::floor(float(i) * step); };
        Vec3 place(3 * spread(0.618f) - 1.5f, 0.008f, 4.2f * spread(0.755f) - 2.6f);
        b.Shape("scrap", SolidKind::Plane, place, {0.055f, 1, 0.09f}, FestiveAt(i))
            ->GetTransform()
            ->SetLocalEulerAngles({0, 360 * spread(0.303f), 0});
    }
}

static void PutBalloons(Build& b, const Vec3& foot, int32_t firstColor)
{
    // Each pair is a balloon's offset to the side and its height. The string is centred at half of
    // both, so it reaches from the ground up to the balloon.
    for (auto [x, y] : {std::pair(-0.17f, 1.98f), {0.17f, 2.06f}, {0.02f, 2.34f}}) {
        b.Shape("string", SolidKind::Box, foot + Vec3(x / 2, y / 2, 0), {0.007f, y, 0.007f}, cream);
        b.Shape("balloon", SolidKind::Sphere, foot + Vec3(x, y, 0), {0.31f, 0.38f, 0.31f},
            FestiveAt(firstColor++));
    }
}

static void PutPresent(Build& b, const Vec3& place, float size, std::string_view picture)
{
    b.Shape("shadow", SolidKind::Shadow, place + Vec3(0, 0.01f, 0.05f), {1.2f * size, 1, 0.6f * size}, shade);
    // The centre is raised by a little less than half the size, so that the present stands on the
    // ground.
    b.Label("present", place + Vec3(0, 0.46f * size, 0), size, picture);
}

// Builds the street with a carpet that leads from the cake to the landmark.
static void BuildStreet(Build& b)
{
    PutGarland(b, {0, 1.62f, 1.5f}, 0.3f, 0);
    PutGarland(b, {0, 1.9f, 4}, 0.35f, 2);
    PutGarland(b, {0, 2.2f, 7.5f}, 0.4f, 4);
    PutScraps(b);
    PutBalloons(b, {-1.36f, 0, 0.9f}, 0);
    PutBalloons(b, {1.36f, 0, 0.9f}, 2);
    // The two planes lie at slightly different heights, as they would flicker at the same one, and
    // the scraps lie above both. The narrower coral leaves a cream border of 0.07 on each side.
    b.Shape("carpet", SolidKind::Plane, {0, 0.006f, 5.6f}, {1, 1, 18.6f}, cream);
    b.Shape("carpet", SolidKind::Plane, {0, 0.007f, 5.6f}, {0.86f, 1, 18.6f}, coral);
    b.Spot("table", {0, 0, -1.95f}, 0, [&] {
        b.Shape("shadow", SolidKind::Shadow, {0.05f, 0.01f, 0}, {1.1f, 1, 0.7f}, shade);
        b.Shape("cloth", SolidKind::Cylinder, {0, 0.08f, 0}, {0.66f, 0.16f, 0.4f}, azure);
        b.Shape("top", SolidKind::Cylinder, {0, 0.17f, 0}, {0.72f, 0.03f, 0.44f}, cream);
        b.Label("cake", {0, 0.38f, -0.05f}, 0.44f, "🎂");
    });
    PutPresent(b, {-0.72f, 0, -1.5f}, 0.34f, "🎁");
    PutPresent(b, {-0.6f, 0, -1.85f}, 0.26f, "🎁");
    PutPresent(b, {0.68f, 0, -1.6f}, 0.32f, "🎁");
}

static void PutFirework(Build& b, const Vec2& place, float size, const Color& color, float seconds)
{
    b.Box("fireworks", Centre(place.x, place.y).Sized(size, size), [&] {
        b.Glow("glow", Size(0.8f * size, 0.8f * size), color.WithAlpha(0.6f * color.a));
        b.Rays("rays", Fill(), Mix(color, Colors::white, 0.3f).WithAlpha(color.a));
        // Limits the sparks of large fireworks: a size of 420 gives 462, but 640 is held at 480.
        float reach = std::min(1.1f * size, 480.f);
        b.Particles("sparks", Size(reach, reach)).With<Particles>([&](Particles& sparks) {
            // The alpha of the colour dims the glow and the rays, while the sparks stay at full
            // strength.
            sparks.color = color.WithAlpha(1);
            sparks.length = seconds;
            sparks.isLooping = true;
        });
    });
}

void CityPartyView::Build(Engine::Build& b)
{
    constexpr Color night = Color::Hex(0x27356f);
    b.Spot("street", {}, 0, [&] { BuildStreet(b); }).Hidden();
    // Lies one layer below ROOT, so that whatever is there covers the party.
    b.Canvas("sky", int32_t(UILayer::ROOT) - 1, [&] {
         Place upper{.anchorMin = {0, 0.7f}, .anchorMax = {1, 1}};
         // Covers the upper 30% of the screen. The panel is turned upside down, so that the night
         // is darkest at the top edge and fades out downwards.
         b.Panel("dusk", upper.Sized(0, 0).Turned(180),
             {.color = night.WithAlpha(duskAlpha), .top = night.WithAlpha(0)});
         PutFirework(b, {-350, 420}, 420, Color::Hex(0xffa79a), 1.7f);
         PutFirework(b, {350, 440}, 440, Color::Hex(0x9adcff), 2.1f);
         // Has to stay the last of the fireworks, because OnLateUpdate moves the last one to the
         // star; its place here is just a start.
         PutFirework(b, {0, 530}, 640, Color::Hex(0xffdf8f, 0.36f), 2.6f);
         b.Confetti("confetti");
         b.Box("safe", Fill(), [&] {
              b.Box("ribbon", Top(-ribbonTop).Sized(860, 180),
                  [&] { b.Ribbon("title", Fill(), "CITY_DISTRICT_DONE", Theme::grape); });
              // Left empty here; the parade links it under a key, so that others can find the
              // place for the speech.
              b.Box("speech", Bottom(100).Sized(1030, 106));
          }).With<SafeArea>();
     }).Hidden();
}

}
