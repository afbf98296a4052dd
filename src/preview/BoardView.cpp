/*
 * Plays one turn at a time: both dice fall, the token hops their sum cell by cell, and LANDED
 * reports where it stopped.
 */
#include "preview/BoardView.h"

#include "base/LooksRandom.h"
#include "base/Waits.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Transform.h"

namespace Preview {

void BoardView::Play()
{
    if (!IsPlaying())
        _turn = Start(Turn());
}

Routine BoardView::Turn()
{
    int32_t first = LooksRandom::Range(1, 7), second = LooksRandom::Range(1, 7);
    // Not awaited yet, so that both dice fall together; the turn goes on once both lie still.
    auto firstLies = dice[0]->Fall(first, {-0.45f, 0.05f, 0.15f});
    co_await dice[1]->Fall(second, {0.4f, 0.05f, -0.25f});
    co_await firstLies;
    co_await Seconds(0.25);

    for (int32_t step = 0; step < first + second; ++step) {
        // Wraps from cell 35 to 0.
        _cell = (_cell + 1) % cellCount;
        co_await Tween::Jump(token, places[_cell]->Position(), 0.4f, 1, 0.16f);
        Tween::PunchPosition(cells[_cell], {0, -0.05f, 0}, 0.15f, 1);
    }
    co_await Tween::PunchScale(token, {0.2f, -0.3f, 0.2f}, 0.3f);
    LANDED.Invoke(_cell);
}

}
