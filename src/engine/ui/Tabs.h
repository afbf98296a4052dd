#pragma once

#include "engine/ui/Indicators.h"
#include "engine/ui/Toggle.h"

namespace Engine {

// Toggles of which one is on.
class Tabs : public Component {
public:
    Event<int32_t> CHOSEN; // when the player has chosen another one
    SLOTS(Toggle, toggles);
    SLOTS(Badge, badges); // one on each, hidden at first

    int32_t Chosen() const { return _chosen; }
    void Choose(int32_t tab); // tells nobody; one that isn't there changes nothing

    void OnCreate() override;
    void OnEnable() override { Choose(_chosen); }

private:
    int32_t _chosen = 0;
};

}
