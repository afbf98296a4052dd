/*
 * Adds the city to the game's context: its managers first, then the game state for it, then its
 * scenes, and last the modules for its views and windows.
 */
#include "game/city/City.h"

#include "game/board/GameStateManager.h"
#include "game/city/CityWindow.h"
#include "game/city/GameCityManager.h"
#include "game/city/GameCityState.h"
#include "game/city/GameMetaStateManager.h"
#include "game/city/LocationBundles.h"
#include "game/city/MapOfDistrictsPopup.h"
#include "game/city/MapWindow.h"
#include "game/city/MetaStarsInfoWindow.h"
#include "game/city/Neighbours.h"
#include "game/city/NewCityWindow.h"
#include "game/city/scene/CityParade.h"

namespace Game {

void InstallCity(IContext& game)
{
    game.Install<GameCityManager>();
    game.Install<GameMetaStateManager>();
    game.Install<LocationBundles>();
    // HasCity is called when the condition is asked, not now. The lambda holds a reference to the
    // context, which must therefore outlive it.
    game.Get<GameStateManager>()->AddState<GameCityState>(
        GameState::City, [&game] { return game.Get<GameCityManager>()->HasCity(); });
    AddCityScenes(Views::Get());
    for (auto add : {AddCityParade, AddCityWindow, AddMapOfDistrictsPopup, AddMapWindow,
             AddMetaStarsInfoWindow, AddNeighbours, AddNewCityWindow})
        add(*game.Get<ModuleManager>());
}

}
