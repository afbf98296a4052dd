#include "game/city/scene/StreetView.h"

#include "engine/motion/Tween.h"

namespace Game {

using namespace Paints;

void LotView::SetBuilt(bool isBuilt, bool animated)
{
    house->SetActive(isBuilt);
    site->SetActive(!isBuilt);
    if (isBuilt && animated) {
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
    b.Spot("tree", {0.4f, 0, -0.35f}, 0, [&] {
         Put(b, look.TreeAt(number).Kind, {});
     })->SetLocalScale(Vec3(0.7f));
}

void StreetView::SetProgress(float progress, bool animated)
{
    int32_t wanted = progress >= 1 ? lots.Count() : int32_t(progress * float(lots.Count()));
    for (const Ref<LotView>& lot : lots) {
        bool isBuilt = wanted-- > 0;
        if (isBuilt != lot->IsBuilt())
            lot->SetBuilt(isBuilt, animated);
    }
}

}
