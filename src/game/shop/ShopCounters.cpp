/*
 * Shows the player's dice and money in windows. A mediator sets `ShopCountersView` to the present
 * amounts and lets the numbers run when the inventory or the dice change. `PassingCountersView`
 * holds the same counters in a hidden group: its `Show` fades them in, waits until none of the
 * coming rewards is owed any more, and lets them fade out.
 */
#include "game/shop/ShopCounters.h"

#include "base/Delay.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/items/InventoryManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/Mediator.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

using namespace Placement;

namespace {

class ShopCountersMediator : public Mediator<ShopCountersView> {
    void Bind() override
    {
        // The icons are filed under keys, so that other code can find them without knowing this
        // view.
        _links->Link(UILinkKey::ShopHudMoneyIcon, _view->money->icon);
        _links->Link(UILinkKey::ShopHudDiceIcon, _view->dices->icon);
        _inventory->STATE_CHANGED.Add(this, &ShopCountersMediator::Count);
        _dices->CHANGE_PROGRESS.Add(this, &ShopCountersMediator::Count);
        // The first amounts are set directly; later changes go through `CountTo`.
        _view->money->SetValue(_inventory->GetItemAmount(MoneyItem()));
        _view->dices->SetValue(_dices->Amount());
    }

    void Count()
    {
        _view->money->CountTo(_inventory->GetItemAmount(MoneyItem()));
        _view->dices->CountTo(_dices->Amount());
    }

    Inject<GameDiceProgressManager> _dices{this};
    Inject<InventoryManager> _inventory{this};
    Inject<UILinkStorageManager> _links{this};
};

}

// A chest is awaited while anything inside it is, however deep chests are nested. Otherwise only
// money and dice count, since there is no counter for the rest.
bool PassingCountersView::IsAwaited(const Reward& reward) const
{
    if (const auto* chest = reward.Item.Template.As<ClientChestItemTemplate>())
        return std::ranges::any_of(chest->Items, [this](const Reward& inside) { return IsAwaited(inside); });
    ItemType type = GetItemType(reward.Item.Template);
    return (type == ItemType::Money || type == ItemType::Dice) && _owed->IsOwed(reward.Owed);
}

Task<> PassingCountersView::Show(Rewards coming)
{
    // The lambdas refer to `coming`. It is passed by value and so lives in the coroutine, which
    // keeps it valid through the wait.
    auto isAwaited = [this](const Reward& reward) { return IsAwaited(reward); };
    if (std::ranges::none_of(coming, isAwaited))
        co_return;
    SetActive(counters, true);
    Tween::Fade(counters, 1, 0.2f);
    co_await Until([&] { return std::ranges::none_of(coming, isAwaited); });
    // This isn't awaited: the task ends when the rewards have arrived, while the counters stay for
    // another 1.5 seconds and then fade.
    Delay(this, 1.5, [this] { // when the numbers have run up
        Tween::Fade(counters, 0, 0.3f).Then(this, [this] { SetActive(counters, false); });
    });
}

void AddShopCounters(ModuleManager& modules)
{
    modules.Add<ShopCountersMediator>();
    Views::Get().Add<ShopCountersView>([](Build& b) {
        b.Lie(Corner(Edge::Left, Edge::Top, 28, 36).Sized(630, 84));
        // At 262 and 344 wide, the two leave 24 of the 630 free between them.
        b.Counter("dices", Left().Sized(262, 84), "icon_dice");
        b.Counter("money", Right().Sized(344, 84), "icon_money");
    });
    Views::Get().Add<PassingCountersView>([](Build& b) {
        b.Lie(Top(-70).Sized(740, 150)); // over the title
        b.Group("counters", Fill(),
             [&] {
                 b.Panel("plate", Fill(), {.color = Theme::navy, .corners = 75, .shadow = 8});
                 b.Use<ShopCountersView>("numbers", Size(630, 84));
             })
            .Hidden()
            ->SetAlpha(0);
    });
}

}
