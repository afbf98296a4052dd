/*
 * Lays a row of ground tiles, shows as many houses as the progress calls for and lets the row run
 * past the eye. Lay fills the lists of lots and moving parts that SetProgress and OnUpdate work
 * on, so it comes first, and it needs both ends of the street to be set by then. Each lot tells by
 * its house alone whether it is built.
 */
#include "game/city/scene/StreetView.h"

#include "base/Numbers.h"
#include "base/Time.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "engine/platform/Screen.h"
#include "game/places/GameCityVisualManager.h"

namespace Game {

using namespace Paints;

void LotView::SetBuilt(bool isBuilt, bool animated)
{
    house->SetActive(isBuilt);
    site->SetActive(!isBuilt);
    if (isBuilt && animated) {
        // Grows from flat ground; a change without animation leaves the scale alone.
        house->GetTransform()->SetLocalScale({1, 0, 1});
        Tween::Scale(house, 1, 0.6f).With(Ease::OutBack);
    }
}

void LotView::Build(Engine::Build& b, const LocationLook& look, size_t number)
{
    const auto& house = look.HouseAt(number);
    b.Spot("house", {}, 0, [&] { Put(b, house.Kind, {}, 0, house.Paint); });
    b.Spot("site", {}, 0, [&] {
         b.Shape("floor", SolidKind::Box, {0, 0.02f, 0}, {0.6f, 0.04f, 0.6f}, look.Shore);
         for (float x : {-0.27f, 0.27f})
             b.Shape("post", SolidKind::Box, {x, 0.24f, -0.25f}, {0.05f, 0.4f, 0.05f}, wood);
         for (float y : {0.16f, 0.36f})
             b.Shape("plank", SolidKind::Box, {0, y, -0.3f}, {0.66f, 0.06f, 0.03f}, amber);
     }).Hidden();
    b.Spot("tree", {0.46f, 0, -0.26f}, 0, [&] {
         Put(b, look.TreeAt(number).Kind, {});
     })->SetLocalScale(Vec3(0.7f));
}

// Lays the tiles of the street. A city with fewer kinds of tiles repeats them.
void StreetView::Lay(const CityInfo& city)
{
    int32_t kinds = city.MetaPartsCount > 0 ? std::min(city.MetaPartsCount, tilesCount) : tilesCount;
    int32_t count = tilesCount;
    if (Screen::IsWide()) { // it shows houses until they are beside the eye
        constexpr int32_t nearer = 2;
        // Two more tiles lengthen the stretch by two eighths, which keeps the spacing. From -4 to
        // 28 eight tiles stand 4 apart; from -12 to 28 ten do.
        nearEnd -= (farEnd - nearEnd) * nearer / tilesCount;
        count += nearer;
    }
    for (int32_t i = 0; i < count; ++i) {
        std::string name = PartOfLocation(city.LocationId, fmt::format("meta_{}", i % kinds + 1));
        auto tile = Assets::Load<ViewTemplate>(name)->Instantiate<GroundTileView>(Object(), Vec3());
        for (const Ref<Transform>& thing : tile->moving) {
            thing->SetLocalPosition(Axis::Z, Mix(nearEnd, farEnd, float(i) / float(count)));
            moving.Add(thing);
        }
        for (const Ref<LotView>& lot : tile->lots)
            lots.Add(lot);
    }
}

// Builds up the houses that belong to this progress, first those that the player sees best.
void StreetView::SetProgress(float progress, bool animated)
{
    auto wanted = int32_t(std::round(progress * float(lots.Count())));
    std::vector<Ref<LotView>> order(lots.begin(), lots.end());
    // Standing houses come first, so that they stay when the progress grows; among equals the one
    // nearest to a local depth of 4 wins. With 16 lots and a progress of 0.4, the first 6 in this
    // order are built.
    std::ranges::stable_sort(order, {}, [this](const Ref<LotView>& lot) {
        constexpr float inView = 4;
        float distance = GetTransform()->ToLocal(lot->GetTransform()->Position()).z;
        return std::pair(!lot->IsBuilt(), std::abs(distance - inView));
    });
    for (const Ref<LotView>& lot : order) {
        bool isBuilt = wanted-- > 0;
        if (isBuilt != lot->IsBuilt())
            lot->SetBuilt(isBuilt, animated);
    }
}

void StreetView::OnUpdate()
{
    for (const Ref<Transform>& thing : moving) {
        float z = thing->LocalPosition().z - speed * Time::Delta();
        // Adding the whole length instead of setting farEnd keeps the overshoot, and with it the
        // gaps between the parts.
        thing->SetLocalPosition(Axis::Z, z < nearEnd ? z + farEnd - nearEnd : z);
        thing->SetLocalScale(Vec3(Clamp01(farEnd - z)));
    }
}

}
