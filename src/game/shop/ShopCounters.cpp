#include "game/shop/ShopCounters.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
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
        _links->Link(UILinkKey::ShopHudMoneyIcon, _view->money->icon);
        _links->Link(UILinkKey::ShopHudDiceIcon, _view->dices->icon);
        _inventory->STATE_CHANGED.Add(this, &ShopCountersMediator::Count);
        _dices->CHANGE_PROGRESS.Add(this, &ShopCountersMediator::Count);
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

void AddShopCounters(ModuleManager& modules)
{
    modules.Add<ShopCountersMediator>();
    Views::Get().Add<ShopCountersView>([](Build& b) {
        b.Lie(Corner(Edge::Left, Edge::Top, 28, 36).Sized(630, 84));
        b.Counter("dices", Left().Sized(262, 84), "icon_dice");
        b.Counter("money", Right().Sized(344, 84), "icon_money");
    });
}

}
