#pragma once

#include "base/Enum.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Indicators.h"

namespace Game {

class ModuleManager;

ENUM(HudMode, (Game), (Meta)); // over the board, over the city

// One picture for each shield that the player can hold, dim for a missing one.
class HudShieldsView : public Component {
public:
    TEMPLATE(Image, shield);

    void SetShields(int32_t count, int32_t capacity);

private:
    std::vector<Ref<Image>> _shields;
};

// The strip at the top. What the player wins flies to the icons of its counters.
class GameHudView : public Component {
public:
    SLOT(Button, experience);
    SLOT(ProgressBar, level);
    SLOT(HudShieldsView, shields);
    SLOT(Counter, stars); // in place of the shields while the city is shown
    SLOT(Counter, money);
    SLOT(Button, addMoney);
    SLOT(Button, menu);
    SLOT(Badge, news);

    Tween SwitchHudMode(HudMode mode);
    // Draws the HUD over the windows, where `isClickable` says whether it takes touches.
    void SetOverWindows(bool isOver, bool isClickable);
};

void AddGameHud(ModuleManager& modules);

}
