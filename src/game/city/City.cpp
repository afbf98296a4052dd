#include "game/city/City.h"

#include "game/city/GameCityManager.h"
#include "game/city/GameCityVisualManager.h"

namespace Game {

void InstallCity(IContext& game)
{
    game.Install<GameCityVisualManager>();
    game.Install<GameCityManager>();
}

}
