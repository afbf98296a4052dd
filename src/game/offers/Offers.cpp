/*
 * Ties the windows that sell something to the aggregators that supply them, and installs the
 * manager that asks for offers at moments of the game. The ad aggregator is defined here and adds
 * its window only if there is an ad to present.
 */
#include "game/offers/Offers.h"

#include "game/ads/AdAidWindow.h"
#include "game/offers/OfferAggregators.h"
#include "game/offers/TriggerOffersManager.h"
#include "game/queue/Aggregators.h"
#include "game/shop/GameOffers.h"
#include "ui/windows/WindowId.h"

namespace Game {

namespace {

class AdAidAggregator : public SellingAggregator {
    void Aggregate() override
    {
        constexpr std::string_view placement = OfferPlacement::BoardRewardPopup;
        if (auto offer = _gameOffers->PresentAd(placement))
            AddWindow(AdAidWindowData{.Offer = offer, .From = From(placement)}).AutoStart = true;
    }

    Inject<GameOffers> _gameOffers{this};
};

}

void InstallOffers(IContext& game)
{
    game.Install<TriggerOffersManager>();
    auto& aggregators = *game.Get<Aggregators>();
    aggregators.Add<AdAidAggregator>(WindowId::AdAidWindow);
    // This class is registered for three windows. Each one compares an offer's window with its own
    // settings, which keeps an offer out of the other two.
    aggregators.Add<OfferAggregator>(WindowId::ChooseOneOfferWindow);
    aggregators.Add<OfferEndlessAggregator>(WindowId::EndlessOfferWindow);
    aggregators.Add<ShortageAggregator>(WindowId::OfferNoDiceNoMoneyWindow);
    aggregators.Add<OfferAggregator>(WindowId::OfferStarterSpecialPackPopup);
    aggregators.Add<OfferTaskAggregator>(WindowId::OfferTaskPopup);
    aggregators.Add<PurchasesAggregator>(WindowId::ShopPurchaseResultPopup);
    aggregators.Add<ShopAggregator>(WindowId::ShopWindow);
    aggregators.Add<OfferAggregator>(WindowId::WeekendOfferPopup);
}

}
