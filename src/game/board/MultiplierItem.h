#pragma once

#include "base/Waits.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Indicators.h"
#include "game/board/ThrowBet.h"

namespace Engine {
class Text;
class Views;
}

namespace Game {

// Shows the factor that multiplies an amount. Templates put it there:
//
//     b.Use<MultiplierItem>("multiplier", Corner(Edge::Right, Edge::Top, -40, -40));
//
// It pops up, lets the amount count up to the product, and vanishes.
class MultiplierItem : public Component {
public:
    SLOT(Text, factor);
    WriteNumber write = WriteInFull; // how the amount is written

    // Lets `amount` count from the old number to the new one.
    void ApplyMultiplier(double multiplier, bool isMax, const Ref<Text>& amount, int64_t from, int64_t to);
    void ApplyBet(const ThrowBet& bet, const Ref<Text>& amount, int64_t sum)
    {
        ApplyMultiplier(bet.Factor, bet.IsHighest, amount, bet.Before(sum), sum);
    }

private:
    Routine Apply(Ref<Text> amount, int64_t from, int64_t to);

    RoutineHandle _applying;
};

void AddMultiplierItem(Views& views);

}
