#pragma once

#include "base/Waits.h"
#include "framework/actions/Flow.h"
#include "game/items/GameBoosterManager.h"

namespace Game {

// Runs for as long as a booster changes the bets. Nothing else happens in it: the dice manager knows the
// bets.
class BoosterMultiplierAction : public Flow {
    Routine Run() override
    {
        co_await Until([this] { return !_boosters->GetActive<DiceMultiplierBooster>(); }, 1);
    }

    Inject<GameBoosterManager> _boosters{this};
};

}
