/*
 * Drives one toy figure: its face, its dazed and lying poses and its short animations, and builds
 * the template it is made from. The motion acts on the body alone, while the shadow is a separate
 * part that stays on the ground and is switched on and off by itself. LieDown and FlyAway leave
 * their changes behind, and Appear is what puts face, shadow, position, tilt and paleness back.
 */
#include "game/places/AnimalView.h"

#include "base/LooksRandom.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "game/places/Models.h"

namespace Game {

constexpr const char* faceText = "<sprite=0>";

void AnimalView::SetFace(const String& hero)
{
    // The table holds a single sprite, so index 0 in faceText is this face.
    _faces.icons = {Assets::Load<Sprite>("meta_hero_" + hero)};
    face->SetIcons(&_faces);
    face->SetText(faceText);
}

void AnimalView::SetDazed(bool isDazed)
{
    float inwards = GetTransform()->LocalPosition().x < 0 ? -1.f : 1.f; // away from the edge
    SetActive(stars, isDazed);
    body->SetLocalEulerAngles({0, 0, isDazed ? 14 * inwards : 0});
    SetColorAlpha(1);
}

void AnimalView::LieDown()
{
    float side = GetTransform()->LocalPosition().x < 0 ? -1.f : 1.f; // with its feet there it covers nobody
    // Has to come first, since it also sets the tilt and the full opacity that the next lines
    // replace.
    SetDazed(true);
    SetColorAlpha(0.5f);
    body->SetLocalPosition({0.3f * side, 0.2f, 0});
    body->SetLocalEulerAngles({0, 0, 80 * side});
}

void AnimalView::SetColorAlpha(float alpha)
{
    coat->color.a = alpha;
    face->SetAlpha(alpha);
}

Tween AnimalView::Appear(float size)
{
    // A spin or move that is still running would fight with the pose set below.
    Tween::KillAll(body);
    face->SetText(faceText);
    shadow->SetActive(true);
    body->SetLocalPosition({});
    SetDazed(false);
    return Tween::Scale(body, size, 0.5f).With(Ease::OutBack);
}

Tween AnimalView::Jump(float height)
{
    return Tween::Jump(body, body->Position(), height, 1, 0.4f);
}

Routine AnimalView::FlyAway()
{
    constexpr float seconds = 0.7f;
    shadow->SetActive(false);
    float side = LooksRandom::Range(0, 2) == 0 ? -1.f : 1.f;
    // Not awaited, so the body spins during the flight; both take 0.7 seconds.
    Tween::Spin(body, {0, 0, -500 * side}, seconds);
    co_await Tween::MoveLocal(body, {1.1f * side, 1.3f, 0.6f}, seconds).With(Ease::OutCubic);
    face->SetText("💨");
    body->SetLocalEulerAngles({});
    co_await Tween::Scale(body, 0, 0.25f).With(Ease::InQuad);
}

// --- How it looks

static void BuildAnimal(Build& b)
{
    using namespace Paints;
    b.Shape("shadow", SolidKind::Shadow, {0.08f, 0.01f, 0.02f}, {0.7f, 1, 0.5f}, shade);
    b.Spot("body", {}, 0, [&] {
        b.Shape("foot", SolidKind::Cylinder, {0, 0.03f, 0}, {0.4f, 0.04f, 0.4f}, cream);
        b.Shape("coat", SolidKind::Cone, {0, 0.22f, 0}, {0.34f, 0.34f, 0.34f}, ink);
        b.Label("face", {0, 0.48f, -0.12f}, 0.46f);
        b.Shape("hat", SolidKind::Cone, {0.03f, 0.78f, -0.1f}, {0.17f, 0.23f, 0.17f}, amber).Hidden();
        b.Label("stars", {0.12f, 0.76f, -0.14f}, 0.2f, "💫").Hidden();
    });
}

void AddAnimalView(Views& views)
{
    views.Add<AnimalView>(BuildAnimal);
}

}
