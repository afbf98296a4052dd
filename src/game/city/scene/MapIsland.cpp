#include "game/city/scene/MapIsland.h"

#include "base/Format.h"
#include "base/Numbers.h"
#include "base/Rotation.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "game/city/GameCityVisualManager.h"
#include "game/city/scene/Locations.h"

namespace Game {

using namespace Paints;

// --- A district

void MapPointView::Show(int32_t index, MapPointState state)
{
    bool isCompleted = state == MapPointState::Completed, isNew = state == MapPointState::New;
    const Color& color = sides[size_t(index) % std::size(sides)];
    rim->color = isNew ? Mix(color, Theme::grey, 0.8f) : color;
    plate->color = isNew ? Mix(cream, Theme::grey, 0.25f) : cream;
    number->SetText(Format("{0}", index + 1));
    number->SetAlpha(isNew ? 0.5f : 1);
    town->SetActive(isCompleted);
    wild->SetActive(!isCompleted);
    SetActive(flag, isCompleted);
    SetActive(safe, !isCompleted);
    for (const Ref<Shape>& part : metal)
        part->color = isNew ? Color::Hex(0x8d9ab8) : amber;
    for (const Ref<Shape>& dot : dots)
        dot->color = isCompleted ? sides[0] : Colors::white;
}

void MapPointView::LeadTo(const MapPointView& next)
{
    Vec3 way = next.GetTransform()->LocalPosition() - GetTransform()->LocalPosition();
    way /= GetTransform()->LocalScale();
    road->size.z = length(way);
    road->GetTransform()->SetLocalPosition(way / 2.f + Vec3(0, 0.01f, 0));
    road->GetTransform()->SetLocalRotation(Rotation::Look(way));
    for (size_t i = 0; i < size_t(dots.Count()); ++i)
        dots[i]->GetTransform()->SetLocalPosition(way * (0.38f + 0.12f * float(i)) + Vec3(0, 0.02f, 0));
    SetActive(road, true);
}

Task<> MapPointView::OpenSafe()
{
    Tween::PunchScale(safe, Vec3(0.15f), 0.4f, 4);
    co_await Tween::Rotate(door, {0, -110, 0}, 0.5f).With(Ease::OutBack);
}

Task<> MapPointView::PlantFlag(int32_t index)
{
    co_await Tween::Scale(safe, 0, 0.2f).With(Ease::InBack);
    Show(index, MapPointState::Completed);
    for (const Ref<Transform>& thing : {Ref<Transform>(flag), town->GetTransform()}) {
        Vec3 size = thing->LocalScale();
        thing->SetLocalScale(size * Vec3(1, 0, 1));
        Tween::Scale(thing, size, 0.5f).With(Ease::OutBack);
    }
    co_await Seconds(0.3);
}

// --- The island

Ref<MapIslandView> MapIslandView::Make(const CityInfo& location, const Ref<SceneObject>& parent)
{
    std::string name = PartOfLocation(location.LocationId, "map");
    auto island = Assets::Load<ViewTemplate>(name)->Instantiate<MapIslandView>(parent);
    island->PutPoints(location);
    return island;
}

// From the lower edge upwards, now left, now right.
void MapIslandView::PutPoints(const CityInfo& location)
{
    constexpr float depth = 10.4f, aside = 1.35f;
    std::string name = PartOfLocation(location.LocationId, "map_point");
    auto count = float(location.DistrictsCount);
    float size = std::clamp(6.8f / count, 0.95f, 1.5f), townSize = std::min(6 / count, 1.f);
    for (int32_t i = 0; i < location.DistrictsCount; ++i) {
        float side = (i + location.MapRoadType) % 2 ? -1.f : 1.f;
        float way = (float(i) + 0.5f) / count - 0.5f;
        auto point = Assets::Load<ViewTemplate>(name)->Instantiate<MapPointView>(
            Object(), Vec3(side * aside, 0, way * depth));
        point->GetTransform()->SetLocalScale(Vec3(size));
        for (const Ref<SceneObject>& across :
            {Ref<SceneObject>(point->town), Ref<SceneObject>(point->wild)}) {
            across->GetTransform()->SetLocalPosition(
                {-side * (aside + 2.85f - 0.75f * townSize) / size, 0, -0.05f});
            across->GetTransform()->SetLocalScale(Vec3(townSize / size));
        }
        if (!points.empty())
            points.back()->LeadTo(*point);
        points.push_back(point);
    }
}

// On the road that leads there.
Vec3 MapIslandView::PlaceBefore(size_t point) const
{
    Vec3 place = points[point]->GetTransform()->LocalPosition();
    Vec3 from = point > 0 ? points[point - 1]->GetTransform()->LocalPosition() : place * Vec3(-2, 1, 1);
    return Mix(from, place, 0.5f) + Vec3(0, 0.05f, 0);
}

void MapIslandView::PlaceCar(size_t point)
{
    Vec3 place = PlaceBefore(point);
    car->SetLocalPosition(place);
    car->SetLocalRotation(Rotation::Look(points[point]->GetTransform()->LocalPosition() - place));
}

Task<> MapIslandView::DriveOn(size_t point)
{
    for (const Vec3& place :
        {points[point]->GetTransform()->LocalPosition() + Vec3(0, 0.15f, 0), PlaceBefore(point + 1)}) {
        car->SetLocalRotation(Rotation::Look(place - car->LocalPosition()));
        co_await Tween::MoveLocal(car, place, 0.6f).With(Ease::InOutSine);
    }
}

// --- How it looks

static void BuildSafe(Build& b)
{
    constexpr Color dark = Color::Hex(0x6b4a2b);
    b.Spot("safe", {0.1f, 0.12f, 0.25f}, 0, [&] {
        b.Shape("metal", SolidKind::Block, {0, 0.36f, 0}, {0.7f, 0.72f, 0.5f}, amber);
        b.Shape("inside", SolidKind::Box, {0, 0.35f, -0.252f}, {0.54f, 0.52f, 0}, dark);
        b.Spot("door", {-0.27f, 0.35f, -0.27f}, 0, [&] {
            b.Shape("metal", SolidKind::Box, {0.27f, 0, 0}, {0.54f, 0.52f, 0.03f}, amber);
            b.Shape("hole", SolidKind::Box, {0.27f, 0, -0.018f}, {0.1f, 0.2f, 0}, dark);
        });
    });
}

static void BuildPoint(Build& b, const LocationLook& look)
{
    b.Shape("road", SolidKind::Plane, {}, {0.55f, 1, 1}, look.Road).Hidden();
    b.Repeat(3, [&] { b.Shape("dots", SolidKind::Disc, {}, {0.16f, 1, 0.16f}, Colors::white); });
    b.Shape("rim", SolidKind::Cylinder, {0, 0.06f, 0}, {1.7f, 0.1f, 1.7f}, amber);
    b.Shape("plate", SolidKind::Disc, {0, 0.115f, 0}, {1.5f, 1, 1.5f}, cream);
    auto number = b.Label("number", {0, 0.12f, -0.42f}, 0.42f);
    number->GetTransform()->SetLocalEulerAngles({90, 0, 0});
    number->SetColor(ink);
    number->EditFormat().font = &Font::Title();
    b.Spot("flag", {-0.1f, 0.12f, 0.3f}, 0, [&] {
        b.Shape("pole", SolidKind::Cylinder, {0, 0.45f, 0}, {0.06f, 0.9f, 0.06f}, cream);
        b.Shape("cloth", SolidKind::Box, {0.28f, 0.76f, 0}, {0.5f, 0.26f, 0.03f}, coral);
    });
    BuildSafe(b);
    b.Spot("town", {}, 0, [&] {
        for (size_t i = 0; i < 2; ++i)
            b.Spot("house", {0.72f * float(i) - 0.36f, 0, 0}, 0,
                [&] { Put(b, look.HouseAt(i).Kind, {}, 0, look.HouseAt(i).Paint); });
    });
    b.Spot("wild", {}, 0, [&] {
        Put(b, Models::hill, {0.2f, 0, 0.1f}, 0, look.Lawn);
        Put(b, look.TreeAt(0).Kind, {-0.7f, 0, 0});
    });
}

static void BuildIsland(Build& b, const LocationLook& look)
{
    b.Shape("foam", SolidKind::Block, {0, -0.5f, 0}, {7.2f, 0, 12.4f}, foam);
    b.Shape("shore", SolidKind::Block, {0, -0.3f, 0}, {6.6f, 0.3f, 11.8f}, look.Shore);
    b.Shape("land", SolidKind::Block, {0, -0.08f, 0}, {6.2f, 0.14f, 11.4f}, look.Grass);
    b.Spot("car", {}, 0, [&] {
        b.Spot("model", {}, 0, [&] { Put(b, Models::car, {}, 0, coral); })->SetLocalScale(Vec3(2.2f));
    });
}

void AddMapIsland(Views& views)
{
    for (const LocationLook& look : LocationLook::All()) {
        views.Add<MapIslandView>(PartOfLocation(look.Id, "map"), [&look](Build& b) { BuildIsland(b, look); });
        views.Add<MapPointView>(
            PartOfLocation(look.Id, "map_point"), [&look](Build& b) { BuildPoint(b, look); });
    }
}

}
