/*
 * Holds the dice, the money and the open missions that the windows show. They read through the
 * const getters, change things through Gain and Claim, and listen to CHANGED to show the new
 * state.
 */
#pragma once

#include "base/Event.h"
#include "framework/Manager.h"

namespace Preview {

struct Mission {
    const char* picture;
    const char* title;
    int64_t done, goal;
    int32_t dice; // its prize

    // Going past the goal counts as done, too.
    bool IsDone() const { return done >= goal; }
};

// What the player owns.
class Town : public Manager {
public:
    Event<> CHANGED;

    int32_t Dice() const { return _dice; }
    int64_t Money() const { return _money; }
    // A negative amount is a payment: the shop calls Gain(10, -2000).
    void Gain(int32_t dice, int64_t money = 0);

    // Those of today are 0, those of this week 1.
    const std::vector<Mission>& Missions(int32_t span) const { return _missions[span]; }
    // Neither index is checked: the span must be 0 or 1, and the mission a present position in its
    // list.
    void Claim(int32_t span, size_t mission);

private:
    int32_t _dice = 43;
    int64_t _money = 12'000;
    std::vector<Mission> _missions[2]{
        {
            {"icon_dice", "Roll the dice 20 times", 20, 20, 20},
            {"icon_build", "Build 3 houses", 2, 3, 15},
            {"icon_shield", "Block 2 attacks", 1, 2, 10},
            {"icon_card", "Open a card pack", 0, 1, 10},
            {"icon_police", "Escape the police", 0, 1, 25},
        },
        {
            {"icon_friends", "Visit 5 friends", 3, 5, 40},
            {"icon_casino", "Win at the casino", 0, 1, 60},
        },
    };
};

}
