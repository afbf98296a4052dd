#include "game/city/City.h"

#include "game/city/CityWindow.h"
#include "game/city/GameCityManager.h"
#include "game/city/GameCityVisualManager.h"
#include "game/city/GameMetaStateManager.h"
#include "game/city/MapWindow.h"
#include "game/city/NewCityWindow.h"
#include "game/city/scene/CityParade.h"

namespace Game {

void InstallCity(IContext& game)
{
    game.Install<GameCityVisualManager>();
    game.Install<GameCityManager>();
    game.Install<GameMetaStateManager>();
    AddCityScenes(Views::Get());
    for (auto add : {AddCityParade, AddCityWindow, AddMapWindow, AddNewCityWindow})
        add(*game.Get<ModuleManager>());
}

}
