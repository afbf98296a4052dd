/*
 * Binds the lobby's modules once and then announces it; Dispose() releases them and allows another
 * start.
 */
#include "game/board/hud/GameUIManager.h"

namespace Game {

void GameUIManager::InitGameUI()
{
    if (std::exchange(_isInitialized, true))
        return;
    _lobby->Bind(*_modules);
    ON_INIT.Invoke();
}

void GameUIManager::Dispose()
{
    if (std::exchange(_isInitialized, false) && _lobby)
        _lobby->Release();
}

}
