#include "game/shop/ShopPurchaseResultPopup.h"

#include "game/rewards/CollectMediator.h"
#include "game/shop/ZandorraIapManager.h"

namespace Game {

using namespace Placement;

namespace {

class ShopPurchaseResultView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(RewardCellsView, rewards);
    SLOT(Button, collect);
};

class ShopPurchaseResultMediator
    : public CollectMediator<ShopPurchaseResultView, ShopPurchaseResultPopupData> {
    void Bind() override
    {
        Rewards items = _iap->CompletePurchase(_data->Purchase);
        if (items.empty()) // it was completed before
            return Close();
        Celebrate("WINDOW_STORE_PURCHASE_SUCCESSFUL",
            _data->IsDeferredPurchase ? "WINDOW_STORE_PURCHASE_DEFERRED" : "WINDOW_STORE_PURCHASE_THANKS",
            items);
    }

    Inject<ZandorraIapManager> _iap{this};
};

void BuildShopPurchaseResultPopup(Build& b)
{
    BuildRewardStage(b, [&] { b.Image("picture", Fill(), "icon_shop"); });
}

}

void AddShopPurchaseResultPopup(ModuleManager& modules)
{
    modules.AddWindow<ShopPurchaseResultMediator>(BuildShopPurchaseResultPopup);
}

}
