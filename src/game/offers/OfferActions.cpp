/*
 * Opens offers at once, without waiting for the windows queue. Each action asks for the offers of
 * its placement, opens a window for one of them and marks that window as shown by itself. Both
 * report success even when there was no offer to show.
 */
#include "game/offers/OfferActions.h"

#include "game/board/GameMultiplierManager.h"
#include "game/items/GameItemsManager.h"
#include "game/items/InventoryManager.h"
#include "game/shop/GameOffers.h"
#include "game/shop/OfferWindows.h"
#include "game/shop/ShopWindow.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

Map<String, FieldValue> DescribeShortage(IContext& game, std::string_view placement, int64_t price)
{
    if (placement == OfferPlacement::NoDice)
        return {{"multiplier", game.Get<GameMultiplierManager>()->CurrentMultiplier()}};
    // With a price of 1000, 400 in hand and an income factor of 50, the result is 600 / 50 = 12.
    // The division drops the remainder, and an income of 0 gives 0 instead of dividing by it.
    int64_t income = game.Get<GameItemsManager>()->GetMoneyIncomeFactor();
    int64_t missing = price - game.Get<InventoryManager>()->GetItemAmount(MoneyItem());
    return {{"cash_coeff", income == 0 ? 0 : missing / income}};
}

static void OpenByItself(WindowsManager& windows, AnyWindowData window)
{
    window->AutoShow = true;
    windows.Open(window.Id(), window);
}

bool ShowNoDiceNoMoneyOfferAction::Do()
{
    Map<String, FieldValue> situation = DescribeShortage(*_context, _from.Placement, _price);
    for (const OfferItemInfo& offer : _gameOffers->GetOffers(_from.Placement, situation)) {
        if (offer.Offer.IsAd())
            continue;
        OpenByItself(*_windows, OfferNoDiceNoMoneyWindowData{{.Offer = offer, .From = _from}, situation});
        return true;
    }
    // Reached when there are no offers or they are all ads.
    OpenByItself(
        *_windows, ShopWindowData{.TriggerId = _from.TriggerId, .TriggerSourceId = _from.TriggerSourceId});
    return true;
}

bool ShowStarterPackOfferAction::Do()
{
    std::vector<OfferItemInfo> offers = _gameOffers->GetOffers(_from.Placement);
    if (offers.empty())
        return true;
    _gameOffers->TellShown(_from.Placement, {offers[0]});
    OpenByItself(*_windows, OfferStarterSpecialPackPopupData{.Offer = offers[0], .From = _from});
    return true;
}

}
