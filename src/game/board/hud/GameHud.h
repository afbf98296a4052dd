#pragma once

#include "base/Enum.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Indicators.h"

namespace Game {

class ModuleManager;

ENUM(HudMode, (Game), (Meta)); // over the board, over the city

// One picture for each shield that the player may hold, dim where he has none.
class HudShieldsView : public Component {
public:
    TEMPLATE(Image, shield);

    int32_t Count() const { return _count; }
    int32_t Capacity() const { return _capacity; }
    void SetShields(int32_t count, int32_t capacity);
    void AddShield(int32_t count); // as many as there is room for

private:
    std::vector<Ref<Image>> _shields;
    int32_t _count = 0, _capacity = 0;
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
    // Draws it over the windows, where it may be kept from taking touches.
    void SetOverWindows(bool isOver, bool isClickable);
};

void AddGameHud(ModuleManager& modules);

}
