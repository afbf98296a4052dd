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

// Says how many times something counts. Templates put it on an amount:
//
//     b.Use<MultiplierItem>("multiplier", Corner(Edge::Right, Edge::Top, -40, -40));
//
// It pops up there, lets the amount run up to what the bet makes of it, and goes again.
class MultiplierItem : public Component {
public:
    SLOT(Text, factor);
    WriteNumber write = WriteInFull; // the amount

    // `amount` shows what there was before.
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
