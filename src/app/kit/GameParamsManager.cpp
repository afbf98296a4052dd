/*
 * Takes the "game_params" configuration each time the kit reports a successful start, and ignores
 * failed ones.
 */
#include "app/kit/GameParamsManager.h"

#include "app/kit/ZandorraManager.h"

namespace Game {

void GameParamsManager::Initialize()
{
    Manager::Initialize();
    _zandorra->INITED.Add(this, [this](bool isReady) {
        if (isReady)
            _config = _zandorra->ReadConfig<GameParamsConfig>("game_params");
    });
}

}
