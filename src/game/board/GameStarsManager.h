#pragma once

#include "base/Event.h"
#include "framework/Manager.h"

namespace Game {

class GamePlayManager;

// Counts the stars that the city has brought since the player went there. They wait in the HUD until the
// board is seen again.
class GameStarsManager : public Manager {
public:
    Event<int32_t> HUD_STARS_CHANGED;

    int32_t GetHudStars() const { return _hudStars; }
    void ClearHudStars() { SetHudStars(0); }

protected:
    void Initialize() override;

private:
    void SetHudStars(int32_t count);

    int32_t _hudStars = 0;
    Inject<GamePlayManager> _play{this};
};

}
