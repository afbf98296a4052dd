/*
 * Adds one HUD star for each star level change that comes outside of throws.
 */
#include "game/board/GameStarsManager.h"

#include "game/board/GamePlayManager.h"
#include "shared/board/Stars.h"

namespace Game {

void GameStarsManager::Initialize()
{
    Manager::Initialize();
    _play->ON_EXTERNAL_OUTPUT.Add(this, [this](const Board::Output& output) {
        if (output.As<Board::StarLevelChangedOutput>())
            SetHudStars(_hudStars + 1);
    });
}

void GameStarsManager::SetHudStars(int32_t count)
{
    // Set before the event, so that listeners calling GetHudStars get the new count.
    _hudStars = count;
    HUD_STARS_CHANGED.Invoke(count);
}

}
