#include "game/city/City.h"

#include "engine/assets/Views.h"
#include "game/city/GameCityManager.h"
#include "game/city/GameCityVisualManager.h"
#include "game/city/scene/CityScene.h"

namespace Game {

void InstallCity(IContext& game)
{
    AddCityScenes(Views::Get());
    game.Install<GameCityVisualManager>();
    game.Install<GameCityManager>();
}

}
