/*
 * Builds a city's square and its parade street for each location, and fills a loaded square with
 * the current state of the city's items. AddCityScenes registers the builders under names made
 * from a location's id. CityScene::Make asks for such a name, and Show then sets the animals and
 * the street's progress. All builders take colours and models from one LocationLook, and both
 * large scenes start with BuildGround, which lays the camera and the ground under the rest.
 */
#include "game/city/scene/CityScene.h"

#include "engine/assets/Build.h"
#include "game/city/scene/CityParade.h"

namespace Game {

using namespace Paints;

// BuildSquare reads this by the number of a place, so there must be at least as many colours as
// places. BuildParade makes one car for each colour, so a new entry also adds a car.
constexpr Color coats[] = {coral, amber, grape, azure, leaf};

void CityScene::Show(const std::vector<CityItemInfo>& items, const List<String>& heroes)
{
    // There may be fewer items than animals. Without this, an animal that has no item would keep
    // what an earlier call left.
    for (const Ref<AnimalView>& animal : animals)
        SetActive(animal, false);
    for (const CityItemInfo& item : items) {
        // An item beyond the last animal has no place in the scene, but ProgressOf below still
        // counts it.
        if (item.Index >= animals.Count())
            continue;
        const Ref<AnimalView>& animal = animals[size_t(item.Index)];
        SetActive(animal, item.Level > 0 || item.NeedToFix);
        // The heroes need an entry at this index even when the item is at level 0 and its animal
        // stays hidden.
        animal->SetFace(heroes[size_t(item.Index)]);
        // A damaged item at level 2 leaves its animal dazed, one at level 0 puts it on the ground.
        // The other branch also runs for undamaged items and passes false.
        if (item.NeedToFix && item.Level == 0) // such an item can't be attacked
            animal->LieDown();
        else
            animal->SetDazed(item.NeedToFix);
    }
    street->SetProgress(ProgressOf(items), false);
}

// Averages the reached part of each item's levels. With two items of 4 levels, one at level 2 and
// the other damaged, the result is 2 / 4 / 2 = 0.25.
float CityScene::ProgressOf(const std::vector<CityItemInfo>& items)
{
    float progress = 0;
    for (const CityItemInfo& item : items) {
        // A skipped item still counts in the divisor, so damage lowers the progress. The check of
        // MaxLevel prevents a division by zero, and an empty list never gets here and gives 0.
        if (!item.NeedToFix && item.MaxLevel > 0)
            progress += float(item.Level) / float(item.MaxLevel) / float(items.size());
    }
    return progress;
}

// --- How it looks

static void BuildGround(Build& b, const LocationLook& look, const SceneEye::Pose& eye)
{
    b.Spot("eye", {}, 0)
        .With<Camera>([&](Camera& camera) { camera.background = look.Sky; })
        .With<SceneEye>([&](SceneEye& part) { part.Look(eye); });
    // The three layers lie at different heights so that the upper one covers the lower. The grass
    // is one unit smaller than the shore both ways, which leaves half a unit of shore visible on
    // each side.
    b.Shape("sea", SolidKind::Plane, {0, -0.45f, 60}, {400, 1, 400}, Theme::sea);
    b.Shape("shore", SolidKind::Block, {0, -0.05f, 5}, {40, 0, 24}, look.Shore);
    b.Shape("grass", SolidKind::Block, {0, -0.02f, 5}, {39, 0, 23}, look.Grass);
}

static void PutAnimal(Build& b, const Vec3& place, const Color& coat)
{
    Ref<AnimalView> animal = b.Use<AnimalView>("animals");
    animal->GetTransform()->SetLocalPosition(place);
    animal->coat->color = coat;
}

// Puts houses on both sides, where only wide windows show them. The places are those on the right.
static void BuildNeighbours(
    Build& b, const LocationLook& look, std::span<const Vec3> houses, std::span<const Vec3> trees)
{
    // The first factor mirrors x and keeps y and z, the second changes nothing. The shift makes
    // the left side start with house 0 and the right side with house 2, so the two don't mirror
    // each other's models.
    for (Vec3 side : {Vec3(-1, 1, 1), Vec3(1)}) {
        size_t shift = side.x < 0 ? 0 : 2;
        auto put = [&](const LocationLook::Thing& thing, const Vec3& place) {
            b.Spot("neighbour", place * side, 0, [&] {
                 Put(b, thing.Kind, {}, 0, thing.Paint);
             })->SetLocalScale(Vec3(1.9f));
        };
        for (size_t i = 0; i < houses.size(); ++i)
            put(look.HouseAt(i + shift), houses[i]);
        for (size_t i = 0; i < trees.size(); ++i)
            put(look.TreeAt(i + shift), trees[i]);
    }
}

// Places the animals so that nobody hides anybody else, with the tall houses behind the others.
static void BuildSquare(Build& b, const LocationLook& look)
{
    // The order matters: the number of a place is also the number of the animal built there, and
    // Show finds animals by the index of their item.
    constexpr Vec3 places[] = {{-1, 0, 0.95f}, {0, 0, 1.9f}, {1, 0, 0.95f}, {-0.42f, 0, 0}, {0.42f, 0, 0}};
    constexpr Vec3 lots[] = {{-2, 0, 3.3f}, {-0.7f, 0, 3.5f}, {0.7f, 0, 3.5f}, {2, 0, 3.3f}, {-1.4f, 0, 4.9f},
        {0, 0, 5}, {1.4f, 0, 4.9f}, {-2.9f, 0, 4.6f}, {2.9f, 0, 4.6f}};
    constexpr Vec3 houses[] = {{4.7f, 0, 4.4f}, {6.6f, 0, 3.2f}, {8.7f, 0, 4.8f}, {10.8f, 0, 3.8f}};
    constexpr Vec3 trees[] = {{3.7f, 0, 2}, {5.2f, 0, 1.2f}, {7.6f, 0, 1.6f}};
    BuildGround(b, look, {.place = {0, 2.3f, -4.1f}, .aim = {0, 0, 0}, .height = 600, .lens = 2060});
    b.Shape("square", SolidKind::Block, {0, 0, -1}, {3.6f, 0, 7}, look.Road);
    b.Spot("street", {}, 0, [&] {
        for (size_t i = 0; i < std::size(lots); ++i)
            b.Spot("lots", lots[i], 0, [&] { LotView::Build(b, look, i); })->SetLocalScale(Vec3(1.9f));
    });
    for (size_t i = 0; i < std::size(places); ++i)
        PutAnimal(b, places[i], coats[i]);
    BuildNeighbours(b, look, houses, trees);
}

// Builds what the stars after the first bring, behind the driver's head or in front of the hull.
static void BuildExtras(Build& b, const Color& paint)
{
    // The order of these four spots decides which is which, as they share one name. The posts
    // reach from 0.22, the top of the hull, to 0.92, where the stripes begin.
    b.Spot("extras", {}, 0, [&] { // a roof
         for (float x : {-0.22f, 0.22f})
             b.Shape("post", SolidKind::Box, {x, 0.57f, 0.2f}, {0.04f, 0.7f, 0.04f}, cream);
         // The remainder of -1 is -1, which also counts as true, so the stripes at -2, 0 and 2 get
         // the paint and those at -1 and 1 are cream.
         for (int32_t i = -2; i <= 2; ++i)
             b.Shape("stripe", SolidKind::Box, {0.1f * float(i), 0.97f, 0.16f}, {0.1f, 0.1f, 0.36f},
                 i % 2 ? cream : paint);
     }).Hidden();
    b.Spot("extras", {}, 0, [&] {
         for (float x : {-0.17f, 0.17f})
             b.Label("balloon", {x, 1.15f, 0.1f}, 0.25f, "🎈");
     }).Hidden();
    b.Spot("extras", {}, 0, [&] { b.Label("star", {0, 1.15f, 0.05f}, 0.25f, "⭐"); }).Hidden();
    b.Spot("extras", {}, 0, [&] { b.Label("bow", {0, 0.15f, -0.32f}, 0.24f, "🎀"); }).Hidden();
}

static void BuildCar(Build& b, const Color& paint)
{
    b.Shape("shadow", SolidKind::Shadow, {0.05f, 0.01f, 0}, {0.8f, 1, 0.9f}, shade);
    b.Shape("wheels", SolidKind::Box, {0, 0.03f, 0}, {0.46f, 0.06f, 0.5f}, ink);
    b.Shape("hull", SolidKind::Block, {0, 0.14f, 0}, {0.54f, 0.16f, 0.6f}, paint);
    // The seat lies 0.002 above the top of the hull at 0.22, and the lights as far in front of it,
    // so that the surfaces don't share a plane and flicker.
    b.Shape("seat", SolidKind::Disc, {0, 0.222f, 0}, {0.42f, 1, 0.42f}, cream);
    for (float x : {-0.17f, 0.17f})
        b.Shape("light", SolidKind::Box, {x, 0.14f, -0.302f}, {0.08f, 0.08f, 0}, amber);
    PutAnimal(b, {0, 0.22f, 0}, paint);
    b.Label("gun", {-0.19f, 0.44f, -0.26f}, 0.26f, "🔫")->GetTransform()->SetLocalEulerAngles({0, 0, -35});
    b.Label("water", {}, 0.2f, "💦").Hidden();
    BuildExtras(b, paint);
}

static void BuildTile(Build& b, const LocationLook& look, size_t tile)
{
    // Each tile carries two lots, the even one on the left and the odd one on the right: tile 1
    // gets lots 2 and 3.
    for (size_t i : {2 * tile, 2 * tile + 1}) {
        float side = i % 2 ? 1.f : -1.f;
        b.Spot("moving", {side * 2.35f, 0, 0}, 0, [&] {
            b.Spot("lots", {}, 90 * side, [&] { LotView::Build(b, look, i); })->SetLocalScale(Vec3(2));
            const auto& neighbour = look.HouseAt(i + 3); // who has always lived there
            // This stands beside the lot's spot and not inside it, so the lot's turn and scale
            // don't affect it.
            b.Spot("neighbour", {side * 1.3f, 0, 0.9f}, 0, [&] {
                 Put(b, neighbour.Kind, {}, 0, neighbour.Paint);
             })->SetLocalScale(Vec3(2.2f));
        });
    }
    b.Spot("moving", {}, 0, [&] {
        b.Shape("line", SolidKind::Plane, {0, 0.005f, 0}, {0.08f, 1, 0.7f}, Colors::white);
    });
}

static void BuildParade(Build& b, const LocationLook& look)
{
    // These stand at the shore, over which the eye comes from the board.
    constexpr Vec3 houses[] = {{8, 0, -3}, {10.4f, 0, -2.2f}, {12.8f, 0, -3.4f}, {15.4f, 0, -2.6f}};
    constexpr Vec3 trees[] = {{7, 0, -4.6f}, {9.3f, 0, -5.2f}, {11.6f, 0, -4.7f}, {14, 0, -5.3f}};
    // The cars stand above the window in which the player builds.
    BuildGround(b, look, {.place = {0, 2.1f, -5.3f}, .height = 690, .lens = 1990});
    b.Shape("road", SolidKind::Plane, {0, 0, 4.75f}, {3.3f, 1, 22.5f}, look.Road);
    b.Spot("street", {}, 0).With<StreetView>([](StreetView& street) {
        street.speed = 0.3f;
        street.nearEnd = -0.5f;
        street.farEnd = 14;
    });
    BuildNeighbours(b, look, houses, trees);
    // Whatever the model's height, the scale makes the landmark 3.6 high. A model 1.8 high is
    // doubled, and its star rises with it from 1.86 to 3.72. The height must not be 0.
    b.Spot("landmark", {0, 0, 15}, 0, [&] {
         Put(b, look.Landmark.Kind, {}, 0, look.Landmark.Paint);
         b.Label("star", {0, look.Landmark.Kind.Height() + 0.06f, -0.3f}, 0.3f, "⭐").Hidden();
     })->SetLocalScale(Vec3(3.6f / look.Landmark.Kind.Height())); // they end below the progress bar
    for (const Color& paint : coats) {
        b.Spot("cars", {}, 0, [&] { BuildCar(b, paint); }).With<CarView>([&](CarView& car) {
            car.paint = paint;
        });
    }
    b.Spot("party", {}, 0, [&] { CityPartyView::Build(b); });
}

void AddCityScenes(Views& views)
{
    // The builders keep references to looks, which is fine because these live in a static table.
    // The tile's number is copied instead, since it changes with the loop. Names count from 1, so
    // tile 0 is "meta_1".
    for (const LocationLook& look : LocationLook::All()) {
        views.Add<CityScene>(
            PartOfLocation(look.Id, "attack_scene"), [&look](Build& b) { BuildSquare(b, look); });
        views.Add<CityParade>(PartOfLocation(look.Id, "parade"), [&look](Build& b) { BuildParade(b, look); });
        for (size_t i = 0; i < size_t(StreetView::tilesCount); ++i)
            views.Add<GroundTileView>(PartOfLocation(look.Id, fmt::format("meta_{}", i + 1)),
                [&look, i](Build& b) { BuildTile(b, look, i); });
    }
}

}
