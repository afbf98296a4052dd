#include "game/city/scene/CityScene.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "game/city/GameCityVisualManager.h"

namespace Game {

using namespace Paints;

constexpr Color coats[] = {coral, amber, grape, azure, leaf};

Ref<CityScene> CityScene::Make(const CityInfo& city, std::string_view part)
{
    constexpr Vec3 beyondTheBoard(0, 0, 45);
    return Assets::Load<ViewTemplate>(PartOfLocation(city.LocationId, part))
        ->Instantiate<CityScene>(nullptr, beyondTheBoard);
}

// Whoever was hit is still there, but dazed.
void CityScene::Show(const std::vector<CityItemInfo>& items, const List<String>& heroes)
{
    float progress = 0;
    for (const Ref<AnimalView>& animal : animals)
        SetActive(animal, false);
    for (const CityItemInfo& item : items) {
        progress += float(item.Level) / float(std::max(item.MaxLevel, 1)) / float(items.size());
        if (item.Index >= animals.Count() || item.Index >= heroes.Count())
            continue;
        AnimalView& animal = *animals[size_t(item.Index)];
        SetActive(&animal, item.Level > 0 || item.NeedToFix);
        animal.SetFace(heroes[size_t(item.Index)]);
        animal.SetDazed(item.NeedToFix);
    }
    street->SetProgress(progress, false);
}

// --- How it looks

// The sky is a slope, since light only falls on what looks upwards.
static void BuildGround(Build& b, const LocationLook& look, const SceneEye::Pose& eye)
{
    b.Spot("eye", {}, 0)
        .With<Camera>([](Camera& camera) { camera.background = Theme::sea; })
        .With<SceneEye>([&](SceneEye& part) { part.Look(eye); });
    b.Shape("sky", SolidKind::Plane, {0, 30, 135}, {400, 1, 162}, look.Sky)
        ->GetTransform()
        ->SetLocalEulerAngles({-21.7f, 0, 0});
    b.Shape("shore", SolidKind::Block, {0, -0.05f, 5}, {40, 0, 24}, look.Shore);
    b.Shape("grass", SolidKind::Block, {0, -0.02f, 4.5f}, {39, 0, 23.4f}, look.Grass);
}

// Nobody hides anybody else, and the tall houses stand behind the others.
static void BuildSquare(Build& b, const LocationLook& look)
{
    constexpr Vec3 places[] = {{-1, 0, 0.95f}, {0, 0, 1.9f}, {1, 0, 0.95f}, {-0.42f, 0, 0}, {0.42f, 0, 0}};
    constexpr Vec3 lots[] = {{-2, 0, 3.3f}, {-0.7f, 0, 3.5f}, {0.7f, 0, 3.5f}, {2, 0, 3.3f}, {-1.4f, 0, 4.9f},
        {0, 0, 5}, {1.4f, 0, 4.9f}, {-2.9f, 0, 4.6f}, {2.9f, 0, 4.6f}};
    BuildGround(b, look, {.place = {0, 2.3f, -4.1f}, .aim = {0, 0, 0}, .height = 600, .lens = 2060});
    b.Shape("square", SolidKind::Block, {0, 0, -1}, {3.6f, 0, 7}, look.Road);
    b.Spot("street", {}, 0, [&] {
        for (size_t i = 0; i < std::size(lots); ++i)
            b.Spot("lots", lots[i], 0, [&] { LotView::Build(b, look, i); })->SetLocalScale(Vec3(1.9f));
    });
    for (size_t i = 0; i < std::size(places); ++i)
        b.Spot("animals", places[i], 0, [&] { AnimalView::Build(b, coats[i]); });
}

void AddCityScenes(Views& views)
{
    for (const LocationLook& look : LocationLook::All()) {
        views.Add<CityScene>(
            PartOfLocation(look.Id, "attack_scene"), [&look](Build& b) { BuildSquare(b, look); });
    }
}

}
