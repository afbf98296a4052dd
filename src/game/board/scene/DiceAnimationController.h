#pragma once

#include "game/board/scene/DieView.h"

namespace Game {

// Dice that are thrown together. They stay where they fell until they are hidden or thrown again.
class DiceAnimationController : public Component {
public:
    static constexpr Color gold = Color::Hex(0xffd257);

    SLOTS(DieView, dice);

    // Each die ends with its number on top, near the place. The rules have drawn the numbers before.
    Routine ThrowDices(std::vector<int32_t> numbers, Vec3 place, bool isGold);

    void Show();
    void HideInstantly();
    Routine HideSmoothly(float seconds);

    // Dice are golden while throws cost nothing. Between throws they change with a sparkle.
    void SetDicesType(bool isGold);
    Routine ChangeDicesType(bool isGold);

    // The player escapes from the police: the die shows the three that was needed.
    Routine SetPoliceDiceWinState();

private:
    void Sparkle();
};

}
