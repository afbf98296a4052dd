#pragma once

#include "game/city/GameCityManager.h"
#include "game/city/scene/AnimalView.h"
#include "game/city/scene/SceneEye.h"
#include "game/city/scene/StreetView.h"

namespace Engine {
class Views;
}

namespace Game {

struct CityInfo;

// A square of a city with those who live there, each in the place of what he has built. It is seen through an
// eye of its own, and destroying it brings back what was seen before:
//
//     Ref<CityScene> scene = CityScene::Make(_visuals->GetCityInfo(city), "attack_scene");
//     scene->Show(_city->GetCityItemsInfoList(city, state), _visuals->GetHeroIds(city));
//     Vec3 place = PlaceOnCanvas(*scene->animals[index]->GetTransform());
class CityScene : public Component {
public:
    SLOT(SceneEye, eye);
    SLOT(StreetView, street);
    SLOTS(AnimalView, animals, 5); // by the items' indexes

    static Ref<CityScene> Make(const CityInfo& city, std::string_view part);

    void Show(const std::vector<CityItemInfo>& items, const List<String>& heroes);
};

void AddCityScenes(Views& views);

}
