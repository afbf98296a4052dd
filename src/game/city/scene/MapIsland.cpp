/*
 * Builds the map's islands and animates what happens on them. Put loads an island and PutPoints
 * lays its districts along a winding road, so points is filled before Make returns. The owner then
 * calls Show on each point to give it a state, and the animations of flags, safes and the car
 * start from what those calls left. Districts are children of the island and carry a scale of
 * their own, so distances on the island are divided by that scale before they are used inside a
 * district.
 */
#include "game/city/scene/MapIsland.h"

#include "base/Format.h"
#include "base/Numbers.h"
#include "base/Rotation.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "game/places/GameCityVisualManager.h"
#include "game/places/Locations.h"

namespace Game {

using namespace Paints;

// How far the districts lie from the island's middle, in turns from the lower edge upwards. Settings choose
// one of these layouts by its number, from 1. Any other number means the first.
static const std::vector<float> layouts[] = {{1.53f}, {0.9f}, {1.53f, 0.7f}};

// The road winds through these parts of that distance, again and again: to the left below 0. They are chosen
// in the same way.
static const std::vector<float> courses[] = {
    {-1, 1}, {1, -1}, {-1, 0.35f, 1, -0.35f}, {1, -0.35f, -1, 0.35f}, {-1, -0.35f, 1, 0.35f}};

// Returns a reference into the static table. With three layouts, 3 gives the last one, while 0, -2
// and 4 give the first.
template <size_t count> static const auto& Choose(const std::vector<float> (&table)[count], int32_t number)
{
    return table[number < 1 || size_t(number) > count ? 0 : number - 1];
}

// --- A district

// Returns where three houses stand beside a district's plate, on the side with more room and as near to `x`
// as they can.
static float PlaceBeside(float plateX, float x)
{
    // The limits can't cross: for a plate right of the middle the upper one is above -2.05 and the
    // lower one is -2.1. With a plate at 0.9 and x at -0.9, the range is -2.1 to -1.15, so the
    // houses move to -1.15.
    constexpr float coast = 3.1f, plate = 1.05f, halfTown = 1;
    return plateX > 0 ? std::clamp(x, halfTown - coast, plateX - plate - halfTown)
                      : std::clamp(x, plateX + plate + halfTown, coast - halfTown);
}

// Places what surrounds the district. A few districts are large, many are small. All of them together fill
// the island.
void MapPointView::PutAround(int32_t index, int32_t count, float x, std::optional<float> nextX)
{
    float side = x < 0 ? -1.f : 1.f;
    // The scale must be set before this call, because it is read here to turn island distances
    // into local ones. PutPoints keeps to that order.
    float size = GetTransform()->LocalScale().x, hillSize = std::min(6.5f / float(count), 1.2f);
    // Show reads this later, so PutAround has to run before it.
    _keepsHill = count < 5;
    bool isDense = count > 5; // then the houses stand beside the next district, and not before its number
    // This is an offset from the district in island units. The last district has no next one to
    // avoid, so even on a dense island its houses stay close to its middle.
    float townX = isDense && nextX ? PlaceBeside(*nextX, x) - x : 0.25f * side * size;
    town->GetTransform()->SetLocalPosition({townX / size, 0, 1.12f});
    // Many districts make the houses lower but not narrower: ten give a height of 0.66. The other
    // factor undoes part of the district's scale, so that a town never grows beyond 1.2 on the
    // island.
    float lower = std::min(6.6f / float(count), 1.f);
    town->GetTransform()->SetLocalScale(std::min(1.2f / size, 1.f) * Vec3(1, lower, 1));
    for (int32_t i = 0; i < houses.Count(); ++i) { // neighbours have different ones
        // Each district starts three houses further and wraps around. With seven houses, district
        // 0 shows 0, 1 and 2, district 1 shows 4, 5 and 6, and district 2 shows 1, 2 and 3. Their
        // places 0, 1 and 2 become left, middle and right.
        int32_t place = (i + 3 * index) % houses.Count();
        SetActive(houses[i], place < 3);
        houses[i]->SetLocalPosition(
            {(isDense ? 0.66f : 0.84f) * float(place - 1), 0, place == 1 ? 0.12f : 0});
    }
    // The lowest step of the hill has a radius of 0.95, so its outer side ends 3.3 from the
    // island's middle whatever its size. Subtracting x and dividing by the scale puts it opposite
    // the district: with five districts, 2.16 from the middle.
    float edge = 3.3f - 0.95f * hillSize;
    hill->GetTransform()->SetLocalPosition({-(side * edge + x) / size, 0, 0.1f});
    hill->GetTransform()->SetLocalScale(Vec3(hillSize / size));
    // For a district at least 1.2 from the middle this lands on the middle line. One closer to it
    // still gets the full 1.2 of distance, so the trees don't stand on its plate.
    grove->GetTransform()->SetLocalPosition({-side * std::max(std::abs(x), 1.2f) / size, 0, -0.6f});
}

// Sets colours and visibility and leaves positions and scales alone, so it can be called again
// when the state changes.
void MapPointView::Show(int32_t index, MapPointState state)
{
    constexpr Color steel = Color::Hex(0x8fa3b8), rust = Color::Hex(0xa75c22);
    bool isCompleted = state == MapPointState::Completed, isNew = state == MapPointState::New;
    rim->color = isNew ? Color::Hex(0xbfd3ae) : sides[size_t(index) % std::size(sides)];
    plate->color = isNew ? Color::Hex(0xe4ecd6) : cream;
    number->SetText(Format("{0}", index + 1));
    number->SetColor(isNew ? Color::Hex(0x99ad90) : ink);
    town->SetActive(isCompleted);
    hill->SetActive(isNew || _keepsHill);
    grove->SetActive(isNew);
    SetActive(flag, isCompleted);
    SetActive(safe, !isCompleted);
    // The shine is part of the safe, which a completed district hides, so in the end it is seen
    // only on the current one.
    SetActive(shine, !isNew);
    metal->color = isNew ? steel : amber;
    front->color = Mix(metal->color, Colors::white, 0.42f);
    for (const Ref<Shape>& part : hole)
        part->color = isNew ? ink : rust;
    for (const Ref<Shape>& dot : dots)
        dot->color = isCompleted ? sides[0] : Colors::white;
}

// Stretches the plane to the distance, centres it between both ends and turns it along the way.
// Both ends must be in the space of the road's parent, and they must differ, or there is no
// direction to look in.
static void LayRoad(Shape& road, const Vec3& from, const Vec3& to)
{
    road.size.z = distance(from, to);
    road.GetTransform()->SetLocalPosition(Mix(from, to, 0.5f) + Vec3(0, 0.01f, 0));
    road.GetTransform()->SetLocalRotation(Rotation::Look(to - from));
}

// The road and its dots belong to the district where they begin. Both districts need their final
// position and this one its scale. The last district never gets this call, so its road stays
// hidden and its dots lie under its rim.
void MapPointView::LeadTo(const MapPointView& next)
{
    Vec3 way = next.GetTransform()->LocalPosition() - GetTransform()->LocalPosition();
    // The road inherits this district's scale. At a scale of 1.4, a distance of 2.8 on the island
    // is 2 in here.
    way /= GetTransform()->LocalScale();
    LayRoad(*road, {}, way);
    // The dots lie at 0.38, 0.5 and 0.62 of the way, a little above the road so that it doesn't
    // cover them.
    for (size_t i = 0; i < size_t(dots.Count()); ++i)
        dots[i]->GetTransform()->SetLocalPosition(way * (0.38f + 0.12f * float(i)) + Vec3(0, 0.02f, 0));
    SetActive(road, true);
}

Tween MapPointView::PutUp(float delay)
{
    // Show must have run before, since it decides which of the two is active.
    Ref<Transform> thing = flag->Object()->IsActive() ? flag : safe;
    Vec3 size = thing->LocalScale();
    // The thing vanishes at once and not after the delay. Its present scale is the goal, so a
    // second call during the animation would take a half-grown size for the full one.
    thing->SetLocalScale({});
    return Tween::Scale(thing, size, 0.25f).With(Ease::OutBack).After(delay);
}

Task<> MapPointView::OpenSafe()
{
    // Nobody waits for this shake. It runs while the door opens and ends 0.1 seconds earlier.
    Tween::PunchScale(safe, Vec3(0.15f), 0.4f, 4);
    co_await Tween::Rotate(door, {0, -110, 0}, 0.5f).With(Ease::OutBack);
}

Task<> MapPointView::PlantFlag(int32_t index)
{
    co_await Tween::Scale(safe, 0, 0.2f).With(Ease::InBack);
    // This swaps the safe for the flag and the town, so it has to come after the safe has shrunk
    // and before the new things grow.
    Show(index, MapPointState::Completed);
    for (const Ref<Transform>& thing : {Ref<Transform>(flag), town->GetTransform()}) {
        Vec3 size = thing->LocalScale();
        // Only the height starts at 0, so both rise from the ground. The remembered size brings
        // back the scale that PutAround chose for the town.
        thing->SetLocalScale(size * Vec3(1, 0, 1));
        Tween::Scale(thing, size, 0.5f).With(Ease::OutBack);
    }
    // Returns while the flag and the town still have 0.2 seconds to grow.
    co_await Seconds(0.3);
}

// --- The island

Ref<MapIslandView> MapIslandView::Make(const CityInfo& location)
{
    constexpr Vec3 belowTheBoard(0, -100, 0);
    return Put(location, nullptr, belowTheBoard);
}

Ref<MapIslandView> MapIslandView::Put(
    const CityInfo& location, const Ref<SceneObject>& parent, const Vec3& place)
{
    std::string name = PartOfLocation(location.LocationId, "map");
    auto island = Assets::Load<ViewTemplate>(name)->Instantiate<MapIslandView>(parent, place);
    island->_location = location.LocationId;
    island->PutPoints(location);
    return island;
}

void MapIslandView::ComeNear()
{
    constexpr float farLens = 2500, lens = 3640; // how large a unit is at a distance of 1, on the canvas
    // Animates the lens and not the angle. With a canvas 1280 high, the field of view goes from
    // about 28.7 to 19.9 degrees. The height is read at every step, so a resized window is
    // followed, and the easing shortly goes beyond the goal before it settles.
    Tween::Change<float>(eye, farLens, lens, 0.5f, [this](float now) {
        eye->fieldOfView = glm::degrees(2 * std::atan(Canvas::SizeOnScreen().y / 2 / now));
    }).With(Ease::OutBack);
}

// Puts the locations two in a row, from the lower edge upwards.
Task<> MapIslandView::ShowWorld(std::vector<CityInfo> world)
{
    constexpr Vec3 right(9.2f, 0, 0), further(0, 0, 19);
    auto placeOf = [&](size_t i) { return float(i % 2) * right + float(i / 2) * further; };
    // The list should contain this location, because all places are measured from its own. It must
    // not be empty either, as the last entry is used below.
    auto own = size_t(std::ranges::find(world, _location, &CityInfo::LocationId) - world.begin());
    for (size_t i = 0; i < world.size(); ++i) {
        if (i == own)
            continue;
        // The others become children of this island, so their places are relative to it, and they
        // disappear together with it.
        Ref<MapIslandView> other = Put(world[i], Object(), placeOf(i) - placeOf(own));
        // The picture is taken by this island's camera alone, and there is one car in the world.
        SetActive(other->eye, false);
        SetActive(other->car, false);
        for (size_t point = 0; point < other->points.size(); ++point)
            other->points[point]->Show(int32_t(point), MapPointState::Completed);
    }

    // With four locations and this one first, the middle is at 4.6 and 9.5. There are two rows, so
    // the eye goes from (0, 20, -20) to 2.44 times that, moved by the middle: (4.6, 48.8, -39.3).
    // As the present position is multiplied, a second call would fly further still.
    Vec3 middle = (placeOf(0) + placeOf(world.size() - 1)) / 2.f - placeOf(own);
    float rows = float((world.size() + 1) / 2);
    co_await Tween::MoveLocal(
        eye->GetTransform(), middle + eye->GetTransform()->LocalPosition() * (1.22f * rows), 1.6f)
        .With(Ease::InOutSine);
}

// Puts the districts from the lower edge upwards.
void MapIslandView::PutPoints(const CityInfo& location)
{
    constexpr float depth = 12.8f; // so that nobody on the way to the last one is hidden by the title
    std::string name = PartOfLocation(location.LocationId, "map_point");
    const auto& layout = Choose(layouts, location.MapType);
    const auto& course = Choose(courses, location.MapRoadType);
    auto count = float(location.DistrictsCount);
    // Five districts get the largest size of 1.4, seven about 1.13, and from nine on they stay at
    // 0.95.
    float size = std::clamp(7.9f / count, 0.95f, 1.4f);
    // Layout and course repeat independently. Layout 3 with course 3 gives -1.53, 0.245, 1.53 and
    // -0.245, and then starts again.
    auto placeOf = [&](int32_t i) {
        return layout[size_t(i) % layout.size()] * course[size_t(i) % course.size()];
    };
    for (int32_t i = 0; i < location.DistrictsCount; ++i) {
        float x = placeOf(i);
        // Divides the depth evenly and centres it around 0. Five districts lie between about -5.3
        // and 4.9.
        float way = (float(i) + 0.43f) / count - 0.5f;
        auto point =
            Assets::Load<ViewTemplate>(name)->Instantiate<MapPointView>(Object(), Vec3(x, 0, way * depth));
        // Has to come before PutAround and LeadTo, which both read the scale.
        point->GetTransform()->SetLocalScale(Vec3(size));
        bool isLast = i + 1 == location.DistrictsCount;
        point->PutAround(
            i, location.DistrictsCount, x, isLast ? std::nullopt : std::optional(placeOf(i + 1)));
        if (!points.empty())
            points.back()->LeadTo(*point);
        points.push_back(point);
    }
    // From here on at least one district is needed.
    LayRoad(*entrance, Before(0), points[0]->GetTransform()->LocalPosition());
    // The plants are built for a first district on the left, with the road coming from the right
    // between them. For one on the right they are mirrored.
    if (points[0]->GetTransform()->LocalPosition().x > 0) { // the first district lies where these are
        for (const Ref<Transform>& thing : front)
            thing->SetLocalPosition(Axis::X, -thing->LocalPosition().x);
    }
}

// Returns where the road to this point begins.
Vec3 MapIslandView::Before(size_t point) const
{
    // The road starts at the shore on the other side of the middle: for a first district at -1.53,
    // at about 1.38.
    constexpr float shore = -8.2f;
    return point > 0 ? points[point - 1]->GetTransform()->LocalPosition()
                     : Vec3(points[0]->GetTransform()->LocalPosition().x * -0.9f, 0, shore);
}

Vec3 MapIslandView::PlaceBefore(size_t point) const
{
    return Mix(Before(point), points[point]->GetTransform()->LocalPosition(), 0.45f) + Vec3(0, 0.15f, 0);
}

// Puts the car at once, without driving, a little less than halfway to the point and facing it.
// Nine districts make it half as large.
void MapIslandView::PlaceCar(size_t point)
{
    Vec3 place = PlaceBefore(point);
    car->SetLocalPosition(place);
    float size = std::min(4.5f / float(points.size()), 1.f); // a larger one would hide the number
    car->SetLocalScale(Vec3(size));
    car->SetLocalRotation(Rotation::Look(points[point]->GetTransform()->LocalPosition() - place));
}

// Drives over the district itself and stops where PlaceCar would put the car for the next one.
// There must be a next point, so this can't be called for the last.
Task<> MapIslandView::DriveOn(size_t point)
{
    for (const Vec3& place :
        {points[point]->GetTransform()->LocalPosition() + Vec3(0, 0.15f, 0), PlaceBefore(point + 1)}) {
        // Turns before each part of the way, from wherever the car stands now.
        car->SetLocalRotation(Rotation::Look(place - car->LocalPosition()));
        co_await Tween::MoveLocal(car, place, 0.6f).With(Ease::InOutSine);
    }
}

// --- How it looks

static void PutLarge(Build& b, const LocationLook::Thing& thing, const Vec3& place, const Vec3& size,
    const char* name = "thing", float degrees = 0)
{
    // The scale goes to an outer spot, so the caller can stretch the model without touching what
    // Put makes.
    b.Spot(name, place, degrees, [&] { Put(b, thing.Kind, {}, 0, thing.Paint); })->SetLocalScale(size);
}

static void BuildSafe(Build& b)
{
    constexpr Color dark = Color::Hex(0x6b4a2b);
    b.Spot("safe", {0, 0.12f, 0.3f}, 0, [&] {
         b.Shape("metal", SolidKind::Block, {0, 0.36f, 0}, {0.7f, 0.72f, 0.5f}, amber);
         b.Shape("inside", SolidKind::Box, {0, 0.33f, -0.252f}, {0.54f, 0.52f, 0}, dark);
         // The spot lies at the left edge of the door and its parts are shifted right by 0.27,
         // half the width. So OpenSafe, which turns the spot, swings the door on its edge and not
         // around its middle.
         b.Spot("door", {-0.27f, 0.33f, -0.27f}, 0, [&] {
             b.Shape("front", SolidKind::Box, {0.27f, 0, 0}, {0.54f, 0.52f, 0.03f}, amber);
             b.Shape("hole", SolidKind::Cylinder, {0.27f, 0.05f, -0.018f}, {0.18f, 0, 0.18f}, dark)
                 ->GetTransform()
                 ->SetLocalEulerAngles({90, 0, 0});
             b.Shape("hole", SolidKind::Box, {0.27f, -0.07f, -0.018f}, {0.08f, 0.16f, 0}, dark);
         });
         b.Label("shine", {0.4f, 0.82f, -0.3f}, 0.42f, "✨");
     })->SetLocalScale(Vec3(1.1f));
}

static void BuildPoint(Build& b, const LocationLook& look)
{
    constexpr float houseSize = 1.12f, highest = 1.2f; // higher ones would hide the number behind them
    b.Shape("road", SolidKind::Plane, {}, {0.55f, 1, 1}, look.Road).Hidden();
    b.Repeat(3, [&] { b.Shape("dots", SolidKind::Disc, {}, {0.16f, 1, 0.16f}, Colors::white); });
    b.Shape("rim", SolidKind::Cylinder, {0, 0.06f, 0}, {1.7f, 0.1f, 1.7f}, amber);
    b.Shape("plate", SolidKind::Disc, {0, 0.13f, 0}, {1.5f, 1, 1.5f}, cream);
    auto number = b.Label("number", {0, 0.15f, -0.42f}, 0.5f);
    number->GetTransform()->SetLocalEulerAngles({90, 0, 0});
    number->SetColor(ink);
    number->EditFormat().font = &Font::Title();
    b.Spot("flag", {-0.1f, 0.12f, 0.3f}, 0, [&] {
        b.Shape("pole", SolidKind::Cylinder, {0, 0.45f, 0}, {0.06f, 0.9f, 0.06f}, cream);
        b.Shape("cloth", SolidKind::Box, {0.28f, 0.76f, 0}, {0.5f, 0.26f, 0.03f}, coral);
    });
    BuildSafe(b);
    b.Spot("town", {}, 0, [&] {
        for (const LocationLook::Thing& house : look.Houses) {
            // Compares addresses, so it finds the hill only if the entry refers to the shared
            // model and not to a copy.
            if (&house.Kind != &Models::hill)
                b.Spot("houses", {}, 0, [&] { Put(b, house.Kind, {}, 0, house.Paint); })
                    ->SetLocalScale(
                        {houseSize, std::min(houseSize, highest / house.Kind.Height()), houseSize});
        }
    });
    b.Spot("hill", {}, 0, [&] {
        b.Shape("step", SolidKind::Cylinder, {0, 0.15f, 0}, {1.9f, 0.3f, 1.9f}, Mix(look.Grass, leaf, 0.33f));
        b.Shape(
            "step", SolidKind::Cylinder, {0, 0.43f, 0}, {1.35f, 0.26f, 1.35f}, Mix(look.Grass, leaf, 0.1f));
        b.Shape("step", SolidKind::Cylinder, {0, 0.67f, 0}, {0.78f, 0.22f, 0.78f}, look.Lawn);
        PutLarge(b, look.TreeAt(0), {0, 0.78f, 0}, Vec3(1.2f));
    });
    b.Spot("grove", {}, 0, [&] {
        PutLarge(b, look.TreeAt(2), {-0.15f, 0, 0.15f}, Vec3(1.1f));
        PutLarge(b, look.TreeAt(3), {0.1f, 0, 0}, Vec3(1.1f));
    });
}

static void BuildIsland(Build& b, const LocationLook& look)
{
    // ShowWorld multiplies this position to fly away, so a change here also changes how far the
    // eye goes.
    b.Camera("eye", {0, 20, -20}, {46.45f, 0, 0})->background = Theme::sea;
    b.Shape("foam", SolidKind::Block, {0, -0.5f, -0.1f}, {7.5f, 0, 17.4f}, foam);
    b.Shape("shore", SolidKind::Block, {0, -0.3f, -0.1f}, {6.9f, 0.3f, 16.6f}, look.Shore);
    b.Shape("land", SolidKind::Block, {0, -0.08f, 0}, {6.4f, 0.14f, 16}, look.Grass);
    PutLarge(b, look.TreeAt(0), {-2.8f, 0, -7.1f}, Vec3(1.3f), "front");
    PutLarge(b, look.TreeAt(1), {-0.6f, 0, -7.4f}, Vec3(1.3f), "front");
    PutLarge(b, look.TreeAt(2), {2.6f, 0, -6.7f}, Vec3(1.3f), "front");
    PutLarge(b, {Models::bush}, {1.45f, 0, -7.3f}, Vec3(1.3f), "front");
    PutLarge(b, {Models::boat, amber}, {-4, -0.5f, 1.8f}, Vec3(1.5f), "boat", 20);
    PutLarge(b, {Models::boat, azure}, {4.4f, -0.5f, 4.2f}, Vec3(1.5f), "boat", -20);
    for (const Vec3& place : {Vec3(-4.4f, -0.5f, 4.7f), {4.2f, -0.5f, -1}, {-4.3f, -0.5f, -2.6f}})
        PutLarge(b, {Models::wave}, place, Vec3(1.15f));
    b.Shape("entrance", SolidKind::Plane, {}, {0.7f, 1, 1}, look.Road);
    // PlaceCar sets the scale of the outer spot. The 2.6 inside is kept apart so that it isn't
    // overwritten.
    b.Spot("car", {}, 0, [&] { PutLarge(b, {Models::car, coral}, {}, Vec3(2.6f)); });
}

void AddMapIsland(Views& views)
{
    // Put and PutPoints load these two parts by the same names, so a renamed part has to change
    // there too.
    for (const LocationLook& look : LocationLook::All()) {
        views.Add<MapIslandView>(PartOfLocation(look.Id, "map"), [&look](Build& b) { BuildIsland(b, look); });
        views.Add<MapPointView>(
            PartOfLocation(look.Id, "map_point"), [&look](Build& b) { BuildPoint(b, look); });
    }
}

}
