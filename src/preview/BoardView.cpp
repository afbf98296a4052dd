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
    auto firstLies = dice[0]->Fall(first, {-0.7f, 0.75f, -0.9f});
    co_await dice[1]->Fall(second, {0.8f, 0.75f, -1.3f});
    co_await firstLies;
    co_await Seconds(0.25);

    for (int32_t step = 0; step < first + second; ++step) {
        _cell = (_cell + 1) % cellCount;
        co_await Tween::Jump(token, cells[_cell]->Position(), 0.6f, 1, 0.2f);
    }
    co_await Tween::PunchScale(token, {0.2f, -0.3f, 0.2f}, 0.3f);
    LANDED.Invoke(_cell);
}

}
