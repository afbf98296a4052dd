/*
 * Puts the shop together in two stages: the managers are installed in the context first, then
 * views and windows are registered. Both stages belong to `InstallShop`, which runs them in a
 * fixed order.
 */
#include "game/shop/Shop.h"

#include "framework/context/IContext.h"
#include "game/shop/AdLimits.h"
#include "game/shop/AdsManager.h"
#include "game/shop/EndlessOfferWindow.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferButtons.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferPrizes.h"
#include "game/shop/OfferTaskPopup.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/OfflineGrants.h"
#include "game/shop/PriceButton.h"
#include "game/shop/ShopCounters.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ShopWares.h"
#include "game/shop/ShopWindow.h"
#include "game/shop/ZandorraIapManager.h"

namespace Game {

void InstallShop(IContext& game)
{
    game.Install<AdLimits>();
    game.Install<AdsManager>();
    game.Install<GameOffers>();
    game.Install<ZandorraIapManager>();
    game.Install<OfferButtons>();
    game.Install<OfferFamilies>();
    game.Install<OfferPrizes>();
    game.Install<OfflineGrants>();

    // Other views use `PriceButtonView` as a part, such as the wares and bundles of the shop
    // window, so it is registered once for all of them.
    AddPriceButton(Views::Get());
    AddBundleViews(Views::Get());
    // The result is dereferenced here, so the context must be able to supply a `ModuleManager` by
    // now.
    auto& modules = *game.Get<ModuleManager>();
    AddShopCounters(modules);
    AddEndlessOfferWindow(modules);
    AddOfferTaskPopup(modules);
    AddShopWindow(modules);
    AddOfferPackPopups(modules);
    AddChooseOneOfferWindows(modules);
    AddOfferNoDiceNoMoneyWindow(modules);
    AddShopPurchaseResultPopup(modules);
}

}
