#pragma once

#include "game/board/scene/DieView.h"

namespace Game {

// Dice that are thrown together. They stay where they fell until they are hidden or thrown again.
class DiceAnimationController : public Component {
public:
    static constexpr Color gold = Color::Hex(0xffd257);

    SLOTS(DieView, dice);

    // Each shows its number, which was decided before, and lies around the place at the end.
    Routine ThrowDices(std::vector<int32_t> numbers, Vec3 place, bool isGold);

    void Show();
    void HideInstantly();
    Routine HideSmoothly(bool isFast);

    // While dice cost nothing they are of gold. Between throws they change with a sparkle.
    void SetDicesType(bool isGold);
    Routine ChangeDicesType(bool isGold);

    // The player escapes: the die shows the three that was needed.
    Routine SetPoliceDiceWinState();

private:
    void Sparkle();
};

}
