#include "game/shop/Shop.h"

#include "framework/context/IContext.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/OfflineGrants.h"
#include "game/shop/PriceButton.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ShopWindow.h"
#include "game/shop/TriggerOffersManager.h"
#include "game/shop/ZandorraIapManager.h"

namespace Game {

void InstallShop(IContext& game)
{
    game.Install<ZandorraIapManager>();
    game.Install<OfflineGrants>();
    game.Install<TriggerOffersManager>();

    AddPriceButton(Views::Get());
    auto& modules = *game.Get<ModuleManager>();
    AddShopWindow(modules);
    AddOfferPackPopups(modules);
    AddChooseOneOfferWindows(modules);
    AddOfferNoDiceNoMoneyWindow(modules);
    AddShopPurchaseResultPopup(modules);
}

}
