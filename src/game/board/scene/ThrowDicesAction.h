#pragma once

#include "base/Vector.h"
#include "framework/actions/Flow.h"

namespace Game {

class BoardView;
class GameDiceProgressManager;

// Lets the dice fall on the numbers that the rules have drawn, and lasts until they lie still.
class ThrowDicesAction : public Flow {
public:
    explicit ThrowDicesAction(std::vector<int32_t> dices) : _dices(std::move(dices)) {}

    // A place between the board's middle and the token, nearer to a side of the board than to a corner.
    static Vec3 CalculateDicesPosition(const Vec3& token);

private:
    Routine Run() override;

    std::vector<int32_t> _dices;

    Inject<BoardView> _boardView{this};
    Inject<GameDiceProgressManager> _progress{this};
};

}
