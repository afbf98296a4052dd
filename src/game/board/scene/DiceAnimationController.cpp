/*
 * Throws, shows, recolours and hides a set of dice. What takes time is a routine that the caller
 * can wait for, and the rest happens at once. Hiding shrinks the dice before it switches their
 * object off, which `Show` has to undo.
 */
#include "game/board/scene/DiceAnimationController.h"

#include "base/LooksRandom.h"
#include "base/Waits.h"

namespace Game {

Routine DiceAnimationController::ThrowDices(std::vector<int32_t> numbers, Vec3 place, bool isGold)
{
    Object()->SetActive(true);
    SetDicesType(isGold);

    // Several dice lie beside each other, as seen from the board's middle.
    Vec3 aside = Normalized(Vec3(place.z, 0, -place.x));
    Tween last;
    for (size_t i = 0; i < size_t(dice.Count()); ++i) {
        // Dice without a number are switched off, and numbers beyond the dice are ignored.
        dice[i]->Object()->SetActive(i < numbers.size());
        if (i >= numbers.size())
            continue;
        // Centres the row: a single die lies at 0, two lie 0.85 of their size to either side.
        float way = (float(i) - float(numbers.size() - 1) / 2) * 1.7f * DieView::size;
        Vec3 chance(LooksRandom::Range(-0.06f, 0.06f), 0, LooksRandom::Range(-0.06f, 0.06f));
        last = dice[i]->Fall(numbers[i], place + aside * way + chance);
    }
    // Waits for the die that was thrown last.
    co_await last;
}

void DiceAnimationController::Show()
{
    Object()->SetActive(true);
    // `HideSmoothly` leaves the dice at a scale of 0.
    for (const Ref<DieView>& die : dice)
        die->GetTransform()->SetLocalScale(Vec3(1));
}

void DiceAnimationController::HideInstantly()
{
    Object()->SetActive(false);
}

// Lets the dice fade away. If they are thrown meanwhile, they stay.
Routine DiceAnimationController::HideSmoothly(float seconds)
{
    // Hidden dice have nothing to fade, so the caller does not wait.
    if (!Object()->IsActive())
        co_return;
    Tween last;
    for (const Ref<DieView>& die : dice)
        last = Tween::Scale(die, 0, seconds).With(Ease::InBack);
    co_await last.Then(this, &DiceAnimationController::HideInstantly);
}

void DiceAnimationController::SetDicesType(bool isGold)
{
    for (const Ref<DieView>& die : dice)
        die->body->color = isGold ? gold : Colors::white;
}

void DiceAnimationController::Sparkle()
{
    for (const Ref<DieView>& die : dice)
        die->vfx->Restart();
}

Routine DiceAnimationController::ChangeDicesType(bool isGold)
{
    Sparkle();
    // The colour changes half a second after the sparkle has begun.
    co_await Seconds(0.5);
    SetDicesType(isGold);
}

Routine DiceAnimationController::SetPoliceDiceWinState()
{
    Sparkle();
    co_await Seconds(0.1);
    for (const Ref<DieView>& die : dice)
        die->Turn(3);
}

}
