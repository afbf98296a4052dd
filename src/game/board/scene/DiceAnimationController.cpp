#include "game/board/scene/DiceAnimationController.h"

#include "base/LooksRandom.h"
#include "base/Waits.h"

namespace Game {

static constexpr Color gold = Color::Hex(0xffd257);

Routine DiceAnimationController::ThrowDices(std::vector<int32_t> numbers, Vec3 place, bool isGold)
{
    Object()->SetActive(true);
    SetDicesType(isGold);

    Vec3 aside = Normalized(Vec3(place.z, 0, -place.x)); // seen from the board's middle
    Tween last;
    for (size_t i = 0; i < size_t(dice.Count()); ++i) {
        dice[i]->Object()->SetActive(i < numbers.size());
        dice[i]->GetTransform()->SetLocalScale(Vec3(1));
        if (i >= numbers.size())
            continue;
        float way = (float(i) - float(numbers.size() - 1) / 2) * 1.7f * DieView::size;
        Vec3 chance(LooksRandom::Range(-0.06f, 0.06f), 0, LooksRandom::Range(-0.06f, 0.06f));
        last = dice[i]->Fall(numbers[i], place + aside * way + chance);
    }
    co_await last;
}

void DiceAnimationController::Show()
{
    Object()->SetActive(true);
    for (const Ref<DieView>& die : dice)
        die->GetTransform()->SetLocalScale(Vec3(1));
}

void DiceAnimationController::HideInstantly()
{
    Object()->SetActive(false);
}

Routine DiceAnimationController::HideSmoothly(bool isFast)
{
    Tween last;
    for (const Ref<DieView>& die : dice)
        last = Tween::Scale(die->Object(), 0, isFast ? 0.3f : 1).With(Ease::InBack);
    co_await last;
    HideInstantly();
}

void DiceAnimationController::SetDicesType(bool isGold)
{
    for (const Ref<DieView>& die : dice)
        die->body->color = isGold ? gold : Colors::white;
}

Routine DiceAnimationController::ChangeDicesType(bool isGold)
{
    if (vfx)
        vfx->Restart();
    co_await Seconds(0.5);
    SetDicesType(isGold);
}

Routine DiceAnimationController::SetPoliceDiceWinState()
{
    if (vfx)
        vfx->Restart();
    co_await Seconds(0.1);
    for (const Ref<DieView>& die : dice)
        die->Turn(3);
}

}
