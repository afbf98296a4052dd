/*
 * Shows a factor beside an amount as a small plate that pops up, starts the count from the old
 * number to the new one, and shrinks away. ApplyMultiplier() sets the look and starts the Apply()
 * routine, whose handle lets the next call replace a running show.
 */
#include "game/board/MultiplierItem.h"

#include "app/audio/AudioHelper.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"

namespace Game {

using namespace Placement;

void MultiplierItem::ApplyMultiplier(
    double multiplier, bool isMax, const Ref<Text>& amount, int64_t from, int64_t to)
{
    factor->SetText(Format("×{0:0.##}", multiplier));
    Object()->Get<Image>()->SetColor(isMax ? Theme::grape : Theme::coral);
    Object()->SetActive(true);
    // Two routines at once would both scale the plate, and the older one would hide it too early.
    Stop(_applying);
    _applying = Start(Apply(amount, from, to));
}

Routine MultiplierItem::Apply(Ref<Text> amount, int64_t from, int64_t to)
{
    AudioHelper::TriggerPlay(AudioTrigger::CollectionCardShow);
    GetTransform()->SetLocalScale({});
    co_await Tween::Scale(this, 1, 0.3f).With(Ease::OutBack);

    AudioHelper::TriggerPlay(AudioTrigger::CollectionCardShine);
    AudioHelper::TriggerPlay(AudioTrigger::MoneyCounter);
    // Neither the count nor the punch is awaited, so they run together during the one-second wait.
    CountIn(amount, from, to, 0.5f, write);
    Tween::PunchScale(this, Vec3(0.2f), 0.4f, 6);
    co_await Seconds(1);
    co_await Tween::Scale(this, 0, 0.2f);
    Object()->SetActive(false);
}

static void BuildMultiplierItem(Build& b)
{
    b.Lie(Size(130, 80));
    b.Root()->Add<Image>()->SetPlate({.color = Theme::coral, .corners = 40, .shadow = 6});
    b.Caption("factor", Fill());
    b.Root()->SetActive(false);
}

void AddMultiplierItem(Views& views)
{
    views.Add<MultiplierItem>(BuildMultiplierItem);
}

}
