#pragma once

#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "game/city/GameCityManager.h"
#include "game/city/scene/SceneEye.h"
#include "game/city/scene/StreetView.h"
#include "game/places/AnimalView.h"
#include "game/places/GameCityVisualManager.h"
#include "ui/windows/ModuleContainer.h"

namespace Game {

// A city with its heroes, each in the place of the item that belongs to it. It has a camera of its own; when
// the scene is destroyed, the screen shows again what was seen before:
//
//     Ref<CityScene> scene = CityScene::Make(_visuals->GetCityInfo(city), "attack_scene");
//     scene->Show(_city->GetCityItemsInfoList(), _visuals->GetHeroIds(city));
//     Vec3 place = PlaceOnCanvas(*scene->animals[index]->GetTransform());
class CityScene : public ModuleContainer {
public:
    SLOT(SceneEye, eye);
    SLOT(StreetView, street);
    SLOTS(AnimalView, animals, 5); // by the items' indexes

    template <std::derived_from<CityScene> Scene = CityScene>
    static Ref<Scene> Make(const CityInfo& city, std::string_view part)
    {
        constexpr Vec3 beyondTheBoard(0, 0, 26);
        return Assets::Load<ViewTemplate>(PartOfLocation(city.LocationId, part))
            ->Instantiate<Scene>(nullptr, beyondTheBoard);
    }

    // Heroes of damaged items are dazed or lie on the ground.
    void Show(const std::vector<CityItemInfo>& items, const List<String>& heroes);

    static float ProgressOf(const std::vector<CityItemInfo>& items); // damaged items don't count
};

void AddCityScenes(Views& views);

}
