/*
 * Flies the mascot with its advertising sign over the board, where the sign stays readable and
 * clear of buttons and piece. StartFly resets everything and runs FollowPath, which brings the
 * bird in and passes on to Wander; StopFly replaces that routine by FlyAway, which ends in
 * HardDespawn. One routine at a time is held in _flight. The allowed zone is chosen in pixels,
 * projected to the ground, and computed afresh as the camera and the piece move. At the end the
 * bird and its exchangeable plumages are built from simple solids.
 */
#include "game/board/scene/MorvikAdView.h"

#include "base/Time.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "engine/platform/Screen.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/places/Models.h"

namespace Game {

static constexpr float height = 3;
static constexpr const char* usualPlumage = "Morvik_01";
static constexpr float flySeconds = 3;                        // the bird needs this time to come, and to go
static constexpr float waitingScale = 0.5f, busyScale = 0.4f; // so that the board can be seen around it

void MorvikAdView::Wear(const std::string& name)
{
    // A name without a template falls back to the usual plumage, and the name really worn is
    // remembered, so asking again for the same one changes nothing.
    std::string chosen = Views::Get().Find(name) ? name : usualPlumage;
    if (std::exchange(_worn, chosen) == chosen)
        return;
    if (_feathers)
        Destroy(_feathers);
    _feathers = ViewTemplate(chosen).Instantiate(plumage->Object());
}

void MorvikAdView::ShowReward(std::vector<Ref<Sprite>> pictures, std::string_view words)
{
    // The label gets a pointer to _icons, so the pictures are kept in a member that outlives this
    // call.
    _icons.icons = std::move(pictures);
    reward->SetIcons(&_icons);
    reward->SetText(words);
}

// --- Its flight

void MorvikAdView::SetState(bool isIdle)
{
    if (std::exchange(_isIdle, isIdle) != isIdle)
        Tween::Scale(this, isIdle ? waitingScale : busyScale, 0.3f);
}

void MorvikAdView::StartFly(const Ref<TouchCamera>& eye, const Ref<Transform>& piece)
{
    // Clears what is left of an earlier flight, including one that is just leaving, before the new
    // one sets its state.
    HardDespawn();
    if (_worn.empty())
        Wear(usualPlumage);
    _eye = eye;
    _piece = piece;
    // Neither side yet, so that the first Turn takes effect whatever the last flight ended with.
    _looksRight = {};
    GetTransform()->SetLocalScale(Vec3(waitingScale));
    Object()->SetActive(true);
    for (int32_t i = 0; i < wings.Count(); ++i) {
        // The wings mirror each other: the left one swings between -25 and 15 degrees, the right
        // one between 25 and -15.
        wings[i]->SetLocalEulerAngles({0, 0, i ? 25 : -25});
        Tween::Rotate(wings[i], {0, 0, i ? -15 : 15}, 0.3f).With(Ease::InOutSine).BackAndForth();
    }
    _flight = Start(FollowPath());
}

void MorvikAdView::StopFly()
{
    if (!IsUp())
        return;
    Stop(_flight);
    _flight = Start(FlyAway());
}

void MorvikAdView::HardDespawn()
{
    Stop(_flight);
    _isLeaving = false;
    Tween::KillAll(this);
    // The wings' tweens belong to the wings, so stopping those of the bird doesn't end the
    // flapping.
    for (const Ref<Transform>& wing : wings)
        Tween::KillAll(wing);
    Object()->SetActive(false);
}

// Brings the bird from the right to where it may stay.
Routine MorvikAdView::FollowPath()
{
    // Begins two widths of the sky to the right, out of sight, with the sign still invisible. The
    // sign fades in after the arrival, while the bird already wanders.
    GetTransform()->SetPosition(GetPlaceBeside(2));
    reward->SetAlpha(0);
    Turn(-1);
    co_await Tween::Move(this, NearestInZone(GetPlaceBeside(0)), flySeconds).With(Ease::OutCubic);
    Tween::Fade(reward, 1, 1);
    co_await Wander();
}

// Flies about over the board. When the player moves on, the sign follows at once, so that it can always be
// read.
Routine MorvikAdView::Wander()
{
    constexpr float topSpeed = 0.6f, acceleration = 0.5f, radius = 2.2f, tolerance = 0.1f,
                    followSeconds = 0.4f;
    const Vec3 boardCenter(0, 0, -3), up(0, height, 0);
    // Routes lie on the ground, so the height is taken off here and added again for each position.
    RouteHelper route(GetTransform()->Position() - up, GetZone());
    float speed = 0;
    for (;; co_await NextFrame()) {
        Vec3 inZone = NearestInZone(GetTransform()->Position());
        // Only an idle bird is pulled back into the zone. Deviations up to the tolerance are
        // ignored, and after the pull a new route starts from where the bird now is, as the old
        // one would make it jump.
        if (_isIdle && distance(GetTransform()->Position(), inZone) > tolerance) {
            co_await Tween::Move(this, inZone, followSeconds).With(Ease::OutCubic);
            route = RouteHelper(inZone - up, GetZone());
        }
        // Approaches the top speed gently: from 0, a frame of 0.1 seconds adds 5% of 0.6, which is
        // 0.03. The limit of 1 keeps a very long frame from overshooting.
        speed += (topSpeed - speed) * std::min(1.f, acceleration * Time::Delta());
        if (auto ground = route.GoOn(speed * Time::Delta())) {
            Vec3 way = *ground + up - GetTransform()->Position();
            Turn(way.x / std::max(length(way), 1e-5f));
            GetTransform()->SetPosition(*ground + up);
        } else {
            // The route has come to its end, so another continues from it: inside the zone while
            // idle, otherwise about the board's center with the given radius.
            route = _isIdle ? RouteHelper(route, GetZone()) : RouteHelper(route, radius, boardCenter);
        }
    }
}

Routine MorvikAdView::FlyAway()
{
    _isLeaving = true;
    Turn(-1);
    // Ends a fade-in that may still run, which would otherwise work against the fade-out.
    Tween::KillAll(reward);
    if (reward->Alpha() > 0)
        co_await Tween::Fade(reward, 0, 1);
    co_await Tween::Move(this, GetPlaceBeside(-2), flySeconds).With(Ease::InCubic);
    HardDespawn();
}

// Turns the bird to the player, and a little to where it flies.
void MorvikAdView::Turn(float right)
{
    // Small sideways movements don't turn the bird, so it doesn't waver when it flies almost
    // straight up or down the screen. While _looksRight is unset it equals neither side.
    if (std::abs(right) < 0.2f || _looksRight == right > 0)
        return;
    _looksRight = right > 0;
    Tween::KillAll(body);
    Tween::Rotate(body, {0, right > 0 ? -25 : 25, 0}, 0.8f);
}

// --- What the player sees

// Returns the point of the ground that is seen at this point of the screen.
Vec3 MorvikAdView::GroundBelow(const Vec2& screenPoint) const
{
    Ray ray = _eye->Object()->Get<Camera>()->ScreenRay(screenPoint);
    // Lowering the ray by the bird's height gives the ground point above which the bird must fly
    // to appear at this point of the screen, not the ground visible there.
    ray.origin.y -= height;
    return _eye->GroundPoint(ray);
}

Rect MorvikAdView::GroundBelow(const Rect& partOfScreen) const
{
    Vec2 low = partOfScreen.Min(), high = partOfScreen.Max();
    // The sides come from the lower edge, which is nearer to the tilted camera and shows less
    // ground. The rectangle therefore doesn't reach beyond what is seen.
    Vec3 left = GroundBelow(low), right = GroundBelow(Vec2(high.x, low.y)), top = GroundBelow(high);
    return Rect::Between({left.x, left.z}, {right.x, top.z});
}

// Returns the part of the screen between the HUD's strip and what can be pressed.
Rect MorvikAdView::GetSky() const
{
    Rect screen = Screen::Area();
    // Covers the heights from 50% to 80%: on a screen 2000 pixels high, from 1000 to 1600.
    return {screen.x, 0.5f * screen.height, screen.width, 0.3f * screen.height};
}

// Returns the largest part of the room above, below or beside this thing.
static Rect LargestBeside(const Rect& thing, const Rect& room)
{
    if (!room.Overlaps(thing))
        return room;
    Vec2 low = room.Min(), high = room.Max();
    const Rect parts[] = {Rect::Between({low.x, thing.Max().y}, high), Rect::Between(low, {thing.x, high.y}),
        Rect::Between({thing.Max().x, low.y}, high), Rect::Between(low, {high.x, thing.y})};
    // Sizes below 0 count as 0, since two negative ones would otherwise multiply to a positive
    // area.
    auto area = [](const Rect& part) { return std::max(part.width, 0.f) * std::max(part.height, 0.f); };
    const Rect& largest = *std::ranges::max_element(parts, {}, area);
    // If the thing covers the whole room, no part is left, and the room itself is better than an
    // empty zone.
    return area(largest) > 0 ? largest : room;
}

// The mascot may fly over this part of the ground, so that its sign hangs between the HUD's buttons, and
// beside or above the player's piece.
Rect MorvikAdView::GetZone() const
{
    constexpr float halfSign = 1.2f * waitingScale;
    const Camera& camera = *_eye->Object()->Get<Camera>();
    Rect sky = GetSky(), ground = GroundBelow(sky);
    float pixelsPerUnit = camera.PixelsPerUnit(camera.WorldToScreen({ground.Center().x, height, ground.y}).z);
    float aside = GameCameraManager::ButtonsWidth(camera) + halfSign * pixelsPerUnit;
    // The margin is capped so that a tenth of the width remains at least: of 1000 pixels each side
    // takes 450 at most.
    Vec2 margin(std::min(aside, 0.45f * sky.width), 0);
    return GroundBelow(LargestBeside(GetPiecePlace(), Rect::Between(sky.Min() + margin, sky.Max() - margin)));
}

// Returns where on the screen the bird would hide the piece, or the piece its sign.
Rect MorvikAdView::GetPiecePlace() const
{
    // In units around the piece this makes 1.1 to each side, 1.8 above and 0.65 below. More is
    // needed above, because the sign hangs under the bird.
    constexpr float aside = 1.6f * waitingScale + 0.3f, above = 2.2f * waitingScale + 0.7f,
                    below = 1.1f * waitingScale + 0.1f;
    if (!_piece)
        return {};
    const Camera& camera = *_eye->Object()->Get<Camera>();
    Vec3 place = camera.WorldToScreen(_piece->Position());
    float pixelsPerUnit = camera.PixelsPerUnit(place.z);
    return Rect::Between(
        Vec2(place) - Vec2(aside, below) * pixelsPerUnit, Vec2(place) + Vec2(aside, above) * pixelsPerUnit);
}

Vec3 MorvikAdView::GetPlaceBeside(float widths) const
{
    Rect zone = GroundBelow(GetSky());
    // The number counts widths of the sky from its center. Places outside also lie a third of its
    // depth farther away, so the bird comes and goes at a slant.
    return {zone.Center().x + widths * zone.width, height, zone.Center().y + (widths ? zone.height / 3 : 0)};
}

Vec3 MorvikAdView::NearestInZone(const Vec3& place) const
{
    Rect zone = GetZone();
    Vec2 nearest = clamp(Vec2(place.x, place.z), zone.Min(), zone.Max());
    return {nearest.x, place.y, nearest.y};
}

// --- How it looks

namespace {

using namespace Paints;
constexpr Color orange = Color::Hex(0xf08a3c);

// What differs between the birds of the offers.
Model MakePlumage(const Color& feathers, const Color& crest)
{
    return {.solids = {
                {SolidKind::Sphere, {0, 0, 0}, {1.5f, 1.4f, 1.4f}, feathers},
                {SolidKind::Cone, {0, 0.82f, 0}, {0.24f, 0.4f, 0.24f}, crest},
            }};
}

// Round and friendly, with its front towards -z.
const Model bird{.solids = {
                     {SolidKind::Sphere, {0, -0.1f, -0.72f}, {0.34f, 0.32f, 0.3f}, orange},
                     {SolidKind::Cylinder, {-0.35f, -0.85f, 0}, {0.09f, 0.6f, 0.09f}, orange},
                     {SolidKind::Cylinder, {0.35f, -0.85f, 0}, {0.09f, 0.6f, 0.09f}, orange},
                     {SolidKind::Box, {0, -1.6f, 0}, {2, 1.2f, 0.08f}, azure},
                     {SolidKind::Box, {0, -1.6f, -0.05f}, {1.76f, 0.96f, 0.02f}, cream},
                 }};
const Model eye{.solids = {
                    {SolidKind::Sphere, {0, 0, 0}, {0.46f, 0.52f, 0.3f}, Colors::white},
                    {SolidKind::Sphere, {0, 0, -0.17f}, {0.26f, 0.34f, 0.08f}, ink},
                    {SolidKind::Sphere, {0.05f, 0.08f, -0.23f}, {0.08f, 0.08f, 0.04f}, Colors::white},
                }};

void BuildBody(Build& b)
{
    b.Spot("plumage", {}, 0);
    Put(b, bird, {});
    for (float side : {-1.f, 1.f}) {
        Put(b, eye, {side * 0.3f, 0.22f, -0.62f});
        // The left wing is made first, and StartFly relies on this order. Each spot sits at the
        // shoulder with the wing's solid shifted outwards, so that turning the spot makes the wing
        // flap.
        b.Spot("wings", {side * 0.6f, 0.1f, 0}, 0, [&] {
            b.Shape("wing", SolidKind::Sphere, {side * 0.5f, 0, 0}, {1.1f, 0.3f, 0.5f}, orange);
        });
    }
    auto reward = b.Label("reward", {0, -1.6f, -0.08f}, 0.72f);
    reward->EditFormat().font = &Font::Title();
    reward->SetColor(Theme::ink);
    // The disc and its label lie a little nearer to the player, towards -z, than the sign, so they
    // are drawn in front of it.
    b.Shape("disc", SolidKind::Sphere, {0.95f, -1.05f, -0.12f}, {0.6f, 0.6f, 0.1f}, grape);
    b.Label("ad", {0.95f, -1.05f, -0.18f}, 0.34f, "📺");
    // One box takes taps for the bird and its sign together, from 2.3 below the middle to 0.9
    // above it.
    b.Collider("tap", {0, -0.7f, 0}, {2.4f, 3.2f, 1});
}

void BuildMascot(Build& b)
{
    constexpr float towardsEye = 40;
    // The lean has a spot of its own, because Turn animates the rotation of the body and would
    // overwrite it.
    b.Spot("lean", {}, 0, [&] {
         b.Spot("body", {}, 0, [&] { BuildBody(b); });
     })->SetLocalEulerAngles({towardsEye, 0, 0});
}

}

void AddMorvikAdView(Views& views)
{
    views.Add<MorvikAdView>(BuildMascot);
    struct Plumage {
        const char* name;
        Color feathers, crest;
    };
    // Each plumage becomes a template that Wear finds by its name. The usual one must be among
    // them, as Wear falls back to it without another check.
    for (const Plumage& plumage :
        {Plumage{usualPlumage, amber, orange}, {"Morvik_02", azure, amber}, {"Morvik_03", coral, grape}})
        views.Add<>(
            plumage.name, [plumage](Build& b) { Put(b, MakePlumage(plumage.feathers, plumage.crest), {}); });
}

}
