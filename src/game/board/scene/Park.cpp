/*
 * Builds the green in the middle of the board and keeps it in motion. `BuildPark` lays paths,
 * plaza, beds and flowers as thin layers straight into the build, then opens the `park` spot for
 * what stands upright: landmark, bushes and animals. The parts built as "animals" and "drops" bear
 * the names of the slots that `ParkView` works on later: `Hop` makes animals jump now and then,
 * and `OnUpdate` moves the drops in each frame.
 */
#include "game/board/scene/Park.h"

#include "base/LooksRandom.h"
#include "base/Rotation.h"
#include "base/Time.h"
#include "base/Waits.h"
#include "game/board/scene/BoardHelper.h"
#include "game/places/Locations.h"

namespace Game {

// --- What moves

Routine ParkView::Hop()
{
    for (;;) {
        co_await Seconds(LooksRandom::Range(2.f, 5.f));
        const Ref<AnimalView>& animal = animals[size_t(LooksRandom::Range(0, animals.Count()))];
        // An animal that is switched off is passed over, and the next try comes only after another
        // wait.
        if (animal->Object()->IsActive())
            animal->Jump(0.22f);
    }
}

// Lets each drop of the fountain rise, fly outwards and fall.
void ParkView::OnUpdate()
{
    // Without a fountain there are no drops, so the body never runs and the division by their
    // count is never by zero.
    for (int32_t i = 0; i < drops.Count(); ++i) {
        float part = float(i) / float(drops.Count());
        // `way` runs from 0 to 1 in about 1.43 seconds. The shift by 2.5 keeps the drops out of
        // step: four of them start at 0, 0.625, 0.25 and 0.875.
        float way = float(std::fmod(0.7 * Time::Now() + 2.5 * part, 1));
        Vec3 aside = Rotation::About({0, 1, 0}, 360 * part) * Vec3(0, 0, 0.04f + 0.22f * way);
        // The height starts at 0.42, peaks near 0.5 at `way` 0.31 and ends at 0.12, just above the
        // basin's water at 0.102.
        drops[size_t(i)]->SetLocalPosition(aside + Vec3(0, 0.42f + 0.5f * way - 0.8f * way * way, 0));
    }
}

// --- How it looks

using namespace Paints;

constexpr float lawnHeight = BoardHelper::lawnHeight;

static void BuildFlowers(Build& b, const Vec3& middle, float radius, int32_t count)
{
    constexpr Color colors[] = {coral, Colors::white, amber, grape};
    for (int32_t i = 0; i < count; ++i) {
        Vec3 place = middle + Rotation::About({0, 1, 0}, 360 * float(i) / float(count)) * Vec3(0, 0, radius);
        // The colors repeat after four, so a ring of six has coral and white twice.
        const Color& color = colors[i % 4];
        b.Shape("flower", SolidKind::Disc, place, {0.13f, 1, 0.13f}, color);
        // Lies 0.001 above the petals, since two discs at one height would flicker. An amber
        // flower gets a coral heart, or the heart would not show.
        b.Shape("heart", SolidKind::Disc, place + Vec3(0, 0.001f, 0), {0.05f, 1, 0.05f},
            color == amber ? coral : amber);
    }
}

static void BuildFountain(Build& b)
{
    b.Shape("shadow", SolidKind::Shadow, {0.08f, 0.002f, 0}, {1.2f, 1, 1.1f}, shade);
    b.Shape("rim", SolidKind::Cylinder, {0, 0.05f, 0}, {0.78f, 0.1f, 0.78f}, cream);
    b.Shape("water", SolidKind::Disc, {0, 0.102f, 0}, {0.64f, 1, 0.64f}, glass);
    b.Shape("foot", SolidKind::Cylinder, {0, 0.17f, 0}, {0.1f, 0.16f, 0.1f}, cream);
    b.Shape("bowl", SolidKind::Cylinder, {0, 0.27f, 0}, {0.36f, 0.05f, 0.36f}, cream);
    b.Shape("water", SolidKind::Disc, {0, 0.297f, 0}, {0.28f, 1, 0.28f}, glass);
    b.Shape("jet", SolidKind::Cone, {0, 0.39f, 0}, {0.08f, 0.2f, 0.08f}, sky);
    // They get no place here, because `OnUpdate` sets it in each frame.
    for (int32_t i = 0; i < 4; ++i)
        b.Shape("drops", SolidKind::Disc, {}, {0.06f, 1, 0.06f}, sky); // too small to look flat
}

// Builds the places of the animals around the van.
static void BuildAnimals(Build& b)
{
    // As many places as `ParkView` has slots for animals; change both together.
    constexpr std::pair<Vec3, Color> places[] = {{{-0.95f, 0, 0.12f}, coral}, {{-0.5f, 0, 0.84f}, amber},
        {{0.58f, 0, 0.82f}, azure}, {{0.98f, 0, 0.05f}, grape}};
    for (const auto& [place, coat] : places) {
        Ref<AnimalView> animal = b.Use<AnimalView>("animals");
        animal->GetTransform()->SetLocalPosition(place);
        animal->GetTransform()->SetLocalScale(Vec3(0.95f));
        animal->coat->color = coat;
        animal->face->GetTransform()->SetLocalEulerAngles({32, 0, 0}); // the face looks up to the player
    }
}

// All but what belongs to the park itself is flat, so that dice can lie on it.
void BuildPark(Build& b, const LocationLook& look)
{
    constexpr float toBed = 2.12f;
    for (float degrees : {45.f, -45.f}) // paths lead to the middle of each side
        b.Shape("path", SolidKind::Plane, {0, lawnHeight + 0.001f, 0}, {0.42f, 1, 4.2f}, look.Road)
            ->GetTransform()
            ->SetLocalEulerAngles({0, degrees, 0});
    // The layers rise in steps of 0.001 so that none flickers through another. This disc hides
    // where the two paths cross at one height, and the smaller plaza above leaves only its rim
    // visible as a round path.
    b.Shape("path", SolidKind::Disc, {0, lawnHeight + 0.002f, 0}, {2.5f, 1, 2.5f}, look.Road);
    b.Shape("plaza", SolidKind::Disc, {0, lawnHeight + 0.003f, 0}, {2.2f, 1, 2.2f}, look.Lawn);
    for (float side : {-1.f, 1.f}) {
        b.Shape("bed", SolidKind::Disc, {side * toBed, lawnHeight + 0.002f, 0}, {0.78f, 1, 0.78f}, look.Lawn);
        BuildFlowers(b, {side * toBed, lawnHeight + 0.004f, 0}, 0.3f, 6);
        BuildFlowers(b, {side * 0.7f, lawnHeight + 0.004f, 1.75f}, 0.14f, 4);
    }
    BuildFlowers(b, {0, lawnHeight + 0.004f, -2.1f}, 0.26f, 6);

    b.Spot("park", {0, lawnHeight + 0.004f, 0}, 0, [&] {
        // Compares addresses, not contents: a copy of the first look would get a landmark instead
        // of the fountain.
        bool hasFountain = &look == &LocationLook::All().front();
        Ref<Transform> landmark = b.Spot("landmark", {0, 0, 2.08f}, 0, [&] {
            if (hasFountain)
                BuildFountain(b);
            else
                Put(b, look.Landmark.Kind, {}, 0, look.Landmark.Paint);
        });
        // Brings the shadow's y to 0.5 for each kind: one of 2 gives the scale 0.25. It must not
        // be zero.
        if (!hasFountain) // it is so small that the corner behind it can be read
            landmark->SetLocalScale(Vec3(0.5f / look.Landmark.Kind.shadow.y));
        for (float side : {-1.f, 1.f})
            Put(b, Models::bush, {side * toBed, 0, 0});
        BuildAnimals(b);
    });
}

}
